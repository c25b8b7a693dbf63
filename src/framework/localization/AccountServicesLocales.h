#pragma once

#include "framework/localization/GlocalizationInstallers.h"

namespace framework {

// The languages of the school's screens, whose texts are under assets/AccountServices/. English stands behind the
// others.
LocaleSettings AccountServicesLocaleSettings();
// Those languages with the plug-ins that they need.
GlocalizationScriptableInstaller AccountServicesGlocalization();

}  // namespace framework
