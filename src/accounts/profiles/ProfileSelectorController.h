#pragma once

#include "accounts/profiles/ProfileAvatarBundle.h"
#include "accounts/profiles/ProfileSelectorView.h"
#include "backend/login/ILoginAccessController.h"
#include "profiles/model/IProfileManager.h"

namespace framework {
class LocaleManager;
}

namespace accounts {

// Offers the user's profiles in a selector, by name, and makes the chosen one current.
// It reads them when it starts and when another user logs in, and doesn't follow changes in between.
class ProfileSelectorController final : public engine::Component {
public:
    void RefreshPopulation();

    void Inject(engine::Container& container) override;

    engine::Ref<ProfileSelectorView> profileSelectorView;

private:
    void Start() override;
    void OnProfileSelected(const std::string& id);

    backend::ILoginAccessController* m_LoginAccess = nullptr;
    profiles::IProfileManager* m_ProfileManager = nullptr;
    const ProfileAvatarBundle* m_ProfileAvatarBundle = nullptr;
    const framework::LocaleManager* m_LocaleManager = nullptr;
};

}  // namespace accounts
