#pragma once

#include <string>
#include <vector>

#include "engine/os/Platform.h"

namespace accounts {

// A part of the game that others have made, and whose licence the game must show.
struct ThirdPartyComponent {
    bool Targets(engine::RuntimePlatform platform) const;

    std::string componentName;
    std::string licenseText;
    // Empty for all.
    std::vector<engine::RuntimePlatform> runtimePlatforms{};
};

// Left alone it knows of nobody else's work.
struct LegalInformation {
    // All of assets/Licences, which tools/licences writes.
    static LegalInformation Load();

    // The header, the list of all components, and then each licence.
    std::string GetLegalInfoContent(const std::string& header,
                                    engine::RuntimePlatform platform = engine::kRunningPlatform) const;

    std::vector<ThirdPartyComponent> thirdPartyComponents;
};

}  // namespace accounts
