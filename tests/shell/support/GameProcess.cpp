/*
 * Starts the program with `posix_spawn`, sends its output to a file, and follows it by its process
 * id until it is reaped. A nonzero `m_Id` means that there is still a child to wait for;
 * `AwaitExitCode` and the destructor share that duty, and whichever comes first does it.
 */
#include "shell/support/GameProcess.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <ctime>
#include <utility>

#include "engine/core/Errors.h"
#include "engine/core/ScopeExit.h"
#include "engine/files/Files.h"

namespace test {
namespace {

namespace fs = std::filesystem;

constexpr int kDeathBySignal = 128;

// The pointers lead into the strings themselves, so `words` must outlive them unchanged. The null
// at the end is how `posix_spawn` finds where the list stops.
std::vector<char*> NullTerminated(std::vector<std::string>& words) {
    std::vector<char*> pointers;
    for (std::string& word : words) pointers.push_back(word.data());
    pointers.push_back(nullptr);
    return pointers;
}

}  // namespace

fs::path GameProcess::Program() {
    // The link names the running test, so /build/tests/shell_test gives /build/tests/duzavur.
    return fs::read_symlink("/proc/self/exe").replace_filename("duzavur");
}

GameProcess::GameProcess(const fs::path& folder, std::vector<std::string> options, Desktop desktop,
                         std::vector<std::string> environment, const fs::path& program)
    : m_OutputFile(folder / "output.txt") {
    // The checkout may have a deployment of its own. A test that wants one names it again, and the later one counts.
    options.insert(options.begin(),
                   {program.string(), "--data", (folder / "game").string(), "--deployment", "/dev/null"});
    environment.push_back("SDL_AUDIODRIVER=dummy");
    if (desktop == Desktop::Dummy) environment.push_back("SDL_VIDEODRIVER=dummy");

    posix_spawn_file_actions_t streams;
    posix_spawn_file_actions_init(&streams);
    const engine::ScopeExit release([&] { posix_spawn_file_actions_destroy(&streams); });
    // The order matters: standard error is made a copy of standard output, which must already lead
    // to the file.
    posix_spawn_file_actions_addopen(&streams, STDOUT_FILENO, m_OutputFile.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
    posix_spawn_file_actions_adddup2(&streams, STDOUT_FILENO, STDERR_FILENO);
    if (posix_spawn(&m_Id, program.c_str(), &streams, nullptr, NullTerminated(options).data(),
                    NullTerminated(environment).data()) != 0) {
        throw engine::IOError("Cannot start " + program.string());
    }
}

GameProcess::~GameProcess() {
    if (m_Id == 0) return;
    // SIGKILL cannot be caught, so the wait after it ends, and it leaves no zombie behind.
    Send(SIGKILL);
    waitpid(m_Id, nullptr, 0);
}

std::string GameProcess::Output() const {
    return engine::Files::Read(m_OutputFile);
}

std::chrono::duration<double> GameProcess::ProcessorTime() const {
    clockid_t clock{};
    timespec used{};
    if (clock_getcpuclockid(m_Id, &clock) != 0 || clock_gettime(clock, &used) != 0) {
        throw engine::InvalidOperationError("The game is not running");
    }
    return std::chrono::seconds(used.tv_sec) + std::chrono::nanoseconds(used.tv_nsec);
}

void GameProcess::Send(int signal) const {
    // To `kill`, a process id of 0 means the caller's whole process group, which would strike the
    // test itself.
    if (m_Id != 0) kill(m_Id, signal);
}

int GameProcess::AwaitExitCode() {
    int status = 0;
    // The id is cleared before the wait, because the system may give a reaped one to another
    // process. A second call therefore throws.
    if (m_Id == 0 || waitpid(std::exchange(m_Id, 0), &status, 0) < 0) {
        throw engine::InvalidOperationError("The game is not running");
    }
    // An end by SIGKILL, which is 9, gives 137.
    return WIFEXITED(status) ? WEXITSTATUS(status) : kDeathBySignal + WTERMSIG(status);
}

}  // namespace test
