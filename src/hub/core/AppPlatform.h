#pragma once

#include <functional>
#include <string>

#include "engine/app/Application.h"
#include "engine/os/Platform.h"

namespace engine {
class JavaBridge;
}

namespace hub {

// What a phone has and a desktop lacks, as far as the other apps on it are concerned. Left alone it is this desktop.
struct AppPlatform {
    engine::RuntimePlatform platform = engine::kRunningPlatform;
    // Only Android has one.
    engine::JavaBridge* java = nullptr;
    // Shows a web page; on a phone, also an app by its link.
    std::function<void(const std::string& url)> openUrl = [](const std::string& url) {
        engine::Application::OpenUrl(url);
    };
};

}  // namespace hub
