#pragma once

#include <string>

#include "accounts/profiles/IProfileView.h"
#include "engine/core/Color.h"
#include "framework/localization/ILocaleHandler.h"
#include "framework/views/View.h"

namespace framework {
class LocaleManager;
}

namespace accounts {

// What a simple dialog shows. Its texts name the profile as {0}.
struct SimpleDialogLook {
    std::string sign;
    engine::Color color;
    std::string messageKey;
};

// A question about the user who is logged in: yes, no or a cross. It starts hidden. An answer is only an event: yes
// leaves the dialog open, so that it can show how the work goes on.
class LoginAccessSimpleDialogView : public framework::View, public IProfileView, public framework::ILocaleHandler {
public:
    enum class ViewState { Interactive = 0, Waiting = 1 };

    explicit LoginAccessSimpleDialogView(SimpleDialogLook look = ChangeClass());

    // The ready-made ones.
    static SimpleDialogLook Logout();
    static SimpleDialogLook ApplicationQuit();
    static SimpleDialogLook ClassManagement();
    static SimpleDialogLook AccountManagement();
    static SimpleDialogLook TeacherGuide();
    static SimpleDialogLook JoinANewClass();
    static SimpleDialogLook ChangeClass();
    static SimpleDialogLook OutdatedApp();

    engine::ui::Node Tree() override;

    const ProfileViewData& Profile() const override { return m_Profile; }
    ViewState State() const { return m_ViewState; }

    void SetProfile(ProfileViewData profile) override;
    // While it waits, a wheel turns where the answers were.
    void SetState(ViewState state);
    virtual void TranslateUI();
    void OnLocaleSet(const framework::Glocale&, const framework::Glocale&) override { TranslateUI(); }
    void Inject(engine::Container& container) override;

    engine::Event<> OnValidate;
    // By the cross, or beside the dialog.
    engine::Event<> OnClose;
    engine::Event<> OnCancel;
    engine::Event<> OnHesitate;

protected:
    void OnEnable() override;
    void Start() override;
    void OnDisable() override;

    std::string m_DialogMessageTranslationKey;
    // Empty for a dialog without a title.
    std::string m_DialogTitleTranslationKey;

private:
    framework::LocaleManager* m_LocaleManager = nullptr;
    SimpleDialogLook m_Look;
    ProfileViewData m_Profile;
    ViewState m_ViewState = ViewState::Interactive;
    engine::Ref<engine::Label> m_DialogTitle;
    engine::Ref<engine::Label> m_DialogMessage;
    engine::Ref<engine::Button> m_CloseButton;
    engine::Ref<engine::Button> m_OverlayButton;
    engine::Ref<engine::Button> m_YesButton;
    engine::Ref<engine::Button> m_NoButton;
    engine::Ref<engine::Button> m_MaybeButton;
    engine::Ref<framework::View> m_Spinner;
};

// The form with a title.
class LoginAccessSimpleDialogWithTitleView : public LoginAccessSimpleDialogView {
public:
    LoginAccessSimpleDialogWithTitleView(SimpleDialogLook look, std::string dialogTitleTranslationKey)
        : LoginAccessSimpleDialogView(std::move(look)) {
        m_DialogTitleTranslationKey = std::move(dialogTitleTranslationKey);
    }
};

}  // namespace accounts
