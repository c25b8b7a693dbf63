#pragma once

#include <cstddef>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "engine/os/LocalListener.h"

// How a link such as "duzavur://diagnostics" reaches the program: with its start, or from a second start, which
// hands it over and ends. A second start without a link only wants the running program to show itself.
namespace engine::Links {

inline constexpr std::size_t kLongest = 2048;

// It has a scheme and "://", no blank or control character, and is not too long.
bool IsLink(std::string_view text);
// Fit for a log: a query or a fragment may hold a login's code.
std::string WithoutParameters(std::string_view link);

// The one that the program was started with, or the empty text.
const std::string& LaunchLink();
void SetLaunchLink(std::string link);

// Calls the program that runs on that data folder, with a link or the empty text. False when none listens.
bool Call(std::string_view link, const std::filesystem::path& dataFolder);

// The other end, for the program that holds the folder's lock. Only the same user can reach it.
class Receiver {
public:
    // Where it can't listen, it says so in the log and hears nothing.
    explicit Receiver(const std::filesystem::path& dataFolder);
    Receiver(const Receiver&) = delete;
    ~Receiver();

    // True when somebody has called. Raises Application::LinkOpened for each link that has come.
    bool Poll();

private:
    std::filesystem::path m_SocketFile;
    std::optional<LocalListener> m_Listener;
};

}  // namespace engine::Links
