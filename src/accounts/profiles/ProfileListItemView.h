#pragma once

#include "accounts/profiles/ClassBadges.h"
#include "accounts/profiles/GroupView.h"
#include "accounts/profiles/IProfileView.h"
#include "accounts/profiles/ProfileListItemActionView.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Toggle.h"
#include "profiles/sync/ProfileSynchronizers.h"

namespace accounts {

// One profile as a row of a list, whose object is named for the profile's id.
// Left alone it is a row of the profiles on this device: avatar, name, classes, and what can be done with it.
// For another look, override Tree and fill those of the references that it has.
class ProfileListItemView : public framework::View, public IProfileView {
public:
    using ProfileListItemViewActionEvent = engine::Event<ProfileListItemView&, const std::string&>;
    using ProfileListItemViewSelectionEvent = engine::Event<ProfileListItemView&, bool>;
    // For a host that builds each row with services of its own.
    using Factory = profiles::IFactory<ProfileListItemView*, profiles::ProfilePtr>;
    using ProfileWithSynchronizationFactory =
        profiles::IFactory<ProfileListItemView*, profiles::ProfileSynchronizerPtr>;

    engine::ui::Node Tree() override;

    const ProfileViewData& Profile() const override { return m_Profile; }
    engine::Color BackgroundColor() const;
    bool Interactable() const;
    bool Selected() const;
    std::vector<ProfileListItemActionView*> Actions() const;
    // None if it has no action of that name.
    ProfileListItemActionView* GetAction(std::string_view name) const;

    void SetProfile(ProfileViewData profile) override;
    void SetBackgroundColor(engine::Color color);
    void SetInteractable(bool interactable);
    void SetSelected(bool selected);
    void AddAction(ProfileListItemActionView& action);

    // With the action's name.
    ProfileListItemViewActionEvent onProfileAction;
    ProfileListItemViewSelectionEvent onProfileSelectionChanged;

protected:
    void Start() override;

    engine::Ref<engine::CanvasGroup> m_CanvasGroup;
    engine::Ref<engine::Picture> m_Background;
    engine::Ref<engine::Picture> m_ProfileAvatar;
    engine::Ref<engine::Label> m_ProfileName;
    engine::Ref<engine::SceneObject> m_ActionContainer;
    engine::Ref<engine::SceneObject> m_GroupContainer;
    engine::Ref<engine::Toggle> m_Selection;
    // With a GroupView.
    engine::ui::Node m_GroupViewPrefab = ClassBadge();

private:
    void RefreshGroups();
    void OnSelectionChange(bool selected);

    ProfileViewData m_Profile;
};

}  // namespace accounts
