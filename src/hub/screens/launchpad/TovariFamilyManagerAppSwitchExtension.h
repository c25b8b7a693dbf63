#pragma once

#include <functional>

#include "engine/web/Url.h"
#include "hub/core/AppItem.h"

namespace hub {

class TovariFamilyManager;

// The family's apps send each other their users. Whatever offers another app goes through OpenApp.
namespace TovariFamilyManagerAppSwitchExtension {

// The running app always is. Which others are is the device's to say: a desktop knows none.
bool IsAppInstalled(const TovariFamilyManager& manager, const AppItem& item);

// Runs the action if that is the running app, opens it if it is installed, and else leads a parent to its store.
// The parameters go with the link, before those that say who the user is.
void OpenApp(TovariFamilyManager& manager, const AppItem& item, const std::function<void()>& onThisApp,
             engine::FormFields extraQueryParameters = {});
void OnParentGateVerified(TovariFamilyManager& manager, const AppItem& item);
void TaskSwitchToApp(TovariFamilyManager& manager, std::string linkBase, const std::string& path,
                     engine::FormFields queryParameters = {});
void OpenStorePage(const TovariFamilyManager& manager, const AppItem& item);

}  // namespace TovariFamilyManagerAppSwitchExtension
}  // namespace hub
