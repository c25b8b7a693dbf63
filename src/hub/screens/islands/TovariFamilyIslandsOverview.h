#pragma once

#include "engine/canvas/Animator.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Node.h"
#include "profiles/model/Profile.h"

namespace hub {

class TovariFamilyManager;

// The family's archipelago, where a child says who is playing. It leads on to the launchpad, or straight into the game
// for a new family with one child at most.
class TovariFamilyIslandsOverview : public engine::Component {
public:
    engine::ui::Node Tree();

    void TransitionToLaunchpad();

private:
    void Start() override;
    void ShowChild(const profiles::ProfilePtr& child);
    void ArrangeIslands(engine::Shape shape);

    void OnIslandDisappeared();
    static void OnGoToSettings();

    // The poses of the animations, by the seconds since their beginning.
    void ShowIslands(float seconds);
    void Arrive(float seconds);
    void Leave(float seconds);
    void SetTouchable(bool touchable);

    engine::Ref<engine::Animator> canvasAnimator;
    engine::Ref<engine::CanvasRect> m_Scenery;
    engine::Ref<engine::SceneObject> m_Sun;
    engine::Ref<engine::CanvasGroup> m_Islands;
    // Those that have no room beside many children on an upright screen.
    engine::Ref<engine::SceneObject> m_OtherIslands;
    engine::Ref<engine::CanvasRect> m_OwnIsland;
    engine::Ref<engine::CanvasGroup> m_Logo;
    engine::Ref<engine::CanvasRect> cloudsContainer;
    // All that can be tapped, but for the settings.
    engine::Ref<engine::CanvasGroup> m_Container;
    engine::Ref<engine::CanvasGroup> m_Settings;
    engine::Ref<engine::SceneObject> m_ScrollView;
    engine::Ref<engine::SceneObject> m_ButtonsHolder;
    engine::Ref<engine::SceneObject> playButton;
    TovariFamilyManager* manager = nullptr;
    bool m_HasManyChildren = false;
    bool skipLaunchpad = false;
};

}  // namespace hub
