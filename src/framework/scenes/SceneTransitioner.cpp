#include "framework/scenes/SceneTransitioner.h"

#include "engine/core/ScopeExit.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"

namespace framework {

using namespace engine;

namespace {

SceneObject* Instantiate(const SceneTransitioner::Settings& settings) {
    if (!settings.templateObject) return ObjectTemplate::Instantiate(settings.resourcePath);
    const ObjectTemplate given("Transition", settings.templateObject);
    return ObjectTemplate::Instantiate("Transition");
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

Task<> SceneTransitioner::Intro(CancellationToken token) {
    // A cover that never got its outro would hide the screen for good.
    Dispose();
    SceneObject* object = Instantiate(m_Settings);
    m_Instance = object ? object->GetComponent<MonoTransitioner>() : nullptr;
    if (!m_Instance) {
        if (object) object->Destroy();
        return FailedTask(MissingObjectError("There is no transition template " + m_Settings.resourcePath));
    }
    object->KeepAcrossScenes();
    return m_Instance->Intro(std::move(token));
}

Task<> SceneTransitioner::Outro(CancellationToken token) {
    return OpenAndRemove(std::exchange(m_Instance, nullptr), std::move(token));
}

void SceneTransitioner::Dispose() {
    Remove(std::exchange(m_Instance, nullptr));
}

}  // namespace framework
