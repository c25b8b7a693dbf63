/*
 * Sets the game's language from the locale of the school's screens, then loads the child's context
 * and, inside it, the first scene.
 */
#include "shell/hosts/ProfileSessionStartCommand.h"

#include "framework/localization/LocaleManager.h"
#include "framework/scenes/ISceneContextLoader.h"
#include "gui/app/AppStatusManager.h"
#include "gui/text/TextManager.h"

namespace shell {

using namespace engine;
using namespace framework;

namespace {

// No member, since the load goes on whatever becomes of the session that asked for it.
Task<> LoadGame(ISceneContextLoader* loader, std::string profileContext, std::string scene) {
    ISceneContextLoader* const context =
        co_await loader->LoadSceneAsync(profileContext, LoadSceneMode::Single, LoadSceneRelationship::None);
    // Goes through the loader that the first load gave back, so it has to wait for that one: the
    // scene becomes a child of the context.
    co_await context->LoadSceneAsync(scene, LoadSceneMode::Single, LoadSceneRelationship::Child);
    if (Scene* const loaded = Scenes::Find(scene)) Scenes::SetActive(*loaded);
}

}  // namespace

Task<> ProfileSessionStartCommand::Execute(CancellationToken, Progress) {
    // Set before the load begins, so that the new scenes find the language already chosen.
    m_AppStatusManager.SetCurrentLanguage(
        gui::TextManager::GetLanguageFromCultureInfo(m_LocaleManager.CurrentLocaleUI().cultureName));
    return LoadGame(&m_SceneContextLoader, m_ProfileContext.SceneName(), m_Scene.SceneName());
}

}  // namespace shell
