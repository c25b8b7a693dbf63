/*
 * Runs the gate as a screen of the hub and registers a scene that shows it alone. Launch ties the
 * view's two events to the hub: passing completes the screen, closing goes to the game. In the
 * scene, completion leads on to the islands overview.
 */
#include "hub/screens/dialogs/ParentGateController.h"

#include "hub/core/HubTexts.h"
#include "hub/core/TovariFamilyManager.h"

namespace hub {
namespace {

using namespace engine;

// Nothing in the hub leads here.
class ParentGateScene : public Component {
private:
    void Start() override {
        TovariFamilyManager& manager = *TovariFamilyManager::Instance();
        auto& gate = *Object().GetComponent<ParentGateController>();
        gate.Launch(manager, std::make_shared<ParentGateScreenLaunchData>(true))
            .Add(*this, [&manager](const ScreenCompletionPtr&) { manager.GoToIslandsOverview(); });
    }
};

const SceneEntry entry{"TovariFamilyParentGate", [](Scene& scene) {
                           UseHubTexts(scene);
                           Mount(ui::Embed<ParentGateView>("ParentGate")
                                     .With<ParentGateController>()
                                     .Then([](SceneObject& gate) {
                                         // Gives the controller its view ahead of ParentGateScene,
                                         // whose Start launches it.
                                         gate.GetComponent<ParentGateController>()->screen =
                                             gate.GetComponent<ParentGateView>();
                                     })
                                     .With<ParentGateScene>(),
                                 scene);
                       }};

}  // namespace

void ParentGateController::Launch(const ScreenLaunchDataPtr& screenLaunchData) {
    ParentGateView& view = *Screen();
    // Drops the listeners of an earlier launch, so that one pass does not complete the screen
    // twice.
    m_Listening.Clear();
    m_Listening.Add(view.OnInstructionAchieved.Subscribe(WhileAlive([this] {
        m_Listening.Clear();
        Complete();
    })));
    m_Listening.Add(view.OnClose.Subscribe(WhileAlive([this] { Manager->GoToGame(true); })));
    // The cast is to a reference, so launch data of another type throws std::bad_cast.
    view.ToggleCloseButton(dynamic_cast<const ParentGateScreenLaunchData&>(*screenLaunchData).ShowCloseButton());
}

}  // namespace hub
