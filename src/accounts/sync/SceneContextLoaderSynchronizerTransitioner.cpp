#include "accounts/sync/SceneContextLoaderSynchronizerTransitioner.h"

#include <algorithm>

#include "engine/graphics/Display.h"
#include "profiles/sync/RestoreNewerVersion.h"

namespace accounts {

using namespace engine;
using namespace framework;
using namespace profiles;

namespace {

bool Lists(const std::vector<SceneField>& scenes, const std::string& name) {
    return std::ranges::find(scenes, name, &SceneField::SceneName) != scenes.end();
}

}  // namespace

using Loader = SceneContextLoaderSynchronizerTransitioner;

Task<ISceneContextLoader*> Loader::LoadSceneAsync(SceneLoad load) {
    return LoadBehindCover(m_Parts, Token(), std::move(load));
}

Task<ISceneContextLoader*> Loader::LoadBehindCover(Parts parts, CancellationToken gone, SceneLoad load) {
    const auto loaded = std::make_shared<ISceneContextLoader*>(nullptr);
    const auto work = [=](CancellationToken) { return Load(parts, gone, load, loaded); };
    co_await parts.transitionerManager->Transition(work);
    if (*loaded && Lists(parts.settings.unloadResourcesWhenOnLoadedScenes, load.sceneName)) Display::ReleaseUnused();
    co_return *loaded;
}

Task<> Loader::Load(Parts parts, CancellationToken gone, SceneLoad load, std::shared_ptr<ISceneContextLoader*> loaded) {
    if (co_await TrySyncProfileStateConflict(parts, load.sceneName)) co_return;
    gone.ThrowIfCancelled();
    *loaded = co_await parts.enclosed->LoadSceneAsync(load);
    if (Scene* const scene = Scenes::Find(load.sceneName)) Scenes::SetActive(*scene);
}

Task<bool> Loader::TrySyncProfileStateConflict(Parts parts, std::string sceneName) {
    if (!Lists(parts.settings.syncProfileStateConflictWhenOnLoadedScenes, sceneName)) co_return false;
    const ProfileSessionPtr session = parts.profileSessionManager->GetCurrent();
    if (!session) co_return false;
    const auto synchronizer = parts.profileSynchronizerManager->GetOrCreate(session->Profile());
    if (!HasRefusedNewerVersion(*synchronizer)) co_return false;
    co_return co_await RestoreNewerVersion("SceneContextLoaderSynchronizerTransitioner", synchronizer.get(), session);
}

}  // namespace accounts
