/*
 * Holds the full set of profiles in m_Profiles and mirrors the part that belongs to the active tab
 * into an embedded list. Populate replaces the set, then brings the tabs and after them the rows
 * into line, while switching a tab on refreshes the rows alone. A selection made in a row is
 * written back to m_Profiles, because the row itself is destroyed when its class is no longer
 * shown.
 */
#include "accounts/profiles/ProfileMultiList.h"

#include "framework/kit/Kit.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

namespace {

bool IsInClass(const ProfileViewData& profile, std::string_view className) {
    return std::ranges::count(profile.groups, className, &ProfileViewData::Group::name) > 0;
}

// In the order in which they are first met.
std::vector<std::string> ClassNamesOf(const std::vector<ProfileViewData>& profiles) {
    std::vector<std::string> names;
    for (const ProfileViewData& profile : profiles) {
        for (const auto& group : profile.groups) {
            // Profiles in {1B, 1A} and {1A, 2C} give 1B, 1A, 2C, so the names are neither sorted
            // nor repeated.
            if (std::ranges::count(names, group.name) == 0) names.push_back(group.name);
        }
    }
    return names;
}

bool HasEntry(const std::vector<ProfileViewData>& profiles, std::string_view id) {
    return std::ranges::count(profiles, id, &ProfileViewData::id) > 0;
}

}  // namespace

ProfileMultiList::ProfileMultiList() : m_Settings{Tab("Tab"), {}} {}

// clang-format off
Node ProfileMultiList::Tree() {
    return Column("Classes", {.gap = 8}, {
        Scroll("Tabs", Row("ToggleGroup", {.gap = 8, .align = kLeft}).With<ToggleGroup>().Into(m_ToggleGroup),
               Axis::Horizontal).Height(48),
        Embed<ProfileListView>("ProfileList", "Corvane.Profiles.ImportEmpty").Grow().Into(m_ProfileList),
    });
}
// clang-format on

Toggle* ProfileMultiList::ActiveTab() const {
    return m_ToggleGroup->ActiveToggle();
}

// The class is read from the name of the tab's object, where RefreshTabs put it. Renaming that
// object would change which students are shown.
const std::string& ProfileMultiList::CurrentTab() const {
    if (const Toggle* const tab = ActiveTab()) return tab->Object().Name();
    throw ArgumentError("There is no class to choose");
}

std::vector<ProfileListItemView*> ProfileMultiList::ProfileItems() const {
    return m_ProfileList->ProfileItems();
}

ProfileListItemView& ProfileMultiList::GetProfileItem(std::string_view id) const {
    return m_ProfileList->GetProfileItem(id);
}

// A new tabPrefab counts only for tabs that RefreshTabs mounts from then on; those already there
// stay as they are.
void ProfileMultiList::SetSetting(Settings settings) {
    m_Settings = std::move(settings);
    m_ProfileList->SetSetting(m_Settings.listSettings);
}

// Also noted in m_Settings, since Start hands those settings to the list again and would otherwise
// undo the choice.
void ProfileMultiList::SetEmptyMessageEnabled(bool enabled) {
    m_Settings.listSettings.emptyMessageEnabled = enabled;
    m_ProfileList->SetEmptyMessageEnabled(enabled);
}

// The tabs come first, because the rows are filtered by the active tab and RefreshTabs may have to
// choose another one.
void ProfileMultiList::Populate(const std::vector<ProfileViewData>& profiles) {
    m_Profiles = profiles;
    RefreshTabs();
    RefreshRows();
}

void ProfileMultiList::Clear() {
    m_Profiles.clear();
    m_ProfileList->Clear();
}

void ProfileMultiList::CreateProfileItem(const ProfileViewData& data) {
    if (HasEntry(m_Profiles, data.id)) {
        throw ArgumentError(fmt::format("The profile {} is already contained", data.id));
    }
    m_Profiles.push_back(data);
    // ActiveTab is asked first, as CurrentTab throws without a tab. A profile of another class is
    // only stored here and gets its row when RefreshRows runs for that class.
    const bool isShown = ActiveTab() && IsInClass(data, CurrentTab());
    if (isShown && !m_ProfileList->ContainsProfileItem(data.id)) m_ProfileList->CreateProfileItem(data);
}

void ProfileMultiList::RemoveProfileItem(std::string_view id) {
    if (std::erase_if(m_Profiles, [&](const ProfileViewData& each) { return each.id == id; }) == 0) {
        throw ArgumentError(fmt::format("The profile {} is not contained", id));
    }
    m_ProfileList->RemoveProfileItem(id);
}

void ProfileMultiList::OnCreate() {
    // Tabs that came with the tree stand for no class, so they go before RefreshTabs adds its own.
    for (Toggle* tab : m_ToggleGroup->Toggles()) tab->Object().Destroy();
}

void ProfileMultiList::Start() {
    View::Start();
    m_ProfileList->SetSetting(m_Settings.listSettings);
    m_ProfileList->onProfileAction.Add(
        *this, [this](ProfileListItemView& row, const std::string& action) { onProfileAction(row, action); });
    m_ProfileList->onProfileSelectionChanged.Add(*this, [this](ProfileListItemView& row) { OnSelectionChanged(row); });
}

void ProfileMultiList::RefreshTabs() {
    // Starts as all the class names and loses those that have a tab already. With tabs 1A and 1B
    // and profiles in 1B and 2C, 1A is destroyed, 1B is kept and 2C is mounted.
    std::vector<std::string> missing = ClassNamesOf(m_Profiles);
    for (Toggle* tab : m_ToggleGroup->Toggles()) {
        if (std::erase(missing, tab->Object().Name()) > 0) continue;
        // Leaving the group first keeps a dying tab from being counted among the toggles, or as
        // the active one, further down.
        tab->SetGroup(nullptr);
        tab->Object().Destroy();
    }
    for (const std::string& name : missing) {
        SceneObject& tab = Mount(m_Settings.tabPrefab, m_ToggleGroup->Object());
        tab.SetName(name);
        tab.GetComponentInChildren<Label>()->SetText(name);
        Node::Get<Toggle>(tab).onValueChanged.Add(*this, [this](bool on) {
            // Changing tabs also turns the old one off, and that needs no refresh of its own.
            if (on) RefreshRows();
        });
    }
    const std::vector<Toggle*> tabs = m_ToggleGroup->Toggles();
    // The first tab steps in when there was none before or when the active one has just been
    // removed.
    if (!tabs.empty() && !ActiveTab()) tabs.front()->SetOn(true);
}

void ProfileMultiList::RefreshRows() {
    const std::string tab = ActiveTab() ? CurrentTab() : "";
    // Without an active tab no profile belongs, so every row is destroyed and none is made.
    const auto belongs = [&](const ProfileViewData& profile) { return ActiveTab() && IsInClass(profile, tab); };
    for (ProfileListItemView* row : ProfileItems()) {
        const auto entry = std::ranges::find(m_Profiles, row->Profile().id, &ProfileViewData::id);
        if (entry == m_Profiles.end() || !belongs(*entry)) row->Object().Destroy();
    }
    // Walks a copy, since OnSelectionChanged writes to m_Profiles and could be called while a row
    // is being filled.
    for (const ProfileViewData& profile : std::vector(m_Profiles)) {
        if (!belongs(profile)) continue;
        if (m_ProfileList->ContainsProfileItem(profile.id)) {
            m_ProfileList->GetProfileItem(profile.id).SetProfile(profile);
        } else {
            m_ProfileList->CreateProfileItem(profile);
        }
    }
    // Sorting comes last, so that new rows and rows with a changed name both find their place.
    m_ProfileList->OrderBy([](const ProfileViewData& profile) { return profile.name; });
}

// The entry is updated before the event is passed on, so a listener that reads Profiles() already
// sees the new choice. The row's data replaces the entry as a whole.
void ProfileMultiList::OnSelectionChanged(ProfileListItemView& row) {
    const auto entry = std::ranges::find(m_Profiles, row.Profile().id, &ProfileViewData::id);
    if (entry != m_Profiles.end()) *entry = row.Profile();
    onProfileSelectionChanged(row);
}

}  // namespace accounts
