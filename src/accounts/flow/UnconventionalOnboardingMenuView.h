#pragma once

#include "accounts/profiles/IProfileView.h"
#include "framework/localization/ILocaleHandler.h"
#include "framework/views/View.h"

namespace framework {
class LocaleManager;
}

namespace accounts {

// Sends a teacher or a parent who has no class yet to the website, where classes are made.
class UnconventionalOnboardingMenuView final : public framework::View,
                                               public IProfileView,
                                               public framework::ILocaleHandler {
public:
    UnconventionalOnboardingMenuView() : View(Starts::Hidden) {}

    engine::ui::Node Tree() override;

    const ProfileViewData& Profile() const override { return m_Profile; }

    void SetProfile(ProfileViewData profile) override;
    void OnLocaleSet(const framework::Glocale&, const framework::Glocale&) override { TranslateUI(); }
    void Inject(engine::Container& container) override;
    // Nobody waits any more.
    void Refresh() { m_Spinner->SetVisible(false); }

    engine::Event<> OnGoToCorvaneAccount;

protected:
    void Start() override;

private:
    void TranslateUI();

    ProfileViewData m_Profile;
    framework::LocaleManager* m_LocaleManager = nullptr;
    engine::Ref<engine::Label> m_OnboardingMessage;
    engine::Ref<engine::Button> m_GoToCorvaneAccountButton;
    engine::Ref<framework::View> m_Spinner;
    engine::Ref<engine::SceneObject> m_Quib;
};

}  // namespace accounts
