#include "accounts/teacher/TeacherAccessInstallers.h"

#include "accounts/teacher/TeacherModeViewController.h"
#include "engine/container/Container.h"
#include "framework/settings/SettingsAsset.h"

namespace accounts {

namespace {

const framework::SettingsAsset<TeacherMode::Settings> teacherAccess{
    "TeacherAccess", [] {
        return TeacherMode::Settings{.codes = {4186, 7352, 9027}};
    }};

}  // namespace

TeacherAccessScriptableInstaller::TeacherAccessScriptableInstaller() : settings(teacherAccess.Load()) {}

void TeacherAccessScriptableInstaller::InstallBindings(engine::Container& container) const {
    container.BindInstance(std::make_shared<TeacherMode::Settings>(settings)).OnlyFor<TeacherMode>();
    container.Bind<TeacherMode>();
    container.Bind<TeacherModeViewController>();
}

}  // namespace accounts
