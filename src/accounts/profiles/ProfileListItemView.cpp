/*
 * Shows one profile as a row and turns clicks and ticks on it into events that carry the row.
 * SetProfile keeps the data and writes it into the parts that Tree has filled in. Start connects
 * the actions and the toggle that stand in the row by then. A Tree of another look may leave out
 * avatar, name, classes and toggle, but must fill the canvas group and the action container, which
 * are used unchecked.
 */
#include "accounts/profiles/ProfileListItemView.h"

#include "accounts/profiles/ProfileAvatarBundle.h"
#include "accounts/profiles/SynchronizationStatusView.h"
#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

namespace {

// The name serves for both the object and the action. The spoken key is added because these looks
// show a sign and no words.
Node Action(const std::string& name, std::string spokenKey, Node look) {
    return Embed<ProfileListItemActionView>(name, name, look.With<SpokenName>(std::move(spokenKey)));
}

// A cloud that is pressed to save anew.
Node CloudButton() {
    // The status view is called "Sign" because ProfileListItemActionView looks under a child of
    // that name for its icon.
    return Stack("Cloud", {Embed<SynchronizationStatusView>("Sign").At(kCenter).Size(40, 40)})
        .Plate({kPlainFace.normal, kPlainFace.border})
        .Size(48, 48)
        .Clickable()
        .With<Face>(kPlainFace);
}

}  // namespace

// clang-format off
Node ProfileListItemView::Tree() {
    // The action names are the ones that the row's listeners compare with, so a change here needs
    // one there. The group reference goes to the "Badges" object inside ClassBadges, since
    // RefreshGroups takes each child of it for a badge.
    return Card("Row", {
        Icon("Avatar").Size(56, 56).Or(Upright().Size(48, 48)).Into(m_ProfileAvatar),
        Row("Words", {.gap = 16, .align = kLeft}, {
            Text("Name", kLabel).Align(kLeft).Ellipsis().Width(260).Or(Upright().Size(kAll, 28)).Into(m_ProfileName),
            ClassBadges("Classes").Grow().Or(Upright().Grow(0).Width(kAll)).Into(m_GroupContainer, "Badges"),
        }).Grow().Or(Upright().AsColumn({.gap = 2})),
        Row("Actions", {.gap = 8}, {
            Action("synchronize", "Corvane.Spoken.Synchronize", CloudButton()),
            Action("edit", "Corvane.Profiles.Edit.Title", SignButton("Edit", "Icons/Edit", kCalm)),
            Action("delete", "Corvane.Profiles.Delete.Warn.Title", SignButton("Delete", "Icons/Delete", kStop)),
        }).Or(Upright().Gap(0)).Into(m_ActionContainer),
    }).With<CanvasGroup>().Into(m_CanvasGroup).Into(m_Background);
}
// clang-format on

Color ProfileListItemView::BackgroundColor() const {
    return m_Background->color;
}

bool ProfileListItemView::Interactable() const {
    return m_CanvasGroup->interactable;
}

// A row without a toggle counts as not selected, whatever its stored profile says.
bool ProfileListItemView::Selected() const {
    return m_Selection && m_Selection->IsOn();
}

std::vector<ProfileListItemActionView*> ProfileListItemView::Actions() const {
    std::vector<ProfileListItemActionView*> actions;
    for (const SceneObject* child : m_ActionContainer->Children()) {
        // Children without an action view are passed over, so the container may hold other things
        // too.
        if (auto* const action = child->GetComponent<ProfileListItemActionView>()) actions.push_back(action);
    }
    return actions;
}

ProfileListItemActionView* ProfileListItemView::GetAction(std::string_view name) const {
    const auto actions = Actions();
    const auto found = std::ranges::find(actions, name, &ProfileListItemActionView::Action);
    return found == actions.end() ? nullptr : *found;
}

void ProfileListItemView::SetProfile(ProfileViewData profile) {
    // Stored first, because RefreshGroups and the lines below read from m_Profile.
    m_Profile = std::move(profile);
    if (m_ProfileAvatar) ShowAvatar(*m_ProfileAvatar, m_Profile.avatar, AvatarForm::Portrait);
    if (m_ProfileName) m_ProfileName->SetText(m_Profile.name);
    if (m_GroupContainer) RefreshGroups();
    // ProfileListView finds a row by this name, so it has to follow the id whenever the profile
    // changes.
    Object().SetName(m_Profile.id);
    SetInteractable(m_Profile.interactable);
    SetSelected(m_Profile.selected);
}

void ProfileListItemView::SetBackgroundColor(Color color) {
    m_Background->color = color;
}

void ProfileListItemView::SetInteractable(bool interactable) {
    m_CanvasGroup->interactable = interactable;
}

void ProfileListItemView::SetSelected(bool selected) {
    if (m_Selection) m_Selection->SetOn(selected);
}

void ProfileListItemView::AddAction(ProfileListItemActionView& action) {
    action.onProfileListItemAction.Add(
        *this, [this](const ProfileListItemActionView& pressed) { onProfileAction(*this, pressed.Action()); });
    // The actions that Start passes in already stand in the container; one made elsewhere is moved
    // there.
    if (action.Object().Parent() != m_ActionContainer.Get()) action.Object().SetParent(m_ActionContainer.Get());
}

void ProfileListItemView::Start() {
    View::Start();
    for (ProfileListItemActionView* action : Actions()) AddAction(*action);
    if (m_Selection) m_Selection->onValueChanged.Add(*this, [this](bool selected) { OnSelectionChange(selected); });
}

void ProfileListItemView::RefreshGroups() {
    // Reuses the badges that are there, mounts what is lacking and destroys what is left over.
    // With two badges and three classes one is mounted; if the profile later has one class, the
    // second and third are destroyed. The loop runs over its own vector, so destroying a badge
    // does not shift the index.
    std::vector<SceneObject*> badges = m_GroupContainer->Children();
    while (badges.size() < m_Profile.groups.size()) badges.push_back(&Mount(m_GroupViewPrefab, *m_GroupContainer));
    for (std::size_t i = 0; i < badges.size(); ++i) {
        if (i < m_Profile.groups.size()) {
            Node::Get<GroupView>(*badges[i]).SetGroupViewData(m_Profile.groups[i]);
        } else {
            badges[i]->Destroy();
        }
    }
}

void ProfileListItemView::OnSelectionChange(bool selected) {
    // Written before the event, so that a listener who reads Profile() sees the new choice.
    m_Profile.selected = selected;
    onProfileSelectionChanged(*this, selected);
}

}  // namespace accounts
