#pragma once

#include <string>

namespace framework {

// Hears every link that reaches the program, and picks its own. A link may hold a login's code: never log it whole.
class IDeepLinkListener {
public:
    virtual ~IDeepLinkListener() = default;

    virtual void OnDeepLinkActivated(const std::string& uri) = 0;
};

}  // namespace framework
