#pragma once

#include "accounts/profiles/ProfileListItemView.h"
#include "engine/canvas/ScrollView.h"
#include "engine/canvas/Tween.h"

namespace framework {
class LocaleManager;
}

namespace accounts {

// A list of profiles that scrolls. It finds its rows by the ids of their profiles, of which each is listed once.
// Left alone it is empty, and says so.
class ProfileListView : public framework::View {
public:
    using ProfileListItemActionEvent = engine::Event<ProfileListItemView&, const std::string&>;
    using ProfileListItemEvent = engine::Event<ProfileListItemView&>;

    struct Settings {
        // With a ProfileListItemView.
        engine::ui::Node profileListItemPrefab = engine::ui::Embed<ProfileListItemView>("Row");
        bool emptyMessageEnabled = true;
    };

    explicit ProfileListView(std::string emptyMessageKey = "Corvane.Profiles.Empty")
        : m_EmptyMessageKey(std::move(emptyMessageKey)) {}

    engine::ui::Node Tree() override;

    engine::SceneObject& ItemContainer() const;
    const Settings& Setting() const { return m_Settings; }
    bool EmptyMessageEnabled() const { return m_Settings.emptyMessageEnabled; }
    // From top to bottom.
    std::vector<ProfileListItemView*> ProfileItems() const;
    bool ContainsProfileItem(std::string_view id) const { return FindProfileItem(id); }
    // Here and below, an id that is not listed, or one that is listed already, is an ArgumentError.
    ProfileListItemView& GetProfileItem(std::string_view id) const;

    void SetSetting(Settings settings) { m_Settings = std::move(settings); }
    void SetEmptyMessageEnabled(bool enabled) { m_Settings.emptyMessageEnabled = enabled; }
    ProfileListItemView& CreateProfileItem(const ProfileViewData& data);
    // The row may stand elsewhere, and is moved here.
    void AddProfileItem(const ProfileViewData& data, ProfileListItemView& row);
    void RemoveProfileItem(const ProfileViewData& data) { RemoveProfileItem(data.id); }
    void RemoveProfileItem(std::string_view id);
    // By a text of each row, in the order of the player's language.
    void OrderBy(const std::function<std::string(const ProfileViewData&)>& keySelector);
    void Clear();

    void Inject(engine::Container& container) override;

    ProfileListItemActionEvent onProfileAction;
    ProfileListItemEvent onProfileSelectionChanged;

    bool cleanOnAwake = false;
    bool populateOnStart = false;
    std::vector<ProfileViewData> profilesOnStart;

protected:
    void OnCreate() override;
    void Start() override;
    void LateUpdate() override;

private:
    ProfileListItemView* FindProfileItem(std::string_view id) const;

    std::string m_EmptyMessageKey;
    Settings m_Settings;
    engine::Ref<engine::ScrollView> m_ScrollRect;
    engine::Ref<engine::CanvasGroup> m_FadeEmptyMessage;
    engine::Ref<engine::CanvasGroup> m_FadeContent;
    engine::Tween m_Fade;
    bool m_SaysEmpty = false;
    const framework::LocaleManager* m_LocaleManager = nullptr;
};

}  // namespace accounts
