/*
 * Holds the levels of one chapter as JSON, beside a table of their ids grouped by leading digit.
 * LoadChapter fills both from the chapter's file, and the config of a level stays JSON until
 * LoadLevelById has it decoded. The constructor registers the bank as Instance, and the table
 * lookups go through that, finding nothing when no bank is registered. Positions given to
 * FindLevelId follow the file's order, while level and subLevel address the table.
 */
#include "levels/LevelBank.h"

#include <fmt/core.h>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "gui/app/PrefMgr.h"
#include "levels/ChapterManager.h"
#include "levels/ILevelBundleManager.h"
#include "levels/Progression.h"

namespace levels {
namespace {

using namespace engine;

// One for each time a chapter's creature grows.
constexpr std::size_t kLevelsPerChapter = 7;

const std::string& IdOf(const Json& entry) {
    return entry.at("levelId").get_ref<const std::string&>();
}

// A designer may just count a long chapter's entries through. They are then dealt out evenly, the first levels
// taking one more each where that does not come out even.
void ChangeLevelIDFormat(Json::array_t& entries) {
    // Only the first entry's id is looked at: two characters mean that the ids already have the
    // level and sublevel form.
    if (entries.size() <= kLevelsPerChapter || IdOf(entries.front()).size() == 2) {
        return;
    }
    auto entry = entries.begin();
    for (std::size_t level = 0; level < kLevelsPerChapter; ++level) {
        // With 17 entries, 17 / 7 is 2 and 17 % 7 is 3, so levels 0 to 2 take three entries and
        // levels 3 to 6 take two. The ids then run 00, 01, 02, 10 and so on up to 61.
        const std::size_t count = entries.size() / kLevelsPerChapter + (level < entries.size() % kLevelsPerChapter);
        for (std::size_t subLevel = 0; subLevel < count; ++subLevel) {
            (*entry++)["levelId"] = fmt::format("{}{}", level, subLevel);
        }
    }
}

}  // namespace

LevelBank::LevelBank(ILevelBundleManager& levelBundleManager)
    : m_Bundles(levelBundleManager), m_Levels(std::make_unique<Json>(Json::array())) {
    Instance = this;
}

LevelBank::~LevelBank() {
    Dispose();
}

int LevelBank::GetLevel(std::string_view levelId) {
    if (levelId.empty() || levelId.front() < '0' || levelId.front() > '9') {
        throw FormatError(fmt::format("The level id \"{}\" does not begin with a digit", levelId));
    }
    // Only the first character counts: "23" belongs to level 2. That limits the table to ten rows.
    return levelId.front() - '0';
}

int LevelBank::GetNbLevel() {
    return static_cast<int>(LiveTable().size());
}

int LevelBank::GetNbSubLevel(int level) {
    return level >= 0 && level < GetNbLevel() ? static_cast<int>(LiveTable()[level].size()) : 0;
}

int LevelBank::CountAllSubLevel() {
    return Instance ? Instance->NbLevels() : 0;
}

std::optional<std::string> LevelBank::GetSubLevelId(int level, int subLevel) {
    // GetNbSubLevel gives 0 for a level out of range, so this one test covers both indices before
    // the table is read.
    if (subLevel < 0 || subLevel >= GetNbSubLevel(level)) {
        return std::nullopt;
    }
    return LiveTable()[level][subLevel];
}

int LevelBank::GetCurrentChapterStars(Progression& progression) {
    // Without a ChapterManager, the stars are counted for chapter 0.
    const int index = ChapterManager::instance ? ChapterManager::instance->currentChapterId : 0;
    int stars = 0;
    for (const auto& subLevels : LiveTable()) {
        for (const std::string& id : subLevels) {
            stars += progression.GetOrCreateBundle().GetOrCreateChapter(index).GetOrCreateLevel(id).stars;
        }
    }
    return stars;
}

int LevelBank::NbLevels() const {
    return static_cast<int>(m_Levels->size());
}

std::string LevelBank::FindLevelId(int index) const {
    if (index < 0 || index >= NbLevels()) {
        throw ArgumentError(fmt::format("{} has no level at position {}", m_FileName, index));
    }
    return IdOf((*m_Levels)[index]);
}

int LevelBank::FindLevelIdx(std::string_view levelId) const {
    // A linear search in file order, so the first of two equal ids is found. LoadChapter has
    // already read the id of each entry while building the table, so IdOf finds one here.
    for (int index = 0; index < NbLevels(); ++index) {
        if (IdOf((*m_Levels)[index]) == levelId) {
            return index;
        }
    }
    Log::Info(fmt::format("Level Not Found : ({})", levelId));
    return -1;
}

const Json& LevelBank::FindLevelData(std::string_view levelId) const {
    const int index = FindLevelIdx(levelId);
    if (index < 0) {
        throw MissingKeyError(fmt::format("{}/{}: there is no such level", m_FileName, levelId));
    }
    const Json& entry = (*m_Levels)[index];
    if (!entry.contains("config")) {
        throw FormatError(fmt::format("{}/{}: it has no \"config\"", m_FileName, levelId));
    }
    // The reference leads into m_Levels, which the next LoadChapter replaces.
    return entry["config"];
}

std::shared_ptr<LevelPrototype> LevelBank::LoadLevelById(std::string_view levelId, Decode decode) const {
    return LevelPrototype::BuildFromJson(FindLevelData(levelId), m_FileName, levelId, decode);
}

void LevelBank::Dispose() {
    // A bank that was constructed later may have taken the place; disposing of this one must not
    // unregister it.
    if (Instance == this) {
        Instance = nullptr;
    }
}

void LevelBank::LoadChapter(const ChapterPrototype& chapter) {
    // Emptied first: the last chapter's levels must never be played, and scored, as this one's.
    m_FileName = chapter.file;
    *m_Levels = Json::array();
    m_Table.clear();

    // Stays outside the try block, so an error from reading the file reaches the caller unchanged.
    // The bank is empty by then.
    const std::string text = m_Bundles.ReadChapterText(chapter.file);
    try {
        // The list is moved out of the parsed document, which is a temporary that ends with this
        // statement.
        Json levels = std::move(ParseJson(text).at("levels"));
        Json::array_t& entries = levels.get_ref<Json::array_t&>();
        if (gui::PrefMgr::m_Game == gui::PrefMgr::Game::CV) {
            ChangeLevelIDFormat(entries);
        }
        // Comes before the levels are stored: if an id is missing or malformed, BuildTable throws
        // while both members are still empty, so they never disagree.
        m_Table = BuildTable(levels);
        *m_Levels = std::move(levels);
    } catch (const std::exception& error) {
        throw FormatError(fmt::format("{}: {}", chapter.file, error.what()));
    }
}

// The shared empty table lets callers ask for sizes without first testing for a bank.
const LevelBank::LevelTable& LevelBank::LiveTable() {
    static const LevelTable none;
    return Instance ? Instance->m_Table : none;
}

LevelBank::LevelTable LevelBank::BuildTable(const Json& levels) {
    LevelTable table;
    for (const Json& entry : levels) {
        const std::size_t level = GetLevel(IdOf(entry));
        // Grows the table to reach this level and never shrinks it. Ids "00" and "20" alone give
        // three rows, with row 1 left empty.
        table.resize(std::max(table.size(), level + 1));
        table[level].push_back(IdOf(entry));
    }
    return table;
}

}  // namespace levels
