/*
 * Changes and reads the chapter state that several services share: it starts a chapter, switches
 * the bundle, checks a lock, and picks the growth stage and the music. Progress is looked up
 * through GetOrCreate calls, so even a question about a chapter may add an entry for it.
 */
#include "shell/menus/ChapterChoice.h"

#include "engine/audio/AudioClip.h"
#include "engine/container/Container.h"
#include "engine/core/Errors.h"
#include "engine/core/Logger.h"
#include "engine/core/Strings.h"
#include "gui/app/AudioManager.h"
#include "levels/ChapterManager.h"
#include "levels/ILevelBundleManager.h"
#include "levels/LevelBank.h"
#include "levels/ProgressionManager.h"
#include "profiles/model/Profile.h"

namespace shell {
namespace {

using namespace engine;
using namespace levels;

const Logger logger{"ScMenuChapBase"};
constexpr int kFullGrown = 8;
// For demonstrations: these two see every open chapter's creature full-grown.
constexpr std::string_view kShowNicknames[] = {"qzpv", "mirvask"};

}  // namespace

void StartChapter_LL(Container& services, int chapterIndex) {
    logger.Debug("StartChapter {0}", chapterIndex);
    ChapterManager& chapters = services.Resolve<ChapterManager>();
    const std::string bundleKey = services.Resolve<ILevelBundleManager>().GetCurrentLevelBundleKey();
    // One key serves all these calls, so they agree on the bundle. LoadChapter reads
    // currentChapter, so it has to follow StartChapter.
    chapters.SetCurrentIsland(chapterIndex, bundleKey);
    chapters.SetCurrentLevelToCurrentLevelBundle(0, bundleKey);
    chapters.StartChapter(chapters.GetCurrentIsland(bundleKey));
    services.Resolve<LevelBank>().LoadChapter(chapters.currentChapter->prototype);
}

void SwitchBundle(Container& services, BundleSide side) {
    ILevelBundleManager& bundles = services.Resolve<ILevelBundleManager>();
    side == BundleSide::Main ? bundles.SwitchToDefault() : bundles.SwitchToPractice();
    // Read back after the switch, so that the progress follows the new bundle; the chapter bank is
    // rebuilt after that.
    services.Resolve<ProgressionManager>().Progression().currentBundle = bundles.GetCurrentLevelBundleKey();
    ChapterBank& chapters = services.Resolve<ChapterBank>();
    chapters.Clear();
    chapters.Initialize();
}

bool ChapterIsOpen(Progression& progression, int chapterIndex) {
    Progression::Bundle& bundle = progression.GetOrCreateBundle();
    // Runs before the lock state is read, so a chapter earned a moment ago already counts as open.
    bundle.VerifyChapterUnlock(chapterIndex);
    return bundle.GetOrCreateChapter(chapterIndex).lockState != LockState::Locked;
}

int FindLastUnlockedLevelIndexForChapter(const profiles::IProfile& profile, Progression& progression,
                                         int chapterIndex) {
    // The nickname is lowered first, so an entry of the list matches only if it is in lower case.
    if (std::ranges::count(kShowNicknames, ToLower(profile.Nickname())) > 0) {
        return kFullGrown;
    }
    const Progression::Chapter& chapter = progression.GetOrCreateBundle().GetOrCreateChapter(chapterIndex);
    if (chapter.lastLevelWon) {
        return kFullGrown;
    }
    const Progression::Level* const last = chapter.FindLastUnlockedLevel();
    // A last unlocked level that the bank numbers 4 gives stage 5; with no unlocked level the
    // stage is 1.
    return last ? 1 + LevelBank::GetLevel(last->name) : 1;
}

std::string FindChapterMusic(int chapterIndex) {
    const auto pathOf = [](int number) { return "Music/SndLoop_Game_" + std::to_string(number); };
    // Chapter 7 tries the numbers 7, then 7 % 5 = 2, then 0. The error names the first of them,
    // the chapter's own.
    for (const int number : {chapterIndex, chapterIndex % 5, 0}) {
        if (AudioClip::Load(pathOf(number))) {
            return pathOf(number);
        }
    }
    throw FileNotFoundError("Sound resource " + pathOf(chapterIndex) + " not found");
}

void PlayLockedSound() {
    gui::AudioManager::PlayClip2D("Sons/locked_chapter_or_level/locked_chapter3");
}

}  // namespace shell
