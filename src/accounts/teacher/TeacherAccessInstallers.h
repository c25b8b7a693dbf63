#pragma once

#include "accounts/teacher/TeacherMode.h"
#include "engine/scene/Component.h"
#include "framework/core/StandaloneScriptableInstaller.h"

namespace accounts {

// Binds teacher mode and its gate.
class TeacherAccessScriptableInstaller final : public framework::StandaloneScriptableInstaller<TeacherMode> {
public:
    // With the codes that the deployment says under "TeacherAccess".
    TeacherAccessScriptableInstaller();
    explicit TeacherAccessScriptableInstaller(TeacherMode::Settings teacherModeSettings)
        : settings(std::move(teacherModeSettings)) {}

    void InstallBindings(engine::Container& container) const override;

    TeacherMode::Settings settings;
};

// The same for the container of one scene, on an object of that scene.
class TeacherAccessInstaller final : public engine::Component {
public:
    void InstallBindings(engine::Container& container) const {
        TeacherAccessScriptableInstaller(settings).InstallBindings(container);
    }

    TeacherMode::Settings settings;
};

}  // namespace accounts
