#pragma once

namespace leveltools {

// Lets a tool that has done its work end the program when a script has started it, and only then: a designer at the
// screen keeps the last scene in front.
class QuitBatchModeUtility {
public:
    // Also logs the command line.
    static bool IsRunningInBatchMode();
    static void quit(int exitCode);
};

}  // namespace leveltools
