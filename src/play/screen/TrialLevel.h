#pragma once

#include <functional>
#include <memory>

namespace levels {
class LevelPrototype;
}

namespace play {

// A level from no file. Where the container holds one, the play screen shows it in the place of the chosen level,
// whose scenery it borrows. Its win changes no progress, and leads to the same level again.
struct TrialLevel {
    // Called for each attempt.
    std::function<std::shared_ptr<levels::LevelPrototype>()> make;
};

}  // namespace play
