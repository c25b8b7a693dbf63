#pragma once

#include <map>
#include <memory>
#include <string>

#include "hub/profiles/ProfileSystemInstaller.h"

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

// The hub's children with such saves. Whoever takes it says what starting the game means.
struct TextProfiles : hub::ProfileSystemInstaller {
    explicit TextProfiles(const Saves& saves) : states(saves.states) {}

    std::shared_ptr<profiles::IProfileStateManagerFactory> ResolveProfileStateManagerFactory() override {
        return states;
    }

    std::shared_ptr<profiles::IProfileStateManagerFactory> states;
};

}  // namespace test
