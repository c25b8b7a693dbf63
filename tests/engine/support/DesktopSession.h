#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace test {

// Somebody has logged in at a desktop: a bus of their own, and a keyring on it if the test starts one. `home` outlives
// it, with the keyrings that it has. All on its bus end with it.
class DesktopSession {
public:
    explicit DesktopSession(const std::filesystem::path& home);
    DesktopSession(const DesktopSession&) = delete;
    ~DesktopSession();

    // What a program that runs there sees: "NAME=value".
    const std::vector<std::string>& Environment() const { return m_Environment; }
    // The same for this process. The keyring's library keeps its first connection for good, so do it in a death test.
    void Enter() const;

    // The service that most desktops have. Whoever has logged in with a password finds it unlocked.
    void StartKeyring();
    void StartLockedKeyring();
    // Of another desktop: see tests/engine/support/desktop-keyring.
    void StartOtherKeyring(const std::string& options);
    // The questions of that one, a line for each.
    std::string SeenByTheUser() const;

    // Answers what the command prints. One that fails is an IOError.
    std::string Run(const std::string& command) const;

private:
    std::filesystem::path m_RuntimeFolder;
    std::vector<std::string> m_Environment;
    std::string m_Bus;
};

}  // namespace test
