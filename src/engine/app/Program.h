#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace engine {

// What the engine must be told of the game that it runs.
struct Program {
    std::string title;
    // The window's, as a resource.
    std::string icon;
    // Called for `--version`.
    std::function<std::string()> version;
    // Unless the command line names another. Empty leaves the choice to `start`.
    std::string firstScene;
    // Called before the window opens. An error that it raises is answered with the usage text.
    std::function<void()> checkOptions = [] {};
    // Called once the window is open, before the first frame.
    std::function<void(const std::string& firstScene)> start;
};

// Reads the command line, opens the window, runs frames until the program quits, and shuts it down.
// Answers the exit code: 2 for a command line that makes no sense, 1 for any other failure to start or to finish, and
// else the one that the program has quit with.
int Run(const Program& program, int argc, const char* const* argv);

}  // namespace engine
