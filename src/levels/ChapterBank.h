#pragma once

#include <string>
#include <vector>

#include "engine/container/Lifecycle.h"
#include "engine/core/JsonFwd.h"

namespace levels {

class ILevelBundleManager;

// One entry of a bundle's chapter list.
struct ChapterPrototype {
    static ChapterPrototype BuildFromJson(const engine::Json& entry);

    int id = 0;
    // The file with its levels, in the bundle's folder.
    std::string file;
    int starMax = 0;
    int starsToUnlock = 0;
    std::string name;
    std::string backgroundImage;
    // The whole entry, as compact JSON.
    std::string text;
};

// The chapter list of the effective bundle.
// It does not follow a change of bundle by itself: who changes the bundle calls Clear, then Initialize.
class ChapterBank final : public engine::IInitializable {
public:
    explicit ChapterBank(ILevelBundleManager& levelBundleManager) : m_Bundles(levelBundleManager) {}

    int GetNbChapter() const { return static_cast<int>(chapters.size()); }

    // Reads the list unless it is there. A broken one raises a FormatError and leaves the bank empty.
    void Initialize() override;
    void Clear() { chapters.clear(); }

    std::vector<ChapterPrototype> chapters;

private:
    ILevelBundleManager& m_Bundles;
};

}  // namespace levels
