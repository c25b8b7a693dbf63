#pragma once

#include <array>
#include <string>

namespace board {

// Names the ten creature pictures of the chapter that is open.
// The names are empty until a menu has opened a chapter.
struct SkelkTextureUtility {
    static void SetChapter(int chapterIndex);

    static inline std::array<std::string, 10> skelkTextureNames;
};

}  // namespace board
