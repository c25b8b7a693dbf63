#pragma once

#include <string>

#include "levels/Progression.h"

namespace engine {
class Container;
}

namespace profiles {
class IProfile;
}

// What the menus and tools share about chapters: opening one, and how it looks and sounds from outside.
namespace shell {

// Makes the chapter current and loads its levels; the scene stays. Raises an error for a broken chapter.
void StartChapter_LL(engine::Container& services, int chapterIndex);

enum class BundleSide { Main, Practice };
// Changes the bundle, and with it the chapter list and the part of the progress that wins are written to.
void SwitchBundle(engine::Container& services, BundleSide side);

// Opens the chapter first, if it has been earned.
bool ChapterIsOpen(levels::Progression& progression, int chapterIndex);
// How far the chapter's creature has grown, from 1, the egg, to 8.
int FindLastUnlockedLevelIndexForChapter(const profiles::IProfile& profile, levels::Progression& progression,
                                         int chapterIndex);
// The resource path. Raises an error when not even the first chapter has music.
std::string FindChapterMusic(int chapterIndex);

void PlayLockedSound();

}  // namespace shell
