/*
 * Loads the settings of the teachers' pages through one constant asset that all calls share.
 */
#include "accounts/teacher/TeacherWeb.h"

#include "framework/settings/SettingsAsset.h"

namespace accounts {
namespace {

const framework::SettingsAsset<TeacherWeb::Settings> teacherWeb{"TeacherWeb"};

}  // namespace

TeacherWeb::Settings TeacherWeb::Settings::Load() {
    return teacherWeb.Load();
}

}  // namespace accounts
