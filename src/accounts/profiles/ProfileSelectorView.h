#pragma once

#include "accounts/profiles/ProfileAvatarView.h"
#include "accounts/profiles/ProfileNameView.h"

namespace accounts {

// Leafs through profiles, and launches the one on the stage. Its two small views show whatever profile they are given
// from outside. With one profile it has no arrows, and with none it is empty.
class ProfileSelectorView : public framework::View {
public:
    using ProfileSelectorEvent = engine::Event<const std::string&>;

    ProfileSelectorView() : View(Starts::Hidden) {}

    engine::ui::Node Tree() override;

    const std::vector<ProfileViewData>& Profiles() const { return m_Profiles; }
    // Of the selected one. Without any it is an ArgumentError.
    const std::string& ProfileId() const;
    bool ContainsProfile(std::string_view id) const { return GetProfileIndex(id) >= 0; }
    // -1 for an unknown one.
    int GetProfileIndex(std::string_view id) const;

    void Refresh();
    // Replaces those that it has, adds the others, and drops none.
    void Populate(const std::vector<ProfileViewData>& profiles);
    void RemoveProfile(std::string_view id);
    void RemoveAllProfiles();
    // One that it lacks is an ArgumentError.
    void SelectProfile(int index);
    void SelectProfile(std::string_view id);
    void OnNext();
    void OnPrevious();
    void OnLaunch();

    // With the profile's id. The first selection after it was empty is not told.
    ProfileSelectorEvent onProfileSelected;
    ProfileSelectorEvent onProfileLaunched;

protected:
    void Start() override;

private:
    void Leaf(int steps);

    engine::Ref<engine::Button> m_Launch;
    engine::Ref<engine::Button> m_Previous;
    engine::Ref<engine::Button> m_Next;
    engine::Ref<ProfileAvatarView> m_Avatar;
    engine::Ref<ProfileNameView> m_Name;
    std::vector<ProfileViewData> m_Profiles;
    int m_ProfileIndex = -1;
};

}  // namespace accounts
