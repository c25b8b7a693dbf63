#include "backend/oauth/DeepLinkListener.h"

#include <fmt/core.h>

#include "engine/app/Application.h"
#include "engine/container/Container.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/os/JavaBridge.h"
#include "engine/os/Links.h"
#include "engine/web/Url.h"

namespace backend {

using namespace engine;

std::string DeepLinkListener::GetParameterValueFromUrl(std::string_view url, std::string_view paramName) {
    const std::size_t place = ToLower(url).find(ToLower(paramName) + "=");
    if (!Contains(url, paramName) || place == url.npos) return "";
    const std::string_view rest = url.substr(place + paramName.size() + 1);
    return std::string(rest.substr(0, rest.find_first_of("=?&")));
}

void DeepLinkListener::Inject(Container& container) {
    m_Java = container.TryResolve<JavaBridge>();
}

void DeepLinkListener::OnCreate() {
    Application::PauseChanged().Add(*this, [this](bool paused) {
        if (m_Java && !paused) ReadIntent();
    });
}

void DeepLinkListener::URLOpened(const std::string& url) {
    const std::string code = GetParameterValueFromUrl(url, "code");
    const std::string state = GetParameterValueFromUrl(url, "state");
    if (Trim(code).empty()) return;
    Log::Info(fmt::format("DeepLinkListener.URLOpened code: {}", code.size()));
    Log::Info("DeepLinkListener.URLOpened state: " + state);

    if (std::ranges::count(m_UrlsToIgnore, url) > 0) {
        return Log::Info("DeepLinkListener.URLOpened ignoring url: " + Links::WithoutParameters(url));
    }
    const std::optional<Url> address = Url::Parse(url);
    if (!address) throw FormatError("The link is no address");
    if (std::ranges::count(m_SchemesToIgnore, address->scheme) > 0) {
        return Log::Info("DeepLinkListener.URLOpened ignoring uri.Scheme: " + address->scheme);
    }
    OnAuthCodeReceived(Secret(UnescapeUrl(code)), state);
}

void DeepLinkListener::OnAuthCodeReceived(const Secret& code, const std::string& state) {
    Log::Info("OnAuthCodeReceived !");
    AuthorizationCodeReceived(code, state);
}

void DeepLinkListener::ReadIntent() {
    const JavaValue data = m_Java->CurrentActivity()->CallForObject("getIntent")->Call("getDataString");
    const std::string* const url = std::get_if<std::string>(&data);
    if (!url || url->empty()) return Log::Info("There is no intent data string");
    Log::Info("Intent data string: " + Links::WithoutParameters(*url));
    if (!Url::Parse(*url)) return Log::Info("The intent data string is ignored: it is no address");
    URLOpened(*url);
}

}  // namespace backend
