#include "backend/oauth/Browser.h"

#include "engine/app/Application.h"
#include "engine/core/Errors.h"
#include "engine/core/StaticReset.h"
#include "engine/os/Browser.h"

namespace backend::BrowserUtils {
namespace {

class DesktopBrowser : public IBrowser {
public:
    void OpenURL(const std::string& url, bool, bool) override {
        if (!engine::Application::OpenUrl(url)) throw engine::ArgumentError("The page's address can't be opened");
    }
    void Dismiss() override {}
    void ClearBrowsingData() override {}
    bool HasFailed() const override { return engine::Browser::HasFailed(); }
};

const engine::StaticReset reset{[] { PlatformBrowser() = std::make_shared<DesktopBrowser>(); }};

}  // namespace

std::shared_ptr<IBrowser>& PlatformBrowser() {
    static std::shared_ptr<IBrowser> browser = std::make_shared<DesktopBrowser>();
    return browser;
}

bool IsEmbedded(const OAuthSettings& settings, std::string_view platform) {
    return (platform == "android" && settings.androidBrowserSettings == AndroidBrowserSettings::Fullscreen) ||
           (platform == "ios" && settings.iOSBrowserSettings == IOSBrowserSettings::Fullscreen);
}

}  // namespace backend::BrowserUtils
