#pragma once

#include "accounts/profiles/IProfileView.h"
#include "accounts/profiles/ProfileAvatarBundle.h"
#include "framework/views/View.h"

namespace accounts {

// Leafs through the avatars, round and round, and writes the one that it shows into its copy of the profile.
// A profile without an avatar leaves it as it stands.
class ProfileAvatarEditorView : public framework::View, public IProfileView {
public:
    explicit ProfileAvatarEditorView(AvatarForm form = AvatarForm::Portrait) : m_Form(form) {}

    engine::ui::Node Tree() override;

    const ProfileViewData& Profile() const override { return m_Profile; }
    int AvatarIndex() const { return m_AvatarIndex; }

    void SetProfile(ProfileViewData profile) override;
    void Refresh();
    // Takes the nearest that there is.
    void SetAvatarIndex(int index);
    void OnNext();
    void OnPrevious();

    void Inject(engine::Container& container) override;

    // At every avatar that is set, also by Refresh.
    ProfileViewDelegate onAvatarChange;

protected:
    void Start() override;

private:
    void Leaf(int steps);

    AvatarForm m_Form;
    engine::Ref<engine::Button> m_Next;
    engine::Ref<engine::Button> m_Previous;
    engine::Ref<engine::Picture> m_Avatar;
    const ProfileAvatarBundle* m_AvatarBundle = nullptr;
    ProfileViewData m_Profile;
    int m_AvatarIndex = 0;
};

}  // namespace accounts
