/*
 * Loads the configured scene when its event arrives or when asked. LoadAsync skips a scene that is
 * already there; otherwise LoadBehind plays the animation, the intro, the load and the outro in
 * turn. Inject has to come first, as it supplies the loader and, if enabled, the cover.
 */
#include "framework/scenes/SceneContextMonoLoader.h"

#include <fmt/core.h>

#include "engine/core/Guarded.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "framework/scenes/ITransitioner.h"

namespace framework {

using namespace engine;

void SceneContextMonoLoader::Inject(Container& container) {
    m_Loader = &container.Resolve<ISceneContextLoader>();
    if (m_Settings.transitionEnabled) {
        // This shared_ptr points to the transitioner but counts as an owner of the scene's
        // container.
        m_Transitioner = {Object().GetScene().GetContainer(), &container.Resolve<ITransitioner>()};
    }
}

Task<> SceneContextMonoLoader::LoadAsync() {
    if (ISceneContextLoader::IsLoaded(m_Settings.load.sceneName)) {
        Log::Warning(fmt::format("Scene {} already loaded, skipping load", m_Settings.load.sceneName));
        return CompletedTask();
    }
    return LoadBehind(m_Transitioner, this);
}

Task<> SceneContextMonoLoader::LoadBehind(std::shared_ptr<ITransitioner> transitioner,
                                          Ref<SceneContextMonoLoader> self) {
    const CancellationToken never;
    bool covered = false;
    // Stays false when the load throws: the outro still plays, but m_IsLoaded is left as it was.
    bool loaded = false;
    try {
        // The component may be destroyed during each wait, so self is tested again after every
        // one.
        if (self && self->m_Animation) co_await self->m_Animation->Animate();
        if (self && transitioner) {
            co_await transitioner->Intro(never);
            covered = true;
        }
        if (self) co_await self->LoadScene();
        loaded = true;
    } catch (...) {
        LogCurrentError("loading a scene");
    }
    // Stands after the handler, because C++ allows no co_await inside one.
    try {
        if (covered) co_await transitioner->Outro(never);
        if (loaded && self) self->m_IsLoaded = true;
    } catch (...) {
        LogCurrentError("uncovering a scene");
    }
}

void SceneContextMonoLoader::Update() {
    if (Input::KeyUp(Key::Escape)) LoadOn(LoadEvent::Escape);
}

void SceneContextMonoLoader::LoadOn(LoadEvent event) {
    // None matches no event that is passed here, so such a component loads only on request.
    if (m_Settings.loadOnEvent == event) Load();
}

Task<ISceneContextLoader*> SceneContextMonoLoader::LoadScene() {
    const std::string& ancestor = m_Settings.ancestorContextContractOrSceneName;
    // The settings are copied into the call, so the same load can be asked for again.
    return ancestor.empty() ? m_Loader->LoadSceneAsync(m_Settings.load)
                            : m_Loader->LoadSceneInAncestorContext(ancestor, m_Settings.load);
}

}  // namespace framework
