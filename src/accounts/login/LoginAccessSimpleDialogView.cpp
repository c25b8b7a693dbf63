#include "accounts/login/LoginAccessSimpleDialogView.h"

#include "engine/container/Container.h"
#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"
#include "framework/localization/LegacyLocalizationManager.h"
#include "framework/localization/LocaleManager.h"

namespace accounts {

using namespace engine;
using namespace framework;
using namespace framework::kit;
using SimpleView = LoginAccessSimpleDialogView;

namespace {

// Side by side on an upright screen too, where they share the width.
Node Answer(Node button) {
    return button.Size(176, 64).Or(Upright().Width(kAll).Grow());
}

}  // namespace

LoginAccessSimpleDialogView::LoginAccessSimpleDialogView(SimpleDialogLook look)
    : View(Starts::Hidden), m_DialogMessageTranslationKey(std::move(look.messageKey)), m_Look(std::move(look)) {}

SimpleDialogLook SimpleView::Logout() {
    return {"Icons/Logout", kCalm, "Corvane.StatusMenu.LogoutDialogMessage"};
}

SimpleDialogLook SimpleView::ApplicationQuit() {
    return {"Icons/Quit", kStop, "Corvane.StatusMenu.QuitDialogMessage"};
}

SimpleDialogLook SimpleView::ClassManagement() {
    return {"Icons/ClassManagement", kOcean, "Corvane.StatusMenu.ClassManagementDialogMessage"};
}

SimpleDialogLook SimpleView::AccountManagement() {
    return {"Icons/Account", kOcean, "Corvane.StatusMenu.AccountManagementDialogMessage"};
}

SimpleDialogLook SimpleView::TeacherGuide() {
    return {"Icons/TeacherGuide", kOcean, "Corvane.StatusMenu.TeacherGuideDialogMessage"};
}

SimpleDialogLook SimpleView::JoinANewClass() {
    return {"Icons/JoinClass", kMoss, "Corvane.StatusMenu.JoinClassDialogMessage"};
}

SimpleDialogLook SimpleView::ChangeClass() {
    return {"Icons/Group", kMoss, "Corvane.StatusMenu.ChangeClassDialogMessage"};
}

SimpleDialogLook SimpleView::OutdatedApp() {
    return {"Icons/Download", kOcean, "Corvane.OutdatedApp.Message"};
}

// clang-format off
Node LoginAccessSimpleDialogView::Tree() {
    return DialogLayer("SimpleDialog", {
        Backdrop("Overlay").Into(m_OverlayButton),
        Sheet("Sheet", 520, Seal(m_Look.sign, m_Look.color), {
            Text("Title", kTitle).Into(m_DialogTitle),
            Text("Message", kBody).Into(m_DialogMessage),
            Row("Buttons", {.padding = {16, 0, 0}, .gap = 16}, {
                Answer(NoButton("No", "Corvane.No")).Into(m_NoButton),
                Answer(PaperButton("Maybe", "Corvane.Cancel")).Hidden().Into(m_MaybeButton),
                Answer(YesButton("Yes", "Corvane.Yes")).Into(m_YesButton),
                Wheel("Spinner").With<View>(View::Starts::Hidden).Into(m_Spinner),
            }).Height(80).Or(Upright().Gap(12)),
            CloseButton("Close").With<SpokenName>("Corvane.Spoken.Close").Into(m_CloseButton),
        }),
    });
}
// clang-format on

void LoginAccessSimpleDialogView::SetProfile(ProfileViewData profile) {
    m_Profile = std::move(profile);
    // At the end of a logout it still names the one who was asked.
    if (m_ViewState == ViewState::Interactive) TranslateUI();
}

void LoginAccessSimpleDialogView::SetState(ViewState state) {
    m_ViewState = state;
    const bool waits = state == ViewState::Waiting;
    if (!waits) TranslateUI();
    m_Spinner->SetVisible(waits);
    for (Button* button : {m_YesButton.Get(), m_NoButton.Get(), m_CloseButton.Get()}) {
        button->Object().SetActive(!waits);
    }
}

void LoginAccessSimpleDialogView::TranslateUI() {
    m_DialogMessage->SetText(LegacyLocalizationManager::Get(m_DialogMessageTranslationKey, m_Profile.name));
    const bool hasTitle = !m_DialogTitleTranslationKey.empty();
    m_DialogTitle->Object().SetActive(hasTitle);
    if (hasTitle) m_DialogTitle->SetText(LegacyLocalizationManager::Get(m_DialogTitleTranslationKey));
}

void LoginAccessSimpleDialogView::Inject(Container& container) {
    m_LocaleManager = &container.Resolve<LocaleManager>();
}

void LoginAccessSimpleDialogView::OnEnable() {
    m_LocaleManager->RegisterLocaleHandler(*this);
}

void LoginAccessSimpleDialogView::Start() {
    View::Start();
    const auto leave = [this](Event<>& event) {
        return [this, &event] {
            SetVisible(false);
            event();
        };
    };
    m_CloseButton->onClick.Add(*this, leave(OnClose));
    m_OverlayButton->onClick.Add(*this, leave(OnClose));
    m_NoButton->onClick.Add(*this, leave(OnCancel));
    m_YesButton->onClick.Add(*this, [this] { OnValidate(); });
    m_MaybeButton->onClick.Add(*this, [this] { OnHesitate(); });
}

void LoginAccessSimpleDialogView::OnDisable() {
    m_LocaleManager->UnregisterLocaleHandler(*this);
}

}  // namespace accounts
