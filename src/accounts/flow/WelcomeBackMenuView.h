#pragma once

#include "accounts/profiles/ProfileAvatarView.h"
#include "framework/localization/ILocaleHandler.h"

namespace framework {
class LocaleManager;
}

namespace accounts {

// Greets the student who is still logged in on this device. The avatar leads on; somebody else says so.
class WelcomeBackMenuView final : public framework::View, public IProfileView, public framework::ILocaleHandler {
public:
    WelcomeBackMenuView() : View(Starts::Hidden) {}

    engine::ui::Node Tree() override;

    const ProfileViewData& Profile() const override { return m_Profile; }
    accounts::ProfileAvatarView& ProfileAvatarView() const { return *m_ProfileAvatarView; }

    void SetProfile(ProfileViewData profile) override;
    void OnLocaleSet(const framework::Glocale&, const framework::Glocale&) override { TranslateUI(); }
    void Inject(engine::Container& container) override;

    engine::Event<> OnWrongUserClick;

protected:
    void Start() override;
    void LateUpdate() override;

private:
    void TranslateUI();

    engine::Ref<accounts::ProfileAvatarView> m_ProfileAvatarView;
    engine::Ref<engine::Button> m_WrongUserButton;
    engine::Ref<engine::Label> m_WrongUserButtonText;
    engine::Ref<engine::Label> m_WelcomeBackMessage;
    ProfileViewData m_Profile;
    framework::LocaleManager* m_LocaleManager = nullptr;
};

}  // namespace accounts
