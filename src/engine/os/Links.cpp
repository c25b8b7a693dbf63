#include "engine/os/Links.h"

#include <algorithm>
#include <cstdlib>

#include "engine/app/Application.h"
#include "engine/core/Crypto.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/StaticReset.h"

namespace engine::Links {
namespace {

namespace fs = std::filesystem;

constexpr std::string_view kEnding = "\n";

std::string launchLink;
const StaticReset reset{[] { launchLink.clear(); }};

bool IsLetter(char sign) {
    return (sign >= 'a' && sign <= 'z') || (sign >= 'A' && sign <= 'Z');
}

bool FitsScheme(char sign) {
    return IsLetter(sign) || (sign >= '0' && sign <= '9') || sign == '+' || sign == '-' || sign == '.';
}

bool IsVisible(unsigned char sign) {
    return sign > ' ' && sign != 0x7f;
}

// A socket's path must be short, and a data folder's may not be: so it lies there only where there is no better place.
fs::path SocketFileOf(const fs::path& dataFolder) {
    const char* const runtime = std::getenv("XDG_RUNTIME_DIR");
    std::error_code ignored;
    if (!runtime || !fs::path(runtime).is_absolute() || !fs::is_directory(runtime, ignored)) {
        return dataFolder / ".links";
    }
    const std::string digest = Crypto::ToHex(Crypto::Sha256(fs::canonical(dataFolder, ignored).string()));
    return fs::path(runtime) / ("duzavur-" + digest.substr(0, 16));
}

}  // namespace

bool IsLink(std::string_view text) {
    const std::size_t schemeEnd = text.find("://");
    return schemeEnd != text.npos && text.size() <= kLongest && IsLetter(text[0]) &&
           std::ranges::all_of(text.substr(0, schemeEnd), FitsScheme) && std::ranges::all_of(text, IsVisible);
}

std::string WithoutParameters(std::string_view link) {
    return std::string(link.substr(0, link.find_first_of("?#")));
}

const std::string& LaunchLink() {
    return launchLink;
}

void SetLaunchLink(std::string link) {
    launchLink = std::move(link);
}

bool Call(std::string_view link, const fs::path& dataFolder) {
    return LocalListener::SendToSocketFile(SocketFileOf(dataFolder), std::string(link).append(kEnding));
}

Receiver::Receiver(const fs::path& dataFolder) : m_SocketFile(SocketFileOf(dataFolder)) {
    try {
        m_Listener = LocalListener::OnSocketFile(m_SocketFile, {std::string(kEnding), kLongest});
        std::error_code ignored;
        fs::permissions(m_SocketFile, fs::perms::owner_read | fs::perms::owner_write, ignored);
    } catch (const IOError& error) {
        Log::Info(std::string("No link will reach the running program: ") + error.what());
    }
}

Receiver::~Receiver() {
    if (std::error_code ignored; m_Listener) fs::remove(m_SocketFile, ignored);
}

bool Receiver::Poll() {
    bool isCalled = false;
    while (const auto message = m_Listener ? m_Listener->Poll() : std::nullopt) {
        isCalled = isCalled || message->text;
        if (message->text && IsLink(*message->text)) Application::LinkOpened()(*message->text);
    }
    return isCalled;
}

}  // namespace engine::Links
