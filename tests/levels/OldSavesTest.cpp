/*
 * Checks that save files in the first release's form can be loaded, understood as typed values and
 * written back without a changed byte. The constants hold whole files; the fixture writes one to
 * disk, loads it through a storage, asks for the value by key and type, and saves it again. Each
 * test then looks at a few fields, to show that the right numbers arrived and not only the right
 * text. The last test goes without files and feeds out-of-range numbers straight to the JSON
 * reader.
 */
#include <gmock/gmock.h>

#include "engine/core/Json.h"
#include "engine/files/Files.h"
#include "engine/support/TestBench.h"
#include "framework/persistence/FileBaseDataStorage.h"
#include "framework/persistence/Serializors.h"
#include "gui/app/AppStatus.h"
#include "levels/Progression.h"

namespace {

using namespace engine;
using namespace framework;

// Files as version 0.1 wrote them. Players have such files: never bring these up to date.
constexpr const char* kSettings =
    R"({"dataKeys":["AppStatus"],"dataValues":[1],"references":[{"id":1,"type":{"class":"AppStatus","namespace")"
    R"(:"Corvane.Duzavur.App","module":"Duzavur"},"data":{"language":"Basque","levelDesign":"Practice","showTut)"
    R"(orials":false,"musicVol":0.20999997854232788,"soundEffectVol":0.7099999785423279}}]})";

// The type named in the entry decides how it is read, not the key: here the key "AppStatus" holds
// a plain wrapped text.
constexpr const char* kText =
    R"({"dataKeys":["AppStatus"],"dataValues":[1],"references":[{"id":1,"type":{"class":"FileBaseDataStorage/St)"
    R"(ringWrapper","namespace":"OZRA.Persistence","module":"Duzavur"},"data":{"wrapped":"scribble"}}]})";

// In this form lockState 0 is won, 1 locked and 2 opened. Level "00" is won with two stars and
// "01" is open, so one complete level and two stars are expected below.
constexpr const char* kFirstLevelWon =
    R"({"dataKeys":["Progression"],"dataValues":[1],"references":[{"id":1,"type":{"class":"Progression","namesp)"
    R"(ace":"Corvane.Duzavur","module":"Duzavur"},"data":{"generation":0,"currentBundle":"AppCV2","bundles":[{")"
    R"(lockState":1,"name":"AppCV2","chapters":[{"index":0,"lastLevelWon":false,"levels":[{"name":"00","stars":)"
    R"(2,"lockState":0},{"name":"01","stars":0,"lockState":2},{"name":"10","stars":0,"lockState":1},{"name":"11)"
    R"(","stars":0,"lockState":1},{"name":"12","stars":0,"lockState":1},{"name":"20","stars":0,"lockState":1},{)"
    R"("name":"21","stars":0,"lockState":1},{"name":"30","stars":0,"lockState":1},{"name":"31","stars":0,"lockS)"
    R"(tate":1},{"name":"32","stars":0,"lockState":1},{"name":"40","stars":0,"lockState":1},{"name":"41","stars)"
    R"(":0,"lockState":1},{"name":"50","stars":0,"lockState":1},{"name":"51","stars":0,"lockState":1},{"name":")"
    R"(60","stars":0,"lockState":1},{"name":"61","stars":0,"lockState":1},{"name":"62","stars":0,"lockState":1})"
    R"(],"lockState":2},{"index":1,"lastLevelWon":false,"levels":[],"lockState":1},{"index":2,"lastLevelWon":fa)"
    R"(lse,"levels":[],"lockState":1},{"index":3,"lastLevelWon":false,"levels":[],"lockState":1},{"index":4,"la)"
    R"(stLevelWon":false,"levels":[],"lockState":1},{"index":5,"lastLevelWon":false,"levels":[],"lockState":1},)"
    R"({"index":6,"lastLevelWon":false,"levels":[],"lockState":1},{"index":7,"lastLevelWon":false,"levels":[],")"
    R"(lockState":1},{"index":8,"lastLevelWon":false,"levels":[],"lockState":1},{"index":9,"lastLevelWon":false)"
    R"(,"levels":[],"lockState":1}]}],"practiceUnlocked":false}}]})";

class OldSaves : public testing::Test {
protected:
    // Asking for the type shows that the value was understood, and not just carried along.
    template <class T>
    std::shared_ptr<T> ReadAndExpectTheSameBytesBack(const char* content, const std::string& key) {
        const std::filesystem::path path = bench.UserFolder() / "save.json";
        Files::WriteSafely(path, content);
        FileBaseStorageWithId store(serializer, path, "save");
        store.Load();
        auto value = store.Get<T>(key);
        // With the file gone, the text read afterwards can only be what Save wrote, not what was
        // put there at the start.
        std::filesystem::remove(path);
        store.Save();
        EXPECT_EQ(Files::Read(path), content);
        return value;
    }

    test::TestBench bench;
    JsonUtilitySerializor serializer;
};

TEST_F(OldSaves, TheSettingsStayByteForByte) {
    const auto status = ReadAndExpectTheSameBytesBack<gui::AppStatus>(kSettings, "AppStatus");
    EXPECT_EQ(status->language, "Basque");
    // The file's 0.20999997854232788 lies one float step below 0.21f, so an exact comparison would
    // fail here.
    EXPECT_FLOAT_EQ(status->musicVol, 0.21f);
}

TEST_F(OldSaves, ATextStaysByteForByte) {
    EXPECT_EQ(ReadAndExpectTheSameBytesBack<FileBaseDataStorage::StringWrapper>(kText, "AppStatus")->wrapped,
              "scribble");
}

TEST_F(OldSaves, TheProgressStaysByteForByte) {
    const auto progress = ReadAndExpectTheSameBytesBack<levels::Progression>(kFirstLevelWon, "Progression");
    EXPECT_EQ(progress->GetCompleteLevelCount(), 1);
    EXPECT_EQ(progress->GetOrCreateBundle().Stars(), 2);
}

// Stars are held between 0 and 3, so the four levels add up to 8 where the raw numbers would
// overflow an int.
TEST(DamagedSaves, NumbersThatWouldOverflowAreBroughtIntoRange) {
    auto progress = levels::Progression::FromJson(ParseJson(R"({"generation": 2147483647, "bundles": [{"chapters": [
        {"levels": [{"stars": 2147483647}, {"stars": 2147483647}, {"stars": -2147483648}, {"stars": 2}]}]}]})"));
    EXPECT_EQ(progress.bundles.front().Stars(), 3 + 3 + 0 + 2);
    // The generation has to stay below the largest int, because a reset adds one to it.
    EXPECT_LT(progress.generation, 2147483647);
}

}  // namespace
