#pragma once

#include <optional>

#include "engine/container/Lifecycle.h"
#include "levels/ChapterBank.h"

namespace levels {

// The chapter that is being played.
struct Chapter {
    ChapterPrototype prototype;
};

// Remembers which chapter is being played, from the chapter menu until the next choice.
// Before the first choice that is chapter 0, without a prototype.
class ChapterManager final : public engine::IInitializable, public engine::IDisposable {
public:
    static inline ChapterManager* instance = nullptr;

    explicit ChapterManager(ChapterBank& chapterBank) : m_ChapterBank(chapterBank) {}

    void Initialize() override { instance = this; }
    void Dispose() override { instance = nullptr; }
    // An index beyond the list means the last chapter; a negative one, or an empty list, raises an error.
    void StartChapter(int index);

    std::optional<Chapter> currentChapter;
    // Its place in the list, not the id that the list gives it.
    int currentChapterId = 0;

private:
    ChapterBank& m_ChapterBank;
};

}  // namespace levels
