/*
 * Gathers the licence texts from the resources and joins them into one text for display. Load
 * makes one component per file, and GetLegalInfoContent picks those that suit the platform.
 */
#include "accounts/mainmenu/LegalInformation.h"

#include <algorithm>

#include "engine/core/Resources.h"

namespace accounts {

using namespace engine;

bool ThirdPartyComponent::Targets(RuntimePlatform platform) const {
    return runtimePlatforms.empty() || std::ranges::count(runtimePlatforms, platform) > 0;
}

LegalInformation LegalInformation::Load() {
    LegalInformation information;
    for (const std::string& path : Resources::List("Licences")) {
        // The name is what follows the last slash. Without a slash, rfind gives npos, and npos + 1
        // wraps to 0, which keeps the whole path. A text that can't be loaded leaves the licence
        // empty.
        information.thirdPartyComponents.push_back(
            {.componentName = path.substr(path.rfind('/') + 1), .licenseText = Resources::LoadText(path).value_or("")});
    }
    return information;
}

std::string LegalInformation::GetLegalInfoContent(const std::string& header, RuntimePlatform platform) const {
    constexpr std::string_view kRule = "\n-------------------------\n";
    std::string list;
    std::string licences;
    // One pass fills both parts, so the list and the licences keep the same order.
    for (const ThirdPartyComponent& component : thirdPartyComponents) {
        if (!component.Targets(platform)) continue;
        list += fmt::format("\n* {}", component.componentName);
        licences += fmt::format("{}{}\n\n{}", kRule, component.componentName, component.licenseText);
    }
    return header + list + "\n\n\n" + licences;
}

}  // namespace accounts
