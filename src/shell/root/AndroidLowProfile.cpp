/*
 * Asks Android to hide the system bars. Start listens for pause and focus changes and makes a
 * first attempt; an attempt checks the system's level and then posts HideTheBars to Android's UI
 * thread. The two sides share the atomic flags, which outlive the component.
 */
#include "shell/root/AndroidLowProfile.h"

#include <fmt/core.h>

#include <atomic>

#include "engine/app/Application.h"
#include "engine/container/Container.h"
#include "engine/core/Log.h"
#include "engine/core/StaticReset.h"
#include "engine/os/JavaBridge.h"

namespace shell {
namespace {

using namespace engine;

constexpr int kFirstLevelWithHiddenBars = 11;

// Android's UI thread reads these, perhaps after the component is gone.
std::atomic<bool> registerOnce = true;
std::atomic<bool> isPaused = false;

const StaticReset reset{[] {
    registerOnce = true;
    isPaused = false;
}};

void Trace(const std::string& line) {
    Log::Info(">>> " + line);
}

void HideTheBars(JavaBridge& java) {
    const JavaObjectPtr view = java.CurrentActivity()->CallForObject("getWindow")->CallForObject("getDecorView");
    const JavaObjectPtr viewUtil = java.Class("com.ozralabs.util.ViewUtil");
    if (registerOnce) {
        viewUtil->Call("register", {view});
        // Cleared after the call, so a registration that fails is tried again next time.
        registerOnce = false;
    }
    // Read when the task runs, since the app may have been paused after it was posted.
    if (!isPaused) viewUtil->Call("setImmersiveModeSticky", {view});
}

}  // namespace

std::string AndroidLowProfile::GetRuntimeName(JavaBridge& java) {
    return std::get<std::string>(java.Class("com.ozralabs.util.RuntimeUtil")->Call("getCurrentRuntimeValue"));
}

void AndroidLowProfile::Inject(Container& container) {
    m_Java = container.TryResolve<JavaBridge>();
}

void AndroidLowProfile::Start() {
    if (!m_Java) return;
    Application::PauseChanged().Add(*this, [this](bool paused) {
        Trace(fmt::format("OnApplicationPause: {}", paused));
        // Set before Dim, whose task reads it.
        isPaused = paused;
        if (!paused) Dim();
    });
    Application::FocusChanged().Add(*this, [this](bool hasFocus) {
        Trace(fmt::format("OnApplicationFocus: {}", hasFocus));
        if (hasFocus) Dim();
    });
    Trace("AndroidLowProfile.Dim()");
    Dim();
}

void AndroidLowProfile::Dim() {
    const int level = std::get<int>(m_Java->Class("android.os.Build$VERSION")->Get("SDK_INT"));
    Trace(fmt::format("SDK_INT: {}", level));
    if (level < kFirstLevelWithHiddenBars) return;
    // Captures the bridge's address and not the component, which may be gone when this runs. The
    // bridge itself must still exist.
    const std::function<void()> onUiThread = [java = m_Java] { HideTheBars(*java); };
    m_Java->CurrentActivity()->Call("runOnUiThread", {onUiThread});
}

}  // namespace shell
