#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/container/Lifecycle.h"
#include "engine/core/JsonFwd.h"
#include "levels/LevelPrototype.h"

namespace levels {

class ILevelBundleManager;
struct ChapterPrototype;
struct Progression;

// The levels of the chapter that was loaded last; before that, and after a failed load, it has none.
// An id's first digit is its level number, and the entries with the same number are that level's sub-levels.
// The static questions are put to the live bank, and find nothing when there is none.
class LevelBank final : public engine::IInitializable, public engine::IDisposable {
public:
    static inline LevelBank* Instance = nullptr;

    explicit LevelBank(ILevelBundleManager& levelBundleManager);
    LevelBank(const LevelBank&) = delete;
    ~LevelBank() override;

    // Raises a FormatError for an id that does not begin with a digit.
    static int GetLevel(std::string_view levelId);
    static int GetNbLevel();
    static int GetNbSubLevel(int level);
    static int CountAllSubLevel();
    static std::optional<std::string> GetSubLevelId(int level, int subLevel);
    static std::optional<std::string> GetSubLevelFilename(int level, int subLevel) {
        return GetSubLevelId(level, subLevel);
    }
    // Makes the records that are missing, in the order of play.
    static int GetCurrentChapterStars(Progression& progression);

    const std::string& FileName() const { return m_FileName; }
    // The entries in file order, each with its "levelId" and "config".
    const engine::Json& GetLevelsData() const { return *m_Levels; }
    int NbLevels() const;
    std::string FindLevelId(int index) const;
    // -1, with a log line, for an unknown id.
    int FindLevelIdx(std::string_view levelId) const;
    // These two raise an error that names file and level when it is unknown or broken.
    const engine::Json& FindLevelData(std::string_view levelId) const;
    std::shared_ptr<LevelPrototype> LoadLevelById(std::string_view levelId, Decode decode) const;

    void Initialize() override { Instance = this; }
    void Dispose() override;
    // A missing or broken file raises an error that names it.
    void LoadChapter(const ChapterPrototype& chapter);

private:
    // The ids of each level's sub-levels.
    using LevelTable = std::vector<std::vector<std::string>>;

    static const LevelTable& LiveTable();
    static LevelTable BuildTable(const engine::Json& levels);

    ILevelBundleManager& m_Bundles;
    std::string m_FileName;
    std::unique_ptr<engine::Json> m_Levels;
    LevelTable m_Table;
};

}  // namespace levels
