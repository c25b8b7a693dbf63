/*
 * Writes the user's interface language and kind of account into the OAuth settings as extra
 * authorization parameters. Both binders turn their value into a string and pass it to one helper,
 * which changes the entry with that key or appends one, so a new choice replaces the last. They
 * hold the settings by reference, so those must outlive them.
 */
#include "accounts/install/BackendBinders.h"

#include <algorithm>

#include "engine/core/Errors.h"

namespace accounts {

using namespace engine;

namespace {

void SetParameter(backend::OAuthSettings& settings, const std::string& key, std::string value) {
    auto& parameters = settings.additionalAuthorizationParameters;
    auto found = std::ranges::find(parameters, key, &backend::AdditionalAuthorizationParameter::key);
    if (found == parameters.end()) found = parameters.insert(found, {key, ""});
    found->value = std::move(value);
}

}  // namespace

std::string OAuthLocaleParameterBinder::GetOAuthParameterValue(const framework::Glocale&,
                                                               const framework::Glocale& localeUI) {
    // Without a hyphen, find returns npos and substr keeps the whole name, so "nb" stays "nb".
    return localeUI.cultureName.substr(0, localeUI.cultureName.find('-'));
}

void OAuthLocaleParameterBinder::OnLocaleSet(const framework::Glocale& locale, const framework::Glocale& localeUI) {
    SetParameter(m_OAuthSettings, "locale", GetOAuthParameterValue(locale, localeUI));
}

std::string OAuthUserTypeParameterBinder::GetOAuthParameterValue(UserType userType) {
    switch (userType) {
    case UserType::Student: return "profile";
    case UserType::Teacher:
    case UserType::Parent: return "user";
    }
    // Thrown before SetParameter is entered, so the previous user type stays in the settings.
    throw ArgumentError("unknown value");
}

void OAuthUserTypeParameterBinder::OnUserType(UserType userType) {
    SetParameter(m_OAuthSettings, "user_type", GetOAuthParameterValue(userType));
}

}  // namespace accounts
