#pragma once

#include <string>

namespace hub {

// The addresses that the family service's client asks.
class IEndPointSettings {
public:
    virtual ~IEndPointSettings() = default;

    virtual const std::string& AuthenticateEndPoint() const = 0;
    virtual const std::string& UserDataEndPoint() const = 0;
    virtual const std::string& TokenEndPoint() const = 0;
    virtual const std::string& UsernameAvailableEndPoint() const = 0;
    virtual const std::string& FamilyServiceRoute() const = 0;
    // The service that a token from another app's login is for. It is only named, never asked.
    virtual const std::string& TokenExchangeAudience() const = 0;
};

}  // namespace hub
