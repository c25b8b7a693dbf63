/*
 * Builds the status scene: a StatusCorner set for the game, then the focus ring, then a scene
 * context with the user dialogs. The entry at the end ties Build to kStatusScene.
 */
#include "accounts/base/Scenes.h"
#include "accounts/dialogs/UserDialogManager.h"
#include "accounts/status/StatusCorner.h"
#include "framework/kit/FocusRing.h"
#include "framework/scenes/SceneContext.h"

namespace accounts {
namespace {

using namespace engine;
using namespace engine::ui;

void Build(Scene& scene) {
    Mount(Embed<StatusCorner>("Corners", StatusPlace::Game), scene);
    Mount(framework::kit::FocusRing::Layer(), scene);
    // StatusCorner takes its dialog manager from the scene's container, so this install has to
    // stay.
    framework::SceneContext::Create(
        scene, {.install = [&](Container& own) { UserDialogSystemMonoInstaller(scene).InstallBindings(own); }});
}

const SceneEntry entry{kStatusScene, Build};

}  // namespace
}  // namespace accounts
