#include "engine/os/Browser.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <vector>

#include "engine/core/Errors.h"
#include "engine/core/ScopeExit.h"
#include "engine/core/StaticReset.h"
#include "engine/core/Strings.h"

namespace engine::Browser {
namespace {

// Those that have not been seen to end.
std::vector<pid_t> started;

struct LastPage {
    pid_t opener = 0;
    bool hasFailed = false;
} lastPage;

const StaticReset reset{[] { lastPage = {}; }};

// As xdg-open says "no browser" and "it didn't work". Some browsers end with 1 although the page shows.
bool IsGivingUp(int status) {
    return WIFEXITED(status) && (WEXITSTATUS(status) == 3 || WEXITSTATUS(status) == 4);
}

void CollectTheEnded() {
    std::erase_if(started, [](pid_t id) {
        int status = 0;
        const bool hasEnded = waitpid(id, &status, WNOHANG) != 0;
        if (id == lastPage.opener && IsGivingUp(status)) lastPage.hasFailed = true;
        return hasEnded;
    });
}

std::vector<std::string> WordsOf(const std::string& command, const std::string& url) {
    std::vector<std::string> words = Split(command, ' ');
    std::erase(words, "");
    if (words.empty()) return words;
    if (command.find("%s") == command.npos) words.push_back("%s");
    for (std::size_t i = 1; i < words.size(); ++i) words[i] = ReplaceAll(words[i], "%s", url);
    return words;
}

bool Start(std::vector<std::string> words) {
    if (words.empty()) return false;
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);

    // The browser outlives the game, and must not keep the lock of its data folder.
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    const ScopeExit release([&] { posix_spawn_file_actions_destroy(&files); });
    posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);

    pid_t id = 0;
    if (posix_spawnp(&id, arguments.front(), &files, nullptr, arguments.data(), environ) != 0) return false;
    started.push_back(id);
    lastPage = {.opener = id};
    return true;
}

}  // namespace

void Open(const std::string& url) {
    CollectTheEnded();
    const char* const chosen = std::getenv("BROWSER");
    for (const std::string& command : Split(chosen && *chosen ? chosen : "xdg-open", ':')) {
        if (Start(WordsOf(command, url))) return;
    }
    lastPage = {.hasFailed = true};
    throw IOError("No web browser could be started; $BROWSER can name one");
}

bool HasFailed() {
    CollectTheEnded();
    return lastPage.hasFailed;
}

}  // namespace engine::Browser
