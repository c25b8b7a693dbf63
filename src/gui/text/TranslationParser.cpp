/*
 * Collects the pairs that `ReadDotProperties` finds into a sorted table; `emplace` keeps the first
 * text of a key, and a later one is logged and dropped.
 */
#include "gui/text/TranslationParser.h"

#include <fmt/format.h>

#include "engine/core/Log.h"
#include "framework/localization/DotProperties.h"

namespace gui {

using namespace engine;

TextTable TranslationParser::Parse(std::string_view content) {
    TextTable table;
    framework::ReadDotProperties(content, [&table](const std::string& key, std::string text) {
        if (!table.emplace(key, std::move(text)).second) Log::Error(fmt::format("Duplicated key {}", key));
    });
    return table;
}

}  // namespace gui
