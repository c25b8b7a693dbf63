#pragma once

#include "accounts/profiles/IProfileView.h"
#include "accounts/profiles/ProfileAvatarBundle.h"
#include "framework/views/View.h"

namespace accounts {

// The avatar of a profile. Where a derived view's Tree also gives it a button, a click of that launches the profile.
class ProfileAvatarView : public framework::View, public IProfileView {
public:
    explicit ProfileAvatarView(AvatarForm form = AvatarForm::Portrait) : m_Form(form) {}

    engine::ui::Node Tree() override;

    const ProfileViewData& Profile() const override { return m_Profile; }
    void SetProfile(ProfileViewData profile) override;
    void Refresh();
    // The picture jumps with joy, if anybody listens.
    void OnLaunch();

    engine::Event<const ProfileViewData&> onLaunched;

protected:
    void Start() override;

    engine::Ref<engine::Picture> m_Image;
    engine::Ref<engine::Button> m_Launch;

private:
    AvatarForm m_Form;
    ProfileViewData m_Profile;
};

}  // namespace accounts
