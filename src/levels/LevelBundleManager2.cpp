/*
 * Turns bundle keys into resource folders and reads level files from the folder of the bundle in
 * force. One table serves the lookup, the list of keys and the stepping from bundle to bundle. The
 * practice bundle is in force while the bonus flag is set, otherwise the chosen key. Choosing a
 * key tells the listeners, but setting the flag doesn't.
 */
#include "levels/LevelBundleManager2.h"

#include <algorithm>
#include <array>

#include "engine/core/Errors.h"
#include "levels/ResourceFileLoader.h"

namespace levels {
namespace {

struct BundleFolder {
    std::string_view key;
    std::string_view folder;
};

constexpr std::array<BundleFolder, 3> kBundles{{
    {"AppStore", "LevelAppStore"},
    {LevelBundleManager2::kDefaultKey, "LevelCV2"},
    {LevelBundleManager2::kPracticeKey, "LevelPractice"},
}};

auto Find(std::string_view key) {
    return std::ranges::find(kBundles, key, &BundleFolder::key);
}

}  // namespace

std::string_view LevelBundleManager2::FolderOf(std::string_view key) {
    const auto bundle = Find(key);
    return bundle != kBundles.end() ? bundle->folder
                                    : throw engine::MissingKeyError("There is no level bundle " + std::string(key));
}

std::vector<std::string> LevelBundleManager2::GetLevelBundleKeys() const {
    std::vector<std::string> keys;
    for (const BundleFolder& bundle : kBundles) {
        keys.emplace_back(bundle.key);
    }
    return keys;
}

std::string LevelBundleManager2::GetCurrentLevelBundleKey() const {
    return m_UseBonusBundle ? std::string(kPracticeKey) : m_CurrentLevelBundle;
}

std::string LevelBundleManager2::ReadFileText(std::string_view fileName) const {
    return ResourceFileLoader(FolderOf(GetCurrentLevelBundleKey())).ReadFileText(fileName);
}

// The key is stored unchecked, and an unknown one fails in FolderOf at the next read that uses it.
void LevelBundleManager2::SetLevelBundle(std::string_view key) {
    m_CurrentLevelBundle = key;
    m_OnLevelBundleChange(std::string(key));
}

void LevelBundleManager2::SetLevelBundleOrDefault(std::string_view key) {
    SetLevelBundle(key == kPracticeKey || Find(key) == kBundles.end() ? kDefaultKey : key);
}

std::string LevelBundleManager2::NextLevelBundle() {
    const auto effective = Find(GetCurrentLevelBundleKey());
    // After the last entry it wraps: AppStore leads to AppCV2, and Practice back to AppStore.
    const std::string_view next = (kBundles.end() - effective > 1 ? effective[1] : kBundles.front()).key;
    SetLevelBundle(next);
    return std::string(next);
}

}  // namespace levels
