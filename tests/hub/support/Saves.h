#pragma once

#include <map>
#include <memory>
#include <string>

#include "profiles/sync/IProfileStateManager.h"

namespace test {

// The children's saves, as texts. Of two, the longer one has come further.
struct Saves {
    Saves();

    // By the child's id.
    std::map<std::string, std::string> saves;
    // How many of their managers still listen.
    int openStates = 0;
    const std::shared_ptr<profiles::IProfileStateManagerFactory> states;
};

}  // namespace test
