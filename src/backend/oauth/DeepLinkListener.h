#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "backend/oauth/OAuthEvents.h"
#include "engine/scene/Component.h"
#include "framework/links/IDeepLinkListener.h"

namespace engine {
class JavaBridge;
}

namespace backend {

// Finds a login's code and state in the link that brings the user back from the browser. Other links pass it by.
// Where there is an Android, it also looks at the activity's link each time the app is resumed.
class DeepLinkListener : public engine::Component, public framework::IDeepLinkListener {
public:
    // What follows the first "name=", in any letter case and anywhere in the link. It is not decoded.
    static std::string GetParameterValueFromUrl(std::string_view url, std::string_view paramName);

    void IgnoreScheme(std::string scheme) { m_SchemesToIgnore.push_back(std::move(scheme)); }
    void IgnoreUrl(std::string url) { m_UrlsToIgnore.push_back(std::move(url)); }

    void Inject(engine::Container& container) override;
    void OnDeepLinkActivated(const std::string& uri) override { URLOpened(uri); }
    // A code in a text that is no address is a FormatError.
    void URLOpened(const std::string& url);
    virtual void OnAuthCodeReceived(const engine::Secret& code, const std::string& state);

    AuthorizationCodeEvent AuthorizationCodeReceived;

private:
    void OnCreate() override;
    void ReadIntent();

    engine::JavaBridge* m_Java = nullptr;
    std::vector<std::string> m_SchemesToIgnore;
    std::vector<std::string> m_UrlsToIgnore;
};

}  // namespace backend
