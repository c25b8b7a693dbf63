/*
 * Tests the record of a child's progress, a tree of bundles, chapters and levels, and the manager
 * that keeps it in a storage. The first tests build small trees through the GetOrCreate calls and
 * check their JSON form, lock states, stars and the merging of two copies. The last one plays
 * several sessions over one storage, with new managers each time, so that only what was saved
 * passes from one session to the next. There the updater links the bundle manager to the progress
 * record, and is initialized after the record has been read.
 */
#include <gmock/gmock.h>

#include "engine/core/Json.h"
#include "engine/support/TestBench.h"
#include "framework/persistence/FileBaseDataStorage.h"
#include "framework/persistence/Serializors.h"
#include "levels/LevelBundleManager2.h"
#include "levels/ProgressionManager.h"

namespace {

using namespace levels;
using enum LockState;

TEST(Progression, KeepsTheFormThatSavesHave) {
    Progression progression;
    progression.currentBundle = "AppCV2";
    Progression::Chapter& chapter = progression.GetOrCreateBundle().GetOrCreateChapter(0);
    Progression::Level& first = chapter.GetOrCreateLevel("00");
    chapter.GetOrCreateLevel("01").lockState = Opened;
    // This reference was taken before "01" was added, so the test also needs records to stay where
    // they are while their list grows.
    first = {"00", 3, Won};

    // The chapter has lockState 2 because the first chapter made in a bundle starts open, while
    // the bundle itself keeps its default of 1.
    const engine::Json saved = engine::ParseJson(R"({"generation": 0, "currentBundle": "AppCV2", "bundles": [
        {"lockState": 1, "name": "AppCV2", "chapters": [{"index": 0, "lastLevelWon": false, "levels": [
            {"name": "00", "stars": 3, "lockState": 0}, {"name": "01", "stars": 0, "lockState": 2}], "lockState": 2}]}],
        "practiceUnlocked": false})");
    EXPECT_EQ(progression.ToJson(), saved);
    EXPECT_EQ(Progression::FromJson(saved).ToJson(), saved);
    // A null is read like a missing field and leaves the default, but a bundle that is no object
    // is refused.
    EXPECT_EQ(Progression::FromJson(engine::ParseJson(R"({"currentBundle": null})")).ToJson(), Progression().ToJson());
    EXPECT_ANY_THROW(Progression::FromJson(engine::ParseJson(R"({"bundles": [3]})")));
}

// Being first means being made first: chapter 3 is opened here and chapter 0, made after it, is
// locked.
TEST(Progression, OnlyTheFirstRecordOfAListIsMadeOpen) {
    Progression::Bundle bundle;
    Progression::Chapter& chapter = bundle.GetOrCreateChapter(3);
    EXPECT_EQ(chapter.lockState, Opened);
    EXPECT_EQ(bundle.GetOrCreateChapter(0).lockState, Locked);
    EXPECT_EQ(chapter.FindLastUnlockedLevel(), nullptr);
    EXPECT_EQ(chapter.GetOrCreateLevel("00").lockState, Opened);
    EXPECT_EQ(chapter.GetOrCreateLevel("01").lockState, Locked);
    chapter.GetOrCreateLevel("10").lockState = Won;
    // Level "10" is later in the list and won, yet the answer is "00", the one level that is open
    // and not yet won.
    EXPECT_EQ(chapter.FindLastUnlockedLevel(), &chapter.GetOrCreateLevel("00"));
}

TEST(Progression, BundleChapterAndLevelAreAllOpenedAndWonAndHaveStars) {
    Progression::Bundle bundle;
    Progression::Chapter& chapter = bundle.GetOrCreateChapter(0);
    Progression::Level& level = chapter.GetOrCreateLevel("00");
    level.stars = 2;
    chapter.GetOrCreateLevel("01").stars = 1;
    // The first pair spells out its type so that the others convert to it. Stars are sums: 2 + 1
    // for the chapter, and the same for the bundle that holds it.
    for (const auto& [item, stars] : {std::pair<IProgressionItem*, int>{&bundle, 3}, {&chapter, 3}, {&level, 2}}) {
        EXPECT_EQ(item->Stars(), stars);
        item->SetLockState(Won);
        EXPECT_EQ(item->GetLockState(), Won);
    }
    EXPECT_EQ(chapter.GetOrCreateLevel("01").lockState, Won) << "a chapter's state is that of its levels";
}

TEST(Progression, AChapterOpensWhenTheOneBeforeItIsPlayedToItsEnd) {
    Progression::Bundle bundle;
    bundle.VerifyChapterUnlock(0);
    bundle.VerifyChapterUnlock(1);
    EXPECT_EQ(bundle.GetOrCreateChapter(1).lockState, Locked);
    // What counts is the lastLevelWon of the chapter before. Chapter 2 stays locked after this,
    // since chapter 1 has only been opened.
    bundle.GetOrCreateChapter(0).lastLevelWon = true;
    bundle.VerifyChapterUnlock(1);
    bundle.VerifyChapterUnlock(2);
    EXPECT_EQ(bundle.GetOrCreateChapter(1).lockState, Opened);
    EXPECT_EQ(bundle.GetOrCreateChapter(2).lockState, Locked);
}

TEST(Progression, TakesWhatAnotherCopyHasMoreInTheOrderOfPlay) {
    const auto won = [](const std::vector<std::pair<int, std::vector<Progression::Level>>>& chapters) {
        Progression progression;
        for (const auto& [index, levels] : chapters) {
            auto& chapter = progression.GetOrCreateBundle("Practice").GetOrCreateChapter(index);
            // The whole record is assigned, so the open state that a first level is made with
            // gives way to the one listed.
            for (const Progression::Level& level : levels) chapter.GetOrCreateLevel(level.name) = level;
        }
        return progression;
    };
    // In practice a chapter is played whether it is open or not.
    const Progression laptop = won({{0, {{"00", 1, Won}, {"01", 0, Opened}}}, {1, {}}, {2, {{"20", 2, Won}}}});
    const Progression school = won({{0, {{"00", 3, Won}, {"01", 1, Won}, {"02", 0, Locked}, {"03", 0, Opened}}}});
    Progression both = laptop;
    // The better result of each level is kept: "00" goes from 1 star to 3 and "01" from open to
    // won. Chapters 1 and 2, which the other copy lacks, stay as they were.
    EXPECT_TRUE(both.TakeWinsOf(school));
    EXPECT_EQ(both.ToJson(), won({{0, {{"00", 3, Won}, {"01", 1, Won}, {"02", 0, Locked}, {"03", 0, Opened}}},
                                  {1, {}},
                                  {2, {{"20", 2, Won}}}})
                                 .ToJson());
    // The answer tells whether anything changed. Merging a part again, or an empty record, must
    // say no, or two copies would go on reporting news to each other.
    for (const Progression& part : {laptop, school, Progression()}) EXPECT_FALSE(both.TakeWinsOf(part));
    EXPECT_TRUE(Progression(school).TakeWinsOf(laptop));
}

TEST(ProgressionManager, TheSavedBundleWinsAtTheStartAndTheManagersFromThenOn) {
    test::TestBench bench;
    const framework::JsonSerializor serializer;
    framework::FileBaseStorageWithId store(serializer, bench.UserFolder() / "child.json", "child");
    // One run of the game: new managers, the saved record first, then the updater that works from
    // it. Saving goes in two steps, from the manager to the storage and from there to the file,
    // and the reload makes the next run start from the file.
    const auto playSession = [&](const std::function<void(LevelBundleManager2&, ProgressionManager&)>& play) {
        LevelBundleManager2 bundles;
        ProgressionManager progress(store);
        ProgressionLevelBundleUpdater updater(bundles, progress);
        progress.Initialize();
        updater.Initialize();
        play(bundles, progress);
        progress.Save();
        store.Save();
        store.Load();
    };
    playSession([](auto& bundles, auto& progress) {
        EXPECT_EQ(progress.Progression().currentBundle, "AppCV2");
        progress.Reset();
        // Chosen in the bundle manager only. That the next session starts with "AppStore" shows
        // that the updater carried it into the record.
        bundles.SetLevelBundle("AppStore");
    });
    playSession([](auto& bundles, auto& progress) {
        EXPECT_EQ(bundles.GetCurrentLevelBundleKey(), "AppStore");
        EXPECT_EQ(progress.Progression().generation, 1);
        // Written into the record behind the bundle manager's back. The next session does not take
        // up "Practice": both sides come out at "AppCV2".
        progress.Progression().currentBundle = "Practice";
    });
    playSession([](auto& bundles, auto& progress) {
        EXPECT_EQ(bundles.GetCurrentLevelBundleKey(), "AppCV2");
        EXPECT_EQ(progress.Progression().currentBundle, "AppCV2");
    });

    // A text where the record should be. The manager reports it and starts afresh, so the
    // generation is 0 again and not the 1 that the reset had left.
    store.SetString("Progression", "not a record");
    store.Save();
    playSession([](auto&, auto& progress) { EXPECT_EQ(progress.Progression().generation, 0); });
    EXPECT_THAT(bench.TakeErrors(), testing::Contains(testing::HasSubstr("BugFix: corrupted")));
}

}  // namespace
