#pragma once

#include "accounts/mainmenu/AppUpdateNotifierView.h"
#include "accounts/profiles/ProfileSelectorView.h"

namespace accounts {

// The main menu of a teacher or a parent: the stage with the children to choose from, and the ways to the rest.
class MainMenuView final : public framework::View {
public:
    engine::ui::Node Tree() override;

    ProfileSelectorView& ProfileSelector() const { return *m_ProfileSelector; }
    AppUpdateNotifierView& UpdateBadge() const { return *m_UpdateBadge; }
    engine::SceneObject& TitleContainer() const { return *m_TitleContainer; }
    engine::SceneObject& CustomDecorContainer() const { return *m_CustomDecorContainer; }

    // The ways to the dialog with the licences, and to the profiles of this device.
    engine::SceneObject& AboutButton() const { return *m_AboutButton; }
    engine::SceneObject& ProfilesButton() const { return *m_ProfilesButton; }

    void SetPedestalColor(engine::Color color) { m_Pedestal->color = color; }
    // The mascot on the stage, which points at the way to the first profile.
    void ShowTutorArrow(bool shown) { m_TutorArrow->SetActive(shown); }

private:
    engine::ui::Node Notes();
    engine::ui::Node TutorArrow();

    engine::Ref<engine::SceneObject> m_CustomDecorContainer;
    engine::Ref<engine::SceneObject> m_TitleContainer;
    engine::Ref<engine::Picture> m_Pedestal;
    engine::Ref<ProfileSelectorView> m_ProfileSelector;
    engine::Ref<engine::SceneObject> m_TutorArrow;
    engine::Ref<engine::SceneObject> m_AboutButton;
    engine::Ref<engine::SceneObject> m_ProfilesButton;
    engine::Ref<AppUpdateNotifierView> m_UpdateBadge;
    engine::Ref<engine::Label> m_Version;
};

}  // namespace accounts
