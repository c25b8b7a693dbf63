#include "play/screen/ChapterProgress.h"

#include "engine/container/Container.h"
#include "engine/core/Logger.h"
#include "framework/persistence/DataStorageManager.h"
#include "levels/ChapterManager.h"
#include "levels/ILevelBundleManager.h"
#include "levels/LevelBank.h"
#include "levels/ProgressionManager.h"

namespace play {

using namespace levels;

namespace {

const engine::Logger logger{"ChapterProgress"};

}  // namespace

ChapterProgress::ChapterProgress(engine::Container& container)
    : m_LvlBank(container.Resolve<LevelBank>()),
      m_Chapters(container.Resolve<ChapterManager>()),
      m_Bundles(container.Resolve<ILevelBundleManager>()),
      m_Progress(container.Resolve<ProgressionManager>()),
      m_Stores(container.Resolve<framework::DataStorageManager>()) {}

bool ChapterProgress::HasNextLevel(int level) const {
    return level + 1 < m_LvlBank.NbLevels();
}

int ChapterProgress::NextStage(int level) const {
    return LevelBank::GetLevel(m_LvlBank.FindLevelId(HasNextLevel(level) ? level + 1 : level));
}

bool ChapterProgress::StartsNewStage(int level) const {
    return NextStage(level) != LevelBank::GetLevel(m_LvlBank.FindLevelId(level));
}

ChapterProgress::Onward ChapterProgress::WayOnFrom(int level) {
    if (!HasNextLevel(level)) return Onward::NextChapter;

    const int required =
        m_LvlBank.LoadLevelById(m_LvlBank.FindLevelId(level + 1), Decode::FlagsOnly)->m_NbrStarsRequired;
    // The level menu is where a gate is shown and opened.
    if (required > 0 && RecordOf(level + 1).lockState != LockState::Won) return Onward::LevelMenu;
    return required < LevelBank::GetCurrentChapterStars(m_Progress.Progression()) ? Onward::NextLevel
                                                                                  : Onward::LevelMenu;
}

void ChapterProgress::RecordWin(int level, int stars) {
    Progression::Level& record = RecordOf(level);
    if (record.lockState != LockState::Won || record.stars < stars) {
        record.stars = stars;
        record.lockState = LockState::Won;
    }
    logger.Info("Won {0} {1}", record.name, record.stars);

    if (!HasNextLevel(level)) {
        // In the same save as the win, so that the child's other devices get both at once.
        OpenNextChapter();
    } else if (Progression::Level& next = RecordOf(level + 1); next.lockState == LockState::Locked) {
        next.stars = 0;
        next.lockState = LockState::Opened;
        logger.Info("Unlock {0} {1}", next.name, next.stars);
    }
    // The player may leave before the popup comes, and the menu then shows these stars.
    m_Progress.Save();
    m_Stores.PersistWhenStill();
}

void ChapterProgress::KeepWin() {
    m_Stores.PersistChanges();
}

void ChapterProgress::MarkChapterComplete() {
    OpenNextChapter();
    m_Progress.Save();
    m_Chapters.SetCurrentIsland(m_Chapters.currentChapterId + 1, m_Bundles.GetCurrentLevelBundleKey());
}

void ChapterProgress::OpenNextChapter() {
    Records().lastLevelWon = true;
    m_Progress.Progression().GetOrCreateBundle().VerifyChapterUnlock(m_Chapters.currentChapterId + 1);
}

// The first record of a list is made open, so the earlier ones are asked for first: a level may start without a menu.
Progression::Chapter& ChapterProgress::Records() {
    Progression::Bundle& bundle = m_Progress.Progression().GetOrCreateBundle();
    for (int earlier = 0; earlier < m_Chapters.currentChapterId; ++earlier) bundle.GetOrCreateChapter(earlier);
    return bundle.GetOrCreateChapter(m_Chapters.currentChapterId);
}

Progression::Level& ChapterProgress::RecordOf(int level) {
    Progression::Chapter& chapter = Records();
    for (int earlier = 0; earlier < level; ++earlier) chapter.GetOrCreateLevel(m_LvlBank.FindLevelId(earlier));
    return chapter.GetOrCreateLevel(m_LvlBank.FindLevelId(level));
}

}  // namespace play
