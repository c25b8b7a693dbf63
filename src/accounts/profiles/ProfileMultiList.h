#pragma once

#include "accounts/profiles/ProfileListView.h"

namespace accounts {

// A list of students with a tab for each class. It knows them all, and shows those of the chosen class, by name.
// A choice of students outlasts a change of tab, and a student of two classes stands under both.
// Without any class it has no tab and no row.
class ProfileMultiList : public framework::View {
public:
    struct Settings {
        // With a Toggle and a Label.
        engine::ui::Node tabPrefab;
        ProfileListView::Settings listSettings;
    };

    ProfileMultiList();

    engine::ui::Node Tree() override;

    const std::vector<ProfileViewData>& Profiles() const { return m_Profiles; }
    // The name of a class. Without a tab it is an ArgumentError.
    const std::string& CurrentTab() const;
    const Settings& Setting() const { return m_Settings; }
    std::vector<ProfileListItemView*> ProfileItems() const;
    // Only of the rows that are shown.
    ProfileListItemView& GetProfileItem(std::string_view id) const;

    void SetSetting(Settings settings);
    void SetEmptyMessageEnabled(bool enabled);
    void Populate(const std::vector<ProfileViewData>& profiles);
    void Clear();
    // One that it has, or lacks, is an ArgumentError.
    void CreateProfileItem(const ProfileViewData& data);
    void RemoveProfileItem(std::string_view id);

    ProfileListView::ProfileListItemActionEvent onProfileAction;
    ProfileListView::ProfileListItemEvent onProfileSelectionChanged;

protected:
    void OnCreate() override;
    void Start() override;

private:
    engine::Toggle* ActiveTab() const;
    void RefreshTabs();
    void RefreshRows();
    void OnSelectionChanged(ProfileListItemView& row);

    Settings m_Settings;
    engine::Ref<ProfileListView> m_ProfileList;
    engine::Ref<engine::ToggleGroup> m_ToggleGroup;
    std::vector<ProfileViewData> m_Profiles;
};

}  // namespace accounts
