/*
 * Tests how chapters are stored as files and edited through the one open chapter. ChapterFiles
 * turns levels and map nodes into text and back, given a folder; OpenChapter keeps the chapter
 * being edited in static members, which Open, New and Duplicate fill and SaveAndGenerateFiles
 * writes out. Because that state is shared, the order of calls matters, above all after an opening
 * that failed. The later tests send the game's own chapters through this path and compare them,
 * list their equations, and play the saved ones by their recordings.
 */
#include "leveltools/chapters/ChapterFiles.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/app/Application.h"
#include "engine/app/CommandLine.h"
#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Resources.h"
#include "engine/core/Strings.h"
#include "engine/files/Files.h"
#include "gui/util/FileUtility.h"
#include "levels/LevelBundleManager2.h"
#include "leveltools/chapters/EquationList.h"
#include "leveltools/chapters/OpenChapter.h"
#include "shell/support/TestApp.h"

namespace leveltools {
namespace {

using engine::Files::Read;
using engine::Files::WriteSafely;
using levels::LevelPrototype;
using testing::ElementsAre;
using testing::HasSubstr;
namespace fs = std::filesystem;

class Chapters : public testing::Test {
protected:
    // Each entry comes from a call of its own. The entries are pointers, and a test that changes
    // one level must not change its neighbours.
    static LevelList EmptyLevels(int count) {
        LevelList levels;
        while (std::ssize(levels) < count) levels.push_back(LevelPrototype::CreateEmptyLvlPto());
        return levels;
    }

    test::TestBench m_Bench;
};

TEST_F(Chapters, AMapIsOneLineThatTheGameReadsBack) {
    const fs::path folder = ChapterFiles::FolderOf("01");
    levels::LvlNodes nodes = ChapterFiles::CreateListeNodeFromLPto(EmptyLevels(2));
    // 230.25 has an exact float form and 0.1f has not. The file must say 0.1, without the digits a
    // double would show, and still give the same float when read.
    nodes[1].m_IcoPosition = {230.25f, 0.1f};
    ChapterFiles::SaveNodeFile(folder, nodes, "Images/fond/Fond1", "");
    EXPECT_EQ(Read(folder / "MenuLvl.txt"),
              R"({"Fond":"Images/fond/Fond1","Foreground":"","NbrLevel":2,"ListLevel":{)"
              R"("Lvl_0":{"Lvl_index":0,"NodesNext":[1],"NodesPrec":[],"Pos":[150,150]},)"
              R"("Lvl_1":{"Lvl_index":1,"NodesNext":[],"NodesPrec":[0],"Pos":[230.25,0.1]}}})");

    const std::optional<ChapterMap> map = ChapterFiles::LoadFile(folder);
    EXPECT_EQ(map->nodes[1].m_IcoPosition, nodes[1].m_IcoPosition);
    // The file links nodes by index. After loading, the links are pointers into the loaded list
    // itself, so they are compared with the addresses of its elements.
    EXPECT_THAT(map->nodes[0].m_LNodesNext, ElementsAre(&map->nodes[1]));
}

// A row holds nine nodes, 80 apart, from 150 to 790. Node 9 lies 200 below node 8 instead of back
// at the left, and node 17 ends the second row under node 0.
TEST_F(Chapters, AMapsRowsRunToAndFro) {
    const levels::LvlNodes nodes = ChapterFiles::CreateListeNodeFromLPto(EmptyLevels(18));
    EXPECT_EQ(nodes[8].m_IcoPosition, engine::Vector2(790, 150));
    EXPECT_EQ(nodes[9].m_IcoPosition, engine::Vector2(790, 350));
    EXPECT_EQ(nodes[17].m_IcoPosition, engine::Vector2(150, 350));
    EXPECT_THAT(nodes[8].m_LNodesNext, ElementsAre(&nodes[9]));
}

TEST_F(Chapters, ALevelFileIsIndentedAndCountsItsStars) {
    const fs::path folder = ChapterFiles::FolderOf("07");
    LevelList levels = EmptyLevels(3);
    levels[0]->m_ShowStarNbCoup = false;
    // A level gives three stars less one for each of these switches that is off: 2 for the first,
    // 1 for this one and 3 for the last, which makes the 6 in the file.
    levels[1]->m_ShowStarNbCoup = levels[1]->m_ShowStarYum = false;
    ChapterFiles::SaveAndGenerateFiles(folder, levels, "", "");
    const std::string text = Read(folder / "ChapterData.txt");
    EXPECT_THAT(text,
                testing::StartsWith("{\n\t\"chapterId\":\"07\",\n\t\"nbStarMax\":6,\n\t\"levels\":[\n\t\t{\n\t\t\t"
                                    "\"levelId\":\"0\",\n\t\t\t\"config\":{\n"));
    // Both files are also written to the extern data folder, where the chapter's name becomes part
    // of the file name to keep chapters apart.
    EXPECT_EQ(Read(gui::FileUtility::GetExternDataPath() / "Chapter07.txt"), text);
    EXPECT_EQ(Read(gui::FileUtility::GetExternDataPath() / "MenuLevel07.txt"), Read(folder / "MenuLvl.txt"));
    EXPECT_EQ(ChapterFiles::ComputeLvlPtoListFromChapter(folder).size(), 3);
}

TEST_F(Chapters, NoNameLeadsOutOfTheirFolder) {
    // An empty name or "." would mean the root of all chapters, which a later delete would then
    // remove. An absolute path such as "/tmp" would replace the root when joined to it.
    for (const char* name : {"", ".", "..", "../01", "a/b", "/tmp"}) {
        EXPECT_THROW(ChapterFiles::FolderOf(name), engine::ArgumentError) << name;
    }
}

// --- The open chapter

TEST_F(Chapters, NewOnesTakeTheFirstFreeNumber) {
    // The gap at 03 is filled first. After that 04 is in the way, so the five calls in the loop
    // take 05 to 09 and the next one gets 10.
    for (const char* name : {"01", "02", "04"}) engine::Files::CreateFolders(ChapterFiles::FolderOf(name));
    EXPECT_EQ(OpenChapter::New(), "03");
    EXPECT_EQ(OpenChapter::m_DataChapterPath, ChapterFiles::FolderOf("03"));
    for (int number = 5; number < 10; ++number) OpenChapter::New();
    EXPECT_EQ(OpenChapter::New(), "10");
    EXPECT_EQ(ChapterFiles::ComputeLvlPtoListFromChapter(OpenChapter::m_DataChapterPath).size(), 0);
}

TEST_F(Chapters, ACopyIsAChapterOfItsOwn) {
    const std::string name = OpenChapter::New();
    OpenChapter::m_LPto = EmptyLevels(2);
    OpenChapter::m_ForegroundName = "Images/MenuLevel/Clouds";
    OpenChapter::SaveAndGenerateFiles();
    // A file the editor knows nothing of. The copy is one of the folder, so this has to come along
    // too.
    WriteSafely(OpenChapter::m_DataChapterPath / "Notes.txt", "mine");

    const std::string copy = OpenChapter::Duplicate(name);
    EXPECT_EQ(OpenChapter::m_LPto.size(), 2);
    EXPECT_EQ(OpenChapter::m_ForegroundName, "Images/MenuLevel/Clouds");
    EXPECT_EQ(Read(OpenChapter::m_DataChapterPath / "Notes.txt"), "mine");
    // The copied file said "01". The id must follow the new folder, or two chapters would claim to
    // be the same one.
    EXPECT_THAT(Read(OpenChapter::m_DataChapterPath / "ChapterData.txt"), HasSubstr("\"chapterId\":\"02\""));

    // Deleting the chapter that is open also closes it, so that a later save cannot bring its
    // folder back.
    OpenChapter::Delete(copy);
    EXPECT_FALSE(OpenChapter::IsOpen());
    EXPECT_THAT(ChapterFiles::FolderNames(ChapterFiles::Root()), ElementsAre(name));
}

TEST_F(Chapters, ABrokenFileIsNamedAndNeverOverwritten) {
    // In turn: an empty file, a level without its id, a chapter without levels, JSON that is cut
    // off, and a map node that lacks some of its fields.
    const std::pair<const char*, const char*> faults[]{
        {"ChapterData.txt", ""},
        {"ChapterData.txt", R"({"levels": [{"config": {}}]})"},
        {"ChapterData.txt", R"({"chapterId": "01"})"},
        {"MenuLvl.txt", "{"},
        {"MenuLvl.txt", R"({"ListLevel": {"Lvl_0": {"Lvl_index": 0, "NodesNext": []}}})"},
    };
    for (const auto& [file, content] : faults) {
        const std::string name = OpenChapter::New();
        OpenChapter::m_LPto = EmptyLevels(1);
        OpenChapter::SaveAndGenerateFiles();
        const fs::path path = OpenChapter::m_DataChapterPath / file;
        WriteSafely(path, content);

        // The plus signs turn both lambdas into plain function pointers, as a list in a loop needs
        // elements of one type.
        for (const auto open : {+[](const std::string& broken) { OpenChapter::Open(broken); },
                                +[](const std::string& broken) { OpenChapter::Duplicate(broken); }}) {
            // Gives the editor a level in memory, so that the save below would have something to
            // write if the failed opening left the chapter open.
            OpenChapter::m_LPto = EmptyLevels(1);
            try {
                open(name);
                ADD_FAILURE() << file << content;
            } catch (const engine::FormatError& error) {
                EXPECT_THAT(error.what(), HasSubstr(file));
            }
            // Saving after the failure must leave the broken file as it is, since a designer may
            // still want to repair it by hand.
            OpenChapter::SaveAndGenerateFiles();
            EXPECT_EQ(Read(path), content);
        }
    }
}

// What is written is more than what was read: the editor spells out all defaults.
void ExpectHolds(const engine::Json& saved, const engine::Json& original, const std::string& place) {
    for (const auto& [key, value] : original.items()) {
        // A key that is missing from the saved file comes back as null and so differs from its old
        // value. Keys that only the saved file has are not looked at, and the rules are left out.
        if (key != "rules") EXPECT_EQ(saved.value(key, engine::Json()), value) << place << key;
    }
}

TEST_F(Chapters, AShippedOneIsSavedAsItWasOpened) {
    levels::LevelBundleManager2 bundles;
    for (const std::string& key : bundles.GetLevelBundleKeys()) {
        for (const std::string& path : engine::Resources::List(bundles.FolderOf(key))) {
            // Names ending in "Bk" lie beside the chapters but are not level files.
            if (!engine::Contains(path, "/Chapter") || path.ends_with("Bk")) continue;
            const std::string text = *engine::Resources::LoadText(path);
            WriteSafely(ChapterFiles::FolderOf("01") / "ChapterData.txt", text);
            OpenChapter::Open("01");
            OpenChapter::SaveAndGenerateFiles();

            const engine::Json original = engine::ParseJson(text)["levels"];
            const engine::Json saved = engine::ParseJson(Read(OpenChapter::m_DataChapterPath / "ChapterData.txt"));
            // The loop below takes levels by index from both lists, so a different count has to
            // end the test here.
            ASSERT_EQ(saved["levels"].size(), original.size());
            for (std::size_t i = 0; i < original.size(); ++i) {
                ExpectHolds(saved["levels"][i]["config"], original[i]["config"], path + " " + std::to_string(i) + " ");
            }
        }
    }
}

TEST_F(Chapters, AllEquationsOfTheGameFillAList) {
    const std::string list = Read(GenerateFileEquationListe());
    EXPECT_THAT(list, testing::StartsWith("Chapitre :01\n\n Eqt 1\t:\tx+0=a\n Deck : \n Best Solution : (a)\n"
                                          " Nbr coups : 1\n\n\n Eqt 2\t:\t"));
    // Chapters are parted by an empty line and numbered with two digits, up to the tenth.
    EXPECT_THAT(list, HasSubstr("\n\nChapitre :10\n"));
}

// The ids are new, and with them the levels at which a chapter's creature grows. All else is as it was.
TEST(SavedChapters, AreWonByTheirRecordings) {
    test::TestApp app({.framesPerSecond = 15});
    for (int number = 1; number <= 10; ++number) {
        const std::string name = fmt::format("Chapter{:02}", number);
        // Each chapter makes the whole trip: the game's text into a folder, through the editor and
        // out again. The saved text then takes the place of the resource, which has to be done
        // before the scene starts and loads it.
        WriteSafely(ChapterFiles::FolderOf(name) / "ChapterData.txt", *engine::Resources::LoadText("LevelCV2/" + name));
        OpenChapter::Open(name);
        OpenChapter::SaveAndGenerateFiles();
        app.AddResource(fmt::format("LevelCV2/{}.txt", name), Read(ChapterFiles::FolderOf(name) / "ChapterData.txt"));
    }
    engine::CommandLine::Read(std::vector<std::string>{"-executeMethod"});
    app.Start("ScPlayAllHelp");
    // The scene ends the program by itself when it is through; the number is only the limit for
    // one that hangs. The exit code tells whether the recordings won.
    EXPECT_TRUE(app.RunUntil(engine::Application::IsQuitting, 7200));
    EXPECT_EQ(engine::Application::ExitCode(), 0);
    EXPECT_THAT(app.TakeErrors(), ElementsAre(HasSubstr("ScProfile3")));
}

}  // namespace
}  // namespace leveltools
