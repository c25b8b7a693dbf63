#pragma once

#include <string>
#include <utility>

#include "engine/core/Record.h"

namespace engine {
class Scene;
}

namespace framework {

// Names a scene in a settings record. Two are equal when their names are.
class SceneField {
public:
    SceneField() = default;
    SceneField(std::string sceneName) : m_SceneName(std::move(sceneName)) {}
    SceneField(const char* sceneName) : m_SceneName(sceneName) {}

    const std::string& SceneName() const { return m_SceneName; }
    // None while no scene of that name is loaded.
    engine::Scene* Scene() const;

    bool operator==(const SceneField&) const = default;

private:
    std::string m_SceneName;
};

}  // namespace framework

template <>
struct engine::FieldKind<framework::SceneField> {
    static void Read(const FieldReader& in, framework::SceneField& value) { value = in.Text(); }
    static void Write(FieldWriter& out, const framework::SceneField& value) { out.Text(value.SceneName()); }
};
