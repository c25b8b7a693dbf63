#pragma once

#include <string>
#include <vector>

#include "backend/oauth/Browser.h"
#include "engine/app/Application.h"
#include "engine/core/Log.h"
#include "engine/core/Secret.h"
#include "engine/os/JavaBridge.h"

// Where the family's login pages show on Android: inside the program, in a browser that a Java plug-in provides.
// On a desktop `BrowserUtils::PlatformBrowser` stays the user's own browser.
namespace hub {

// For a page that may send its user on to Google, and wants to hear how that went.
class IBrowserWithGoogleSignIn : public backend::IBrowser {
public:
    virtual void NotifyGoogleAuthToken(const engine::Secret& token, const std::string& email) = 0;
    virtual void NotifyGoogleAuthError(const std::string& authError) = 0;
};

// A Java class with a single instance. No Java object is kept from one call to the next.
class AndroidPlugin {
public:
    // Some plug-ins first want to be told the activity.
    enum class Wants { Nothing, MainActivity };

    AndroidPlugin(engine::JavaBridge& java, std::string className, Wants wants = Wants::Nothing)
        : m_Java(java), m_ClassName(std::move(className)), m_Wants(wants) {}

    engine::JavaObjectPtr CurrentActivity() const { return m_Java.CurrentActivity(); }
    void CallPluginMethod(const std::string& method, std::vector<engine::JavaValue> arguments = {}) const {
        engine::Log::Info("CallPluginMethod:" + method + "  --pluginClass:" + m_ClassName);
        const engine::JavaObjectPtr plugin = m_Java.Class(m_ClassName);
        if (m_Wants == Wants::MainActivity) plugin->Set("mainActivity", m_Java.CurrentActivity());
        plugin->CallForObject("getInstance")->Call(method, std::move(arguments));
    }

private:
    engine::JavaBridge& m_Java;
    std::string m_ClassName;
    Wants m_Wants;
};

// Shows a page inside the program only when it is to fill the screen, and else in the device's browser, which is out of
// reach: then there is nothing to dismiss.
template <class Interface>
class AndroidFullscreenBrowser : public Interface {
public:
    void OpenURL(const std::string& url, bool autoClose, bool fullscreen) override {
        m_UsingFullscreen = fullscreen;
        if (!fullscreen) engine::Application::OpenUrl(url);
        CallPluginMethod("showWebView", {url, autoClose});
    }
    void Dismiss() override { CallPluginMethod("closeWebView"); }
    void ClearBrowsingData() override { CallPluginMethod("clearBrowsingData"); }

protected:
    AndroidFullscreenBrowser(engine::JavaBridge& java, std::string className)
        : m_Plugin(java, std::move(className), AndroidPlugin::Wants::MainActivity) {}

    void CallPluginMethod(const std::string& method, std::vector<engine::JavaValue> arguments = {}) const {
        if (m_UsingFullscreen) m_Plugin.CallPluginMethod(method, std::move(arguments));
    }

private:
    AndroidPlugin m_Plugin;
    bool m_UsingFullscreen = false;
};

class AndroidBrowser final : public AndroidFullscreenBrowser<backend::IBrowser> {
public:
    explicit AndroidBrowser(engine::JavaBridge& java)
        : AndroidFullscreenBrowser(java, "ozra.backend.browser.AndroidEmbeddedBrowser") {}
};

class AndroidBrowserWithGoogleSignIn final : public AndroidFullscreenBrowser<IBrowserWithGoogleSignIn> {
public:
    explicit AndroidBrowserWithGoogleSignIn(engine::JavaBridge& java)
        : AndroidFullscreenBrowser(java, "com.tovari.tovarifamily.browser.AndroidBrowserWithGoogleSignIn") {}

    void NotifyGoogleAuthToken(const engine::Secret& token, const std::string& email) override {
        CallPluginMethod("notifyGoogleAuthToken", {token.Reveal(), email});
    }
    void NotifyGoogleAuthError(const std::string& authError) override {
        engine::Log::Info("AndroidBrowserWithGoogleSignIn NotifyGoogleAuthError:" + authError);
        CallPluginMethod("notifyGoogleAuthError", {authError});
    }
    // The device's back key, which the page doesn't see.
    void EscapeKeyPressed() { CallPluginMethod("escapeKeyPressed"); }
};

// Shows every page in a tab of the device's browser, over the program.
class AndroidBrowserChromeCustomTabs final : public backend::IBrowser {
public:
    explicit AndroidBrowserChromeCustomTabs(engine::JavaBridge& java)
        : m_Plugin(java, "com.tovari.tovarifamily.browser.AndroidChromeCustomTabs") {}

    void OpenURL(const std::string& url, bool autoClose, bool) override {
        m_Plugin.CallPluginMethod("showWebView", {m_Plugin.CurrentActivity(), url, autoClose});
    }
    void Dismiss() override { m_Plugin.CallPluginMethod("closeWebView"); }
    void ClearBrowsingData() override {}

private:
    AndroidPlugin m_Plugin;
};

}  // namespace hub
