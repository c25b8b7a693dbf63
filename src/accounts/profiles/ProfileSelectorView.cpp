/*
 * Keeps a list of profiles with one of them selected, and lets the user leaf through it or launch
 * the selection. Populate, RemoveProfile and RemoveAllProfiles change the list and end in Refresh,
 * which brings m_ProfileIndex back into range: -1 for an empty list, otherwise a position in it.
 * Both the arrows and outside callers select through SelectProfile, which reports the change.
 */
#include "accounts/profiles/ProfileSelectorView.h"

#include "accounts/base/Scenery.h"
#include "engine/audio/Audio.h"
#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

// clang-format off
Node ProfileSelectorView::Tree() {
    return Stack("ProfileSelector", {
        Embed<ProfileAvatarView>("Avatar", AvatarForm::Figure).Into(m_Avatar),
        Embed<ProfileNameView>("Name").At(kBottom, {0, -4}).Or(Upright().Offset({0, -10})).Into(m_Name),
        PreviousArrow().Into(m_Previous),
        NextArrow().Into(m_Next),
        RoundButton("Launch", Tone::Primary, "Icons/Launch", 120).With<SpokenName>("Corvane.Spoken.Play")
            .At(kBottom, {0, -132}).Or(Upright().Offset({0, -106}).Size(88, 88)).Into(m_Launch),
    });
}
// clang-format on

const std::string& ProfileSelectorView::ProfileId() const {
    if (m_ProfileIndex < 0) throw ArgumentError("No profile is selected");
    return m_Profiles[m_ProfileIndex].id;
}

int ProfileSelectorView::GetProfileIndex(std::string_view id) const {
    const auto found = std::ranges::find(m_Profiles, id, &ProfileViewData::id);
    return found == m_Profiles.end() ? -1 : static_cast<int>(found - m_Profiles.begin());
}

void ProfileSelectorView::Refresh() {
    const int count = static_cast<int>(m_Profiles.size());
    for (const auto& arrow : {m_Next, m_Previous}) arrow->Object().SetActive(count > 1);
    for (SceneObject* part : {&m_Avatar->Object(), &m_Launch->Object(), &m_Name->Object()}) part->SetActive(count > 0);
    // With three profiles, -1 becomes 0 and 5 becomes 2, without an event. The empty list is
    // handled apart because std::clamp needs a lower bound that isn't above the upper one.
    m_ProfileIndex = count == 0 ? -1 : std::clamp(m_ProfileIndex, 0, count - 1);
}

void ProfileSelectorView::Populate(const std::vector<ProfileViewData>& profiles) {
    for (const ProfileViewData& profile : profiles) {
        // A known id is overwritten in place and a new one goes to the end, while profiles that
        // aren't named stay.
        const int index = GetProfileIndex(profile.id);
        (index < 0 ? m_Profiles.emplace_back() : m_Profiles[index]) = profile;
    }
    Refresh();
}

void ProfileSelectorView::RemoveProfile(std::string_view id) {
    const bool wasSelected = m_ProfileIndex >= 0 && ProfileId() == id;
    // The id may be a view into the very entry that is erased, such as one taken from ProfileId(),
    // so it is copied first.
    std::erase_if(m_Profiles, [removed = std::string(id)](const ProfileViewData& each) { return each.id == removed; });
    if (wasSelected && !m_Profiles.empty()) SelectProfile(0);
    Refresh();
}

void ProfileSelectorView::RemoveAllProfiles() {
    m_Profiles.clear();
    Refresh();
}

void ProfileSelectorView::SelectProfile(int index) {
    if (index < 0 || index >= static_cast<int>(m_Profiles.size())) {
        throw ArgumentError(fmt::format("Invalid profile index {}", index));
    }
    const int before = std::exchange(m_ProfileIndex, index);
    // Nothing is reported for a first selection or for the same profile again. The index is
    // already the new one, and the id goes out as a copy, so it stays valid even if a listener
    // changes the list.
    if (before >= 0 && before != index) onProfileSelected(std::string(ProfileId()));
    Refresh();
}

void ProfileSelectorView::SelectProfile(std::string_view id) {
    const int index = GetProfileIndex(id);
    if (index < 0) throw ArgumentError("Invalid profile identifier " + std::string(id));
    SelectProfile(index);
}

void ProfileSelectorView::OnNext() {
    Leaf(1);
}

void ProfileSelectorView::OnPrevious() {
    Leaf(-1);
}

void ProfileSelectorView::OnLaunch() {
    if (m_ProfileIndex >= 0) onProfileLaunched(std::string(ProfileId()));
}

void ProfileSelectorView::Start() {
    View::Start();
    m_Previous->onClick.Add(*this, [this] { OnPrevious(); });
    m_Next->onClick.Add(*this, [this] { OnNext(); });
    m_Launch->onClick.Add(*this, [this] { OnLaunch(); });
    // Until profiles arrive, this hides the arrows, the avatar, the name and the launch button.
    Refresh();
}

void ProfileSelectorView::Leaf(int steps) {
    const int count = static_cast<int>(m_Profiles.size());
    // Adding count keeps the remainder from going negative: of three profiles, a step back from 0
    // gives (0 - 1 + 3) % 3 = 2, and a step on from 2 gives 0. The list must not be empty here,
    // and Refresh shows the arrows only for two profiles or more.
    SelectProfile((m_ProfileIndex + steps + count) % count);
    GrowIn(m_Avatar->Object());
    Audio::PlayEffect(AudioClip::Load("Sons/profileSwitchAudio"));
}

}  // namespace accounts
