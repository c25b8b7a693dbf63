/*
 * Keeps the menu and map positions of each bundle, and the chapter being played. The setters limit
 * a value before storing it, and the getters answer 0 for a bundle without one. StartChapter needs
 * a ChapterBank that is already filled.
 */
#include "levels/ChapterManager.h"

#include <fmt/core.h>

#include <algorithm>

#include "engine/core/Errors.h"
#include "engine/core/StaticReset.h"

namespace levels {
namespace {

const engine::StaticReset reset{[] { ChapterManager::instance = nullptr; }};

}  // namespace

int ChapterManager::GetCurrentIsland(const std::string& bundleKey) const {
    const auto found = m_CurrentIslands.find(bundleKey);
    return found == m_CurrentIslands.end() ? 0 : found->second;
}

void ChapterManager::SetCurrentIsland(int island, const std::string& bundleKey) {
    m_CurrentIslands[bundleKey] = std::clamp(island, 0, NB_ISLANDS - 1);
}

int ChapterManager::GetCurrentLevelFromCurrentLevelDesign(const std::string& bundleKey) const {
    const auto found = m_CurrentLevelPerLevelDesign.find(bundleKey);
    return found == m_CurrentLevelPerLevelDesign.end() ? 0 : found->second;
}

void ChapterManager::SetCurrentLevelToCurrentLevelBundle(int level, const std::string& bundleKey) {
    // With m_MaxNbLevels at 0 the inner min gives -1 and the outer max lifts it to 0; std::clamp
    // would be undefined there.
    m_CurrentLevelPerLevelDesign[bundleKey] = std::max(0, std::min(level, m_MaxNbLevels - 1));
}

void ChapterManager::IncrCurrentLevelFromCurrentLevelBundle(const std::string& bundleKey) {
    SetCurrentLevelToCurrentLevelBundle(GetCurrentLevelFromCurrentLevelDesign(bundleKey) + 1, bundleKey);
}

void ChapterManager::StartChapter(int index) {
    const int count = m_ChapterBank.GetNbChapter();
    if (index < 0 || count == 0) {
        throw engine::ArgumentError(fmt::format("There is no chapter {} in a list of {}", index, count));
    }
    // In a list of 10, index 12 becomes 9. The prototype is then copied, so clearing the bank
    // leaves it intact.
    currentChapterId = std::min(index, count - 1);
    currentChapter = Chapter{m_ChapterBank.chapters[currentChapterId]};
}

}  // namespace levels
