#pragma once

#include <string_view>

namespace gui {

// The product's own names, which stay as they are. What has been built and shipped says `framework::BuildEnv`. No
// screen shows them.
struct Version {
    static constexpr std::string_view productName = "Corvane";
    static constexpr std::string_view version = "2.2.1";
    static constexpr std::string_view buildNumber = "2.13.4.146";
    static constexpr std::string_view buildId = "44";
};

}  // namespace gui
