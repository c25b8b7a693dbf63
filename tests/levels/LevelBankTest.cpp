/*
 * Checks how chapter files turn into levels and sublevels, how the chapter list is read, and how
 * the level bundles change. The fixture puts texts under resource paths and then loads them
 * through the real banks, so a test controls the exact input. Both banks work with the same bundle
 * manager, whose current bundle decides which chapter list is read.
 */
#include "levels/LevelBank.h"

#include <fmt/core.h>
#include <gmock/gmock.h>

#include "engine/core/Errors.h"
#include "engine/core/Strings.h"
#include "engine/support/TestBench.h"
#include "levels/ChapterManager.h"
#include "levels/LevelBundleManager2.h"

namespace {

using namespace levels;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

class LevelBankTest : public testing::Test {
protected:
    // The resource must be in place before the bank loads, since the bank finds it by the
    // chapter's file name.
    void Load(std::string_view text) {
        bench.AddResource("LevelCV2/Trial.txt", text);
        bank.LoadChapter({.file = "Trial"});
    }

    // The entries get an id and no config. That is enough for grouping, but such a level can't be
    // opened.
    void LoadIds(std::string_view ids) {
        std::vector<std::string> entries;
        for (const std::string& id : engine::Split(ids, ' ')) {
            entries.push_back(fmt::format(R"({{"levelId": "{}"}})", id));
        }
        Load(R"({"levels": [)" + engine::Join(entries, ",") + "]}");
    }

    // Levels with "|" between them.
    static std::string Table() {
        std::string text;
        for (int level = 0; level < LevelBank::GetNbLevel(); ++level) {
            text += level > 0 ? "|" : "";
            // The id is empty past the last sublevel, which ends the inner loop. A level without
            // sublevels adds nothing and shows as two bars in a row.
            for (int sub = 0; const auto id = LevelBank::GetSubLevelId(level, sub); ++sub) {
                text += (sub > 0 ? " " : "") + *id;
            }
        }
        return text;
    }

    test::TestBench bench;
    LevelBundleManager2 bundles;
    ChapterBank chapters{bundles};
    LevelBank bank{bundles};
};

TEST_F(LevelBankTest, GroupsEntriesIntoLevelsAndRenumbersOnlyLongCountedChapters) {
    // Ids are grouped by their first digit. Nine ids that simply count are renumbered: 0 and 1
    // become 00 and 01, 2 and 3 become 10 and 11, and 4 to 8 become 20 to 60. Seven are left
    // alone, and so are nine with an id like 1b among them. A gap in the ids leaves an empty
    // level.
    const std::pair<const char*, const char*> cases[] = {
        {"0 1 2 3 4 5 6 7 8", "00 01|10 11|20|30|40|50|60"},
        {"0 1 2 3 4 5 6", "0|1|2|3|4|5|6"},
        {"00 1 1b 2 3 4 5 6 7", "00|1 1b|2|3|4|5|6|7"},
        {"0 2", "0||2"},
    };
    for (const auto& [ids, table] : cases) {
        LoadIds(ids);
        EXPECT_EQ(Table(), table);
    }
}

TEST_F(LevelBankTest, ABrokenChapterIsNamedAndLeavesNoLevelsBehind) {
    for (const char* text : {"", "null", "[]", "{}", R"({"levels": 3})", R"({"levels": [7]})", R"({"levels": [{}]})",
                             R"({"levels": [{"levelId": "x"}]})", R"({"levels": [{"levelId": ""}]})"}) {
        // Two proper levels are loaded first, so the count of 0 below shows that a failed load
        // also drops what was there before.
        LoadIds("00 10");
        EXPECT_THAT([&] { Load(text); }, ThrowsMessage<engine::FormatError>(HasSubstr("Trial"))) << text;
        EXPECT_EQ(LevelBank::CountAllSubLevel(), 0);
    }
    EXPECT_THAT([&] { bank.LoadChapter({.file = "Gone"}); }, ThrowsMessage<engine::Error>(HasSubstr("LevelCV2/Gone")));
}

TEST_F(LevelBankTest, AnUnknownOrEmptyLevelIsNamed) {
    LoadIds("00");
    // The chapter knows 00, but without a config, and does not know 55 at all. Either way the
    // message names the chapter and the id.
    for (const std::string id : {"00", "55"}) {
        EXPECT_THAT([&] { bank.LoadLevelById(id, Decode::FlagsOnly); },
                    ThrowsMessage<engine::Error>(HasSubstr("Trial/" + id)));
    }
}

TEST_F(LevelBankTest, TheChapterListFollowsTheBundleOnlyAfterClear) {
    chapters.Initialize();
    bundles.SwitchToPractice();
    // The list is already filled, so this call changes nothing, although the bundle is another one
    // by now. Only Clear makes the next call read again: 10 chapters before, 5 after.
    chapters.Initialize();
    EXPECT_EQ(chapters.GetNbChapter(), 10);
    chapters.Clear();
    chapters.Initialize();
    EXPECT_EQ(chapters.GetNbChapter(), 5);

    ChapterManager manager(chapters);
    // A number past the end is cut to the last chapter, here index 4 of 5, while a negative one is
    // refused.
    manager.StartChapter(99);
    EXPECT_EQ(manager.currentChapterId, 4);
    EXPECT_EQ(manager.currentChapter->prototype.file, "Chapter05");
    EXPECT_THROW(manager.StartChapter(-1), engine::ArgumentError);
}

TEST_F(LevelBankTest, ABrokenChapterListLeavesTheBankEmpty) {
    const std::string good =
        R"({"chapterId": "1", "backgroundImage": null, "nbMaxStars": 3, "nbStarsToUnlock": 0, "file": "A"})";
    // The first entry of each list is sound and the second has one fault: an id that is a number,
    // an id that is no number, a fraction of a star, a missing file. The sound entry must not stay
    // in the bank either.
    for (const auto& [from, to] : {std::pair{"\"1\"", "1"}, {"\"1\"", "\"one\""}, {"3", "3.5"}, {"file", "life"}}) {
        bench.AddResource("LevelCV2/ChapterBk.txt", "[" + good + "," + engine::ReplaceAll(good, from, to) + "]");
        EXPECT_THAT([&] { chapters.Initialize(); }, ThrowsMessage<engine::FormatError>(HasSubstr("ChapterBk"))) << to;
        EXPECT_EQ(chapters.GetNbChapter(), 0);
    }
}

TEST_F(LevelBankTest, BundlesGoRoundButPracticeIsNeverRestored) {
    std::vector<std::string> changes;
    const engine::Subscription listening =
        bundles.OnLevelBundleChange().Subscribe([&](const std::string& key) { changes.push_back(key); });
    bundles.SwitchToPractice();
    EXPECT_EQ(bundles.GetCurrentLevelBundleKey(), "Practice");
    // IsPractice does not simply follow the key's name: it is false while the key is "Practice"
    // and true one step after the default.
    EXPECT_FALSE(bundles.IsPractice());
    bundles.SwitchToDefault();
    bundles.NextLevelBundle();
    EXPECT_TRUE(bundles.IsPractice());
    bundles.NextLevelBundle();
    for (const char* key : {"Practice", "AppStore", "Unknown"}) {
        bundles.SetLevelBundleOrDefault(key);
    }
    // Seven calls bring five changes, so a call that leaves the bundle as it is stays silent.
    EXPECT_THAT(changes, ElementsAre("Practice", "AppStore", "AppCV2", "AppStore", "AppCV2"));
}

}  // namespace
