#pragma once

#include "accounts/install/ProfileManagerInstallers.h"

namespace shell {

// Shows the school a child's save as something that it can send and replace.
struct ProfileStateManagerInstaller : accounts::ProfileStateManagerScriptableInstaller {
    void InstallBindings(engine::Container& container) const override;
};

}  // namespace shell
