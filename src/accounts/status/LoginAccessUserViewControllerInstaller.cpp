/*
 * Picks the badge's controller by looking the login mode's name up in two lists: "Offline" gets
 * the synchronised one, "Teacher" the plain one, and a name in neither binds nothing.
 */
#include "accounts/status/LoginAccessUserViewControllerInstaller.h"

#include <algorithm>

#include "accounts/status/LoginAccessUserViewController.h"

namespace accounts {

void LoginAccessUserViewControllerInstaller::InstallBindings(engine::Container& container) const {
    const std::string& mode = container.Resolve<LoginAccessMode>().name;
    // This list is asked first, so a name put in both gets the synchronised controller.
    if (std::ranges::count(fullLogin, mode) > 0) {
        container.Bind<LoginAccessSynchronizedUserViewController>();
    } else if (std::ranges::count(teacherOnly, mode) > 0) {
        container.Bind<LoginAccessUserViewController>();
    }
}

}  // namespace accounts
