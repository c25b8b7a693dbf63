#pragma once

#include <string>
#include <utility>

#include "engine/scene/ObjectTemplate.h"
#include "framework/scenes/MonoTransitioner.h"

namespace framework {

// A cover for a change of scene. Its intro makes an object with a MonoTransitioner that outlives every scene;
// the end of its outro, or Dispose, destroys that object. Without such a template the intro fails.
class SceneTransitioner : public ITransitioner {
public:
    struct Settings {
        // Of an object template.
        std::string resourcePath{};
        // Wins over the path.
        engine::ObjectTemplate::Builder templateObject{};
    };

    explicit SceneTransitioner(const Settings& settings) : m_Settings(settings) {}

    // Whether an object template of that name is a cover.
    static bool HasCover(const std::string& resourcePath);

    engine::Task<> Intro(engine::CancellationToken token) override;
    engine::Task<> Outro(engine::CancellationToken token) override;
    void Dispose() override;

private:
    Settings m_Settings;
    engine::Ref<MonoTransitioner> m_Instance;
};

// The same as a setting of a host: one object, shared by all its transitions.
class ScriptableSceneTransitioner final : public SceneTransitioner {
public:
    using SceneTransitioner::SceneTransitioner;
};

// The same as a component.
class SceneMonoTransitioner final : public MonoTransitioner {
public:
    explicit SceneMonoTransitioner(const SceneTransitioner::Settings& settings)
        : m_SceneTransitioner(std::make_shared<SceneTransitioner>(settings)) {}

    // The cover outlives this component, and so must the way to its outro.
    std::shared_ptr<ITransitioner> Share() override { return m_SceneTransitioner; }
    engine::Task<> Intro(engine::CancellationToken token) override { return m_SceneTransitioner->Intro(token); }
    engine::Task<> Outro(engine::CancellationToken token) override { return m_SceneTransitioner->Outro(token); }
    void Dispose() override { m_SceneTransitioner->Dispose(); }

private:
    std::shared_ptr<SceneTransitioner> m_SceneTransitioner;
};

}  // namespace framework
