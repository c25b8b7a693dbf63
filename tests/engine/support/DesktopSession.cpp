#include "engine/support/DesktopSession.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <cstdio>
#include <cstdlib>

#include "engine/core/Errors.h"
#include "engine/core/Resources.h"
#include "engine/core/Strings.h"
#include "engine/files/Files.h"

namespace test {

using namespace engine;

DesktopSession::DesktopSession(const std::filesystem::path& home) {
    // A keyring of an earlier session may still be leaving its own.
    for (int number = 1; m_RuntimeFolder.empty() || exists(m_RuntimeFolder); ++number) {
        m_RuntimeFolder = home / fmt::format("run{}", number);
    }
    create_directories(m_RuntimeFolder);
    m_Environment = {"HOME=" + home.string(), "XDG_RUNTIME_DIR=" + m_RuntimeFolder.string(),
                     fmt::format("PATH={}", std::getenv("PATH"))};
    const std::vector<std::string> bus =
        Split(Run("dbus-daemon --session --fork --print-address=1 --print-pid=1"), '\n');
    m_Environment.push_back("DBUS_SESSION_BUS_ADDRESS=" + bus.at(0));
    m_Bus = bus.at(1);
}

DesktopSession::~DesktopSession() {
    std::system(("kill " + m_Bus).c_str());
}

void DesktopSession::Enter() const {
    // Nobody is there to be asked for a password.
    for (const char* other : {"DISPLAY", "WAYLAND_DISPLAY", "XDG_DATA_HOME", "XDG_CONFIG_HOME"}) unsetenv(other);
    for (const std::string& variable : m_Environment) {
        const std::size_t end = variable.find('=');
        setenv(variable.substr(0, end).c_str(), variable.substr(end + 1).c_str(), 1);
    }
}

void DesktopSession::StartKeyring() {
    Run("printf password | gnome-keyring-daemon --daemonize --unlock --components=secrets");
}

void DesktopSession::StartLockedKeyring() {
    Run("gnome-keyring-daemon --start --components=secrets");
}

void DesktopSession::StartOtherKeyring(const std::string& options) {
    Run((Resources::Root().parent_path() / "tests/engine/support/desktop-keyring ").string() + options);
}

std::string DesktopSession::SeenByTheUser() const {
    try {
        return Files::Read(m_RuntimeFolder / "seen-by-the-user");
    } catch (const FileNotFoundError&) {
        return "";
    }
}

std::string DesktopSession::Run(const std::string& command) const {
    std::string answer;
    FILE* const output =
        popen(fmt::format("env -i '{}' sh -c '{}'", fmt::join(m_Environment, "' '"), command).c_str(), "r");
    for (int letter = fgetc(output); letter != EOF; letter = fgetc(output)) answer += static_cast<char>(letter);
    return pclose(output) == 0 ? answer : throw IOError(command);
}

}  // namespace test
