#pragma once

#include "accounts/mainmenu/CanvasPager.h"
#include "accounts/mainmenu/LegalInformation.h"
#include "framework/localization/ILocaleHandler.h"

namespace framework {
class LocaleManager;
}

namespace accounts {

class IUserDialogManager;

// The licences of what others have made, under a header, page by page. A text of one page is not worth a viewer.
class LegalInfoViewer final : public framework::View {
public:
    engine::ui::Node Tree() override;

    const std::string& Header() const { return m_Header; }
    CanvasPager& Pager() const { return *m_CanvasPager; }

    void SetHeader(std::string header);
    void Refresh();

    LegalInformation legalInformation = LegalInformation::Load();

private:
    void OnCreate() override;
    void Start() override;
    // Each page is read from its top.
    void RefreshLayout();

    std::string m_Header;
    engine::Ref<CanvasPager> m_CanvasPager;
    engine::Ref<engine::ScrollView> m_Page;
    engine::Ref<engine::Label> m_Text;
};

// What stands behind the small "i" of the main menu. It starts hidden.
class AboutDialog final : public framework::View, public framework::ILocaleHandler {
public:
    AboutDialog() : View(Starts::Hidden) {}

    engine::ui::Node Tree() override;
    engine::SceneObject& ReportButton() const { return *m_ReportButton; }

    void OnLocaleSet(const framework::Glocale& locale, const framework::Glocale& localeUI) override;
    void Inject(engine::Container& container) override;

private:
    void OnCreate() override;
    void Start() override;
    void Update() override;

    framework::LocaleManager* m_LocaleManager = nullptr;
    IUserDialogManager* m_UserDialog = nullptr;
    engine::Ref<LegalInfoViewer> m_Licences;
    engine::Ref<CanvasPagerView> m_Pager;
    engine::Ref<engine::SceneObject> m_ReportButton;
};

}  // namespace accounts
