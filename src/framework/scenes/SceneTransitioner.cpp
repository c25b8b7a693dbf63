#include "framework/scenes/SceneTransitioner.h"

#include <optional>

#include "engine/core/ScopeExit.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"

namespace framework {

using namespace engine;

namespace {

// Made in the kept scene, so that it gets no service of a scene that it will outlive.
SceneObject* Instantiate(const SceneTransitioner::Settings& settings) {
    SceneObject& stage = Scenes::Kept().CreateObject("Stage");
    const ScopeExit cleared([&stage] { stage.Destroy(); });
    const std::string path = settings.templateObject ? "Transition" : settings.resourcePath;
    std::optional<ObjectTemplate> given;
    if (settings.templateObject) given.emplace(path, settings.templateObject);
    SceneObject* const object = ObjectTemplate::Instantiate(path, &stage);
    if (object) object->KeepAcrossScenes();
    return object;
}

void Remove(const Ref<MonoTransitioner>& instance) {
    if (instance) instance->Dispose();
    if (instance) instance->Object().Destroy();
}

Task<> OpenAndRemove(Ref<MonoTransitioner> instance, CancellationToken token) {
    const ScopeExit removal([&instance] { Remove(instance); });
    if (instance) co_await instance->Outro(token);
}

}  // namespace

bool SceneTransitioner::HasCover(const std::string& resourcePath) {
    if (!ObjectTemplate::Exists(resourcePath)) return false;
    // Asleep, so that none of its components starts.
    SceneObject& stage = Scenes::Kept().CreateObject("Stage");
    stage.SetActive(false);
    const ScopeExit cleared([&stage] { stage.Destroy(); });
    return ObjectTemplate::Instantiate(resourcePath, &stage)->GetComponent<MonoTransitioner>() != nullptr;
}

Task<> SceneTransitioner::Intro(CancellationToken token) {
    // A cover that never got its outro would hide the screen for good.
    Dispose();
    SceneObject* object = Instantiate(m_Settings);
    m_Instance = object ? object->GetComponent<MonoTransitioner>() : nullptr;
    if (!m_Instance) {
        if (object) object->Destroy();
        return FailedTask(MissingObjectError("There is no transition template " + m_Settings.resourcePath));
    }
    return m_Instance->Intro(std::move(token));
}

Task<> SceneTransitioner::Outro(CancellationToken token) {
    return OpenAndRemove(std::exchange(m_Instance, nullptr), std::move(token));
}

void SceneTransitioner::Dispose() {
    Remove(std::exchange(m_Instance, nullptr));
}

}  // namespace framework
