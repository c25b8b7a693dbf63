#pragma once

#include <sys/types.h>

#include <chrono>
#include <filesystem>
#include <string>
#include <vector>

namespace test {

// The built game as a process of its own, for what only shows from outside: exit codes, signals, the time to start.
// It sees nothing of the desktop, and keeps its saves and its output in the folder that it is given.
// One that is still running when this goes is killed.
class GameProcess {
public:
    enum class Desktop { Dummy, None };

    // The environment has what the desktop needs, and these: "NAME=value".
    GameProcess(const std::filesystem::path& folder, std::vector<std::string> options, Desktop desktop = Desktop::Dummy,
                std::vector<std::string> environment = {}, const std::filesystem::path& program = Program());
    GameProcess(const GameProcess&) = delete;
    ~GameProcess();

    // The one that was built with this test. A copy of it takes the "assets" that lie beside or above the copy.
    static std::filesystem::path Program();

    // All that it has printed so far.
    std::string Output() const;
    // Of all its threads so far.
    std::chrono::duration<double> ProcessorTime() const;

    void Send(int signal) const;
    // Waits for its end. As in a shell, death by a signal is 128 and that signal's number.
    int AwaitExitCode();

private:
    std::filesystem::path m_OutputFile;
    pid_t m_Id = 0;
};

}  // namespace test
