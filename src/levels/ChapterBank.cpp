/*
 * Turns the effective bundle's chapter list, a JSON array, into ChapterPrototype records, which
 * Initialize reads only while the bank is empty.
 */
#include "levels/ChapterBank.h"

#include <fmt/core.h>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Strings.h"
#include "levels/ILevelBundleManager.h"

namespace levels {
namespace {

using namespace engine;

std::string TextOrNothing(const Json& value) {
    return value.is_null() ? "" : value.get<std::string>();
}

// Takes text because the file holds chapterId as a string and the star counts as numbers, which
// are dumped back into digits first.
int WholeNumber(std::string_view digits, const char* key) {
    const auto number = ParseInt(digits);
    return number ? *number : throw FormatError(fmt::format("\"{}\" is no whole number", key));
}

}  // namespace

ChapterPrototype ChapterPrototype::BuildFromJson(const Json& entry) {
    // Only the name may be absent; at() throws for the other keys, and Initialize turns that into
    // a FormatError.
    return {
        .id = WholeNumber(entry.at("chapterId").get<std::string>(), "chapterId"),
        .file = TextOrNothing(entry.at("file")),
        .starMax = WholeNumber(entry.at("nbMaxStars").dump(), "nbMaxStars"),
        .starsToUnlock = WholeNumber(entry.at("nbStarsToUnlock").dump(), "nbStarsToUnlock"),
        .name = TextOrNothing(entry.value("name", Json())),
        .backgroundImage = TextOrNothing(entry.at("backgroundImage")),
        .text = entry.dump(),
    };
}

void ChapterBank::Initialize() {
    if (!chapters.empty()) {
        return;
    }
    const std::string text = m_Bundles.LoadChapterBankData();
    try {
        const Json list = ParseJson(text);
        for (const Json& entry : list.get_ref<const Json::array_t&>()) {
            chapters.push_back(ChapterPrototype::BuildFromJson(entry));
        }
    } catch (const std::exception& error) {
        // Drops the entries read before the broken one; otherwise the next Initialize would find a
        // filled list and return early.
        Clear();
        throw FormatError(fmt::format("ChapterBk of {}: {}", m_Bundles.GetCurrentLevelBundleKey(), error.what()));
    }
}

}  // namespace levels
