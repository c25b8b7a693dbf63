#include "leveltools/testers/SceneWalker.h"

#include "engine/container/Container.h"
#include "engine/core/Guarded.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "framework/scenes/ISceneContextLoader.h"
#include "gui/app/AppStatusManager.h"
#include "gui/app/ProfileContext.h"
#include "levels/ChapterBank.h"
#include "levels/LevelBank.h"
#include "play/screen/ScPlayableSelection.h"
#include "shell/menus/ChapterChoice.h"

namespace leveltools {

using namespace engine;
using framework::ISceneContextLoader;
using framework::LoadSceneRelationship;

void SceneWalker::Inject(Container& container) {
    m_Services = container.ParentContainers().front().get();
}

void SceneWalker::OnCreate() {
    Object().KeepAcrossScenes();
}

void SceneWalker::Start() {
    m_Services->Resolve<gui::AppStatusManager>().SetCurrentLanguage(gui::Language::English);
    LoadScene("Intro");
    RestartClock();
}

void SceneWalker::LoadScene(const std::string& scene) const {
    m_Services->Resolve<ISceneContextLoader>().LoadSceneAsync(scene, LoadSceneMode::Single,
                                                              LoadSceneRelationship::Child);
}

int SceneWalker::StartChapter(int index) const {
    const int count = m_Services->Resolve<levels::ChapterBank>().GetNbChapter();
    for (; index < count; ++index) {
        const bool isRead = Guarded("opening a chapter", [&] { shell::StartChapter_LL(*m_Services, index); });
        if (isRead && levels::LevelBank::CountAllSubLevel() > 0) break;
    }
    return index;
}

void SceneWalker::LoadLevel(int index) const {
    const std::string id = m_Services->Resolve<levels::LevelBank>().FindLevelId(index);
    m_Services->Resolve<gui::ProfileContext>().SetLevelToLoad(id);
    LoadScene(std::string(play::kPlayScene));
}

void SceneWalker::RestartClock() {
    m_StartTime = Time::Now();
}

bool SceneWalker::HasWaited(float seconds) const {
    return Time::Now() >= m_StartTime + seconds;
}

}  // namespace leveltools
