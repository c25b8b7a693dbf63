#include "framework/localization/LocalizationTextBundleDotPropertiesParser.h"

#include <optional>

#include "engine/core/Log.h"
#include "engine/core/Resources.h"
#include "engine/core/Strings.h"
#include "engine/core/Unicode.h"
#include "framework/localization/LocalizationPlugins.h"

namespace framework {

using namespace engine;

namespace {

// A spreadsheet puts quotes round a cell, and doubles those inside it.
std::string CleanXlsmFileContent(std::string_view content) {
    const std::size_t lastQuote = content.rfind('"');
    if (content.starts_with('"') && lastQuote > 0) content = content.substr(1, lastQuote - 1);
    return ReplaceAll(content, "\"\"", "\"");
}

bool IsCommentOrBlank(std::string_view line) {
    return line.starts_with('#') || line.starts_with("//") || Unicode::Trim(line).empty();
}

std::optional<LocalizationText> SplitLine(const std::string& line) {
    const std::size_t equals = line.find('=');
    if (equals == std::string::npos) return std::nullopt;
    return LocalizationText(line.substr(0, equals), ReplaceAll(line.substr(equals + 1), "\\n", "\n"));
}

}  // namespace

std::shared_ptr<const LocalizationBundle<std::string>> LocalizationTextBundleDotPropertiesParser::ParseGeneric(
    const std::string& bundlePath) const {
    const auto bundle = std::make_shared<LocalizationTextBundle>(bundlePath);
    const std::optional<std::string> content = Resources::LoadText(bundlePath);
    if (!content) {
        Log::Error("No text found for resource: " + bundlePath);
        return bundle;
    }
    for (const std::string& line : Split(ReplaceAll(CleanXlsmFileContent(*content), "\r", "\n"), '\n')) {
        if (IsCommentOrBlank(line)) continue;
        const std::optional<LocalizationText> entry = SplitLine(line);
        if (!entry) {
            Log::Info("Failed to parse <" + line + ">");
        } else if (bundle->ContainsKey(entry->Key())) {
            Log::Info("Key already in dictionary : " + entry->Key());
        } else {
            bundle->AddText(entry->Key(), entry->Resource());
        }
    }
    return bundle;
}

}  // namespace framework
