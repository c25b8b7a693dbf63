#include "accounts/mainmenu/AboutDialog.h"

#include "accounts/dialogs/IUserDialogManager.h"
#include "accounts/profiles/ViewHelpers.h"
#include "engine/container/Container.h"
#include "engine/input/Input.h"
#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"
#include "framework/localization/LegacyLocalizationManager.h"
#include "framework/localization/LocaleManager.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

// clang-format off
Node LegalInfoViewer::Tree() {
    return List("Licences", Stack("Page", {
        Text("Text", kNote).Align(kTopLeft).Into(m_Text),
    }).Padding({4, 12})).Into(m_Page).With<CanvasPager>().Into(m_CanvasPager);
}

Node AboutDialog::Tree() {
    const auto close = [this] { SetVisible(false); };
    return DialogLayer("About", {
        Backdrop("Overlay").OnClick(close),
        Sheet("Sheet", 900, Seal("Icons/Info", kOcean), {
            Text("Title", kTitle, "Corvane.About"),
            Embed<LegalInfoViewer>("Licences").Grow().Into(m_Licences),
            Row("Foot", {}, {
                PaperButton("Report", "Corvane.DiagnosticsReporter.ButtonTitle", "Icons/Report").Into(m_ReportButton),
                Spacer(),
                Embed<CanvasPagerView>("Pager").Into(m_Pager),
            }).Or(Upright().AsColumn({.gap = 8})),
            CloseButton("Close").With<SpokenName>("Corvane.Spoken.Close").OnClick(close),
        }).Height(kAll - 88),
    }).With<ViewAudioHandler>();
}
// clang-format on

void LegalInfoViewer::SetHeader(std::string header) {
    m_Header = std::move(header);
    Refresh();
}

void LegalInfoViewer::Refresh() {
    m_CanvasPager->InitializeContent(legalInformation.GetLegalInfoContent(m_Header));
}

void LegalInfoViewer::OnCreate() {
    m_CanvasPager->textContainer = m_Text;
    m_CanvasPager->onNewTextContent.Add(*this,
                                        [this](const CanvasPager& pager) { SetVisible(pager.PagesCount() > 1); });
}

void LegalInfoViewer::Start() {
    View::Start();
    m_CanvasPager->onNewPage.Add(*this, [this](const CanvasPager&) { RefreshLayout(); });
}

void LegalInfoViewer::RefreshLayout() {
    m_Page->SetNormalizedPosition({0, 1});
}

void AboutDialog::OnLocaleSet(const framework::Glocale&, const framework::Glocale&) {
    m_Licences->SetHeader(framework::LegacyLocalizationManager::Get("Corvane.Legal.Header"));
}

void AboutDialog::Inject(Container& container) {
    container.Fill(m_LocaleManager, m_UserDialog);
}

void AboutDialog::OnCreate() {
    m_Pager->canvasPager = m_Licences->Pager();
}

void AboutDialog::Start() {
    View::Start();
    m_LocaleManager->RegisterLocaleHandler(*this);
}

void AboutDialog::Update() {
    // The question whether to send a report lies over this.
    if (Visible() && Input::KeyDown(Key::Escape) && !m_UserDialog->HoldsEscape()) SetVisible(false);
}

}  // namespace accounts
