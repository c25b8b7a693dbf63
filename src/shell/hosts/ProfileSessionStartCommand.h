#pragma once

#include "framework/core/Commands.h"
#include "framework/core/SceneField.h"

namespace framework {
class ISceneContextLoader;
class LocaleManager;
}  // namespace framework

namespace gui {
class AppStatusManager;
}

namespace shell {

// How the school starts the game for the child whose session is playing, and reloads it with another save: the child's
// context, and in it the first scene, in the language of the school's screens.
class ProfileSessionStartCommand : public framework::ICommand {
public:
    ProfileSessionStartCommand(framework::SceneField profileContext, framework::SceneField scene,
                               framework::ISceneContextLoader& sceneContextLoader,
                               framework::LocaleManager& localeManager, gui::AppStatusManager& appStatusManager)
        : m_SceneContextLoader(sceneContextLoader),
          m_LocaleManager(localeManager),
          m_AppStatusManager(appStatusManager),
          m_ProfileContext(std::move(profileContext)),
          m_Scene(std::move(scene)) {}

    engine::Task<> Execute(engine::CancellationToken token, framework::Progress progress) override;

private:
    framework::ISceneContextLoader& m_SceneContextLoader;
    framework::LocaleManager& m_LocaleManager;
    gui::AppStatusManager& m_AppStatusManager;
    framework::SceneField m_ProfileContext;
    framework::SceneField m_Scene;
};

}  // namespace shell
