#include "framework/localization/LocalizationTextBundleDotPropertiesParser.h"

#include <optional>

#include "engine/core/Log.h"
#include "engine/core/Resources.h"
#include "framework/localization/DotProperties.h"
#include "framework/localization/LocalizationPlugins.h"

namespace framework {

using namespace engine;

std::shared_ptr<const LocalizationBundle<std::string>> LocalizationTextBundleDotPropertiesParser::ParseGeneric(
    const std::string& bundlePath) const {
    const auto bundle = std::make_shared<LocalizationTextBundle>(bundlePath);
    const std::optional<std::string> content = Resources::LoadText(bundlePath);
    if (!content) {
        Log::Error("No text found for resource: " + bundlePath);
        return bundle;
    }
    ReadDotProperties(*content, [&bundle](std::string key, std::string text) {
        if (bundle->ContainsKey(key)) return Log::Info("Key already in dictionary : " + key);
        bundle->AddText(std::move(key), std::move(text));
    });
    return bundle;
}

}  // namespace framework
