#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "backend/oauth/OAuthSettings.h"

namespace backend {

// Where login pages are shown.
class IBrowser {
public:
    virtual ~IBrowser() = default;

    virtual void OpenURL(const std::string& url, bool autoClose, bool fullscreen) = 0;
    virtual void Dismiss() = 0;
    virtual void ClearBrowsingData() = 0;
    // Whether the last page is known not to show. That may come out some time after OpenURL.
    virtual bool HasFailed() const { return false; }
};

namespace BrowserUtils {

// Also "windows", "macos", "android", "ios" and "editor", for which nothing is built.
inline constexpr std::string_view kThisPlatform = "linux";

// Left alone it is the desktop's, a program of its own that we can neither close nor clear.
// An address that this one can't open is an ArgumentError.
std::shared_ptr<IBrowser>& PlatformBrowser();

// Whether the login page is shown inside the app, over the whole screen.
bool IsEmbedded(const OAuthSettings& settings, std::string_view platform);

}  // namespace BrowserUtils
}  // namespace backend
