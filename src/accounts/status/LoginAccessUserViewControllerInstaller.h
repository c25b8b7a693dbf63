#pragma once

#include <string>
#include <vector>

#include "engine/container/Container.h"

namespace accounts {

// Binds the badge's controller that suits the login mode. In a mode of neither list the badge has none.
struct LoginAccessUserViewControllerInstaller {
    void InstallBindings(engine::Container& container) const;

    // By name: those in which everybody logs in, and those for teachers alone.
    std::vector<std::string> fullLogin{"TeacherStudent", "Offline"};
    std::vector<std::string> teacherOnly{"Teacher"};
};

}  // namespace accounts
