/*
 * Registers the play scene, furnishes it, and puts a short-lived component on a new object there.
 * That component adds the level tools' screen or ScPlayHelp to its own object, and is then done.
 */
#include "play/screen/ScPlayableSelection.h"

#include "board/scenery/PlayScenery.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "levels/LevelTypeUtility.h"
#include "play/screen/ScPlayHelp.h"

namespace play {

using namespace engine;
using levels::LevelTypeUtility;

namespace {

const SceneEntry entry{std::string(kPlayScene), [](Scene& scene) {
                           board::FurnishPlayScene(scene);
                           scene.CreateObject("PlayScreen").AddComponent<ScPlayableSelection>();
                       }};

}  // namespace

void ScPlayableSelection::Inject(Container& container) {
    m_Editor = container.TryResolve<Editor>();
}

void ScPlayableSelection::OnCreate() {
    // Both conditions count: where no Editor is bound, ScPlayHelp comes even for the Editor level
    // type.
    if (m_Editor && LevelTypeUtility::levelType == LevelTypeUtility::LevelType::Editor) {
        m_Editor->addScreenTo(Object());
    } else {
        Object().AddComponent<ScPlayHelp>();
    }
    Destroy();
}

}  // namespace play
