/*
 * Exercises the recorder that samples the mouse controller's current event into a list, turns the
 * list into JSON text and reads it back. Some tests set the mouse fields by hand to probe the
 * sampling rule. Others play real gestures on a table, whose level owns a recorder of its own. In
 * both, StartRecord comes first and already takes one sample. The text side covers exact format,
 * scaling to the screen, refusal of malformed input, and the paths of saved and shipped
 * recordings.
 */
#include "play/replay/LevelRecorder.h"

#include <gtest/gtest.h>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Resources.h"
#include "engine/core/Strings.h"
#include "play/support/MoveTable.h"

namespace play {
namespace {

using namespace engine;
using gui::MouseController;
using State = MouseController::State;
using Type = MouseController::Type;

// The dump in the format test is compared with this text character by character, so key order and
// number style matter here.
constexpr const char* kOneEvent =
    R"([{"State":"Draging","Type":"DragMove","PosX":100.0,"PosY":400.0,"StartPosX":8.0,"StartPosY":16.0,)"
    R"("Time":0.5,"RecordTime":0.75,"DoEmit":true}])";

TEST(LevelRecorder, DropsOnlySamplesThatRepeatTheLastOne) {
    struct Case {
        Type first;
        Type second;
        State state;
        bool isEmitted;
        float secondsLater;
        bool isKept;
    };
    // Neighbouring rows isolate one reason to keep a sample. The first two differ in time alone: a
    // drag repeated after 0.02 s is dropped, after 0.06 s it is kept. A new type is kept even
    // after 0.01 s, and so is a click that is emitted or has another state.
    const Case cases[] = {
        {Type::DragMove, Type::DragMove, State::Draging, true, 0.02f, false},
        {Type::DragMove, Type::DragMove, State::Draging, true, 0.06f, true},
        {Type::DragMove, Type::DragEnd, State::Waiting, true, 0.01f, true},
        {Type::Clic, Type::Clic, State::Waiting, false, 0.02f, false},
        {Type::Clic, Type::Clic, State::Waiting, true, 0.02f, true},
        {Type::Clic, Type::Clic, State::AfterClic, false, 0.02f, true},
    };
    const test::TestBench bench;
    for (const Case& each : cases) {
        MouseController mouse;
        LevelRecorder recorder{mouse};
        mouse.CurrentEvt().m_Type = each.first;
        // Takes the first sample itself, which is why a dropped second one leaves a size of 1 and
        // not 0.
        recorder.StartRecord();

        mouse.CurrentEvt().m_Type = each.second;
        mouse.CurrentEvt().m_State = each.state;
        mouse.CurrentEvt().m_RecordTime = each.secondsLater;
        mouse.m_DoEmit = each.isEmitted;
        recorder.Record();
        // The row number comes from pointer subtraction, which works because the loop binds each
        // row by reference.
        EXPECT_EQ(recorder.Recorded().size(), each.isKept ? 2U : 1U) << "case " << &each - cases;
    }
}

TEST(LevelRecorder, AGameReadsBackAsItWasRecorded) {
    test::MoveTable table{{"x + a + -a = 2", "XMinusX"}};
    LevelRecorder& recorder = table.Level().m_Recoder;
    recorder.StartRecord();
    table.Drag("a", "-a");
    // Guards the call to front() and makes sure that the round trip covers a real series of
    // samples.
    ASSERT_GT(recorder.Recorded().size(), 10U);
    EXPECT_NEAR(recorder.Recorded().front().m_RecordTime, 0, 0.02);
    // The samples must come back equal, so the text has to carry every compared field without
    // loss.
    EXPECT_EQ(LevelRecorder::Load_LL(recorder.ToText()), recorder.Recorded());
}

TEST(LevelRecorder, AGestureThatTheLevelDidNotHearIsRecordedAsSilence) {
    test::MoveTable table{{"x + 0 = 2", "Kill0"}};
    table.Level().m_Recoder.StartRecord();
    table.Level().EnterActionRunning();
    table.Level().countPassActionRunning = -60;
    table.Tap("0");
    // Proves that the tap went unheard; had Kill0 worked, the silent samples below would mean
    // nothing.
    ASSERT_EQ(table.Equation(), "x + 0 = 2");
    for (const auto& info : table.Level().m_Recoder.Recorded()) EXPECT_FALSE(info.m_DoEmit);
}

TEST(LevelRecorder, KeepsItsFileFormatAndScalesPlacesToTheScreen) {
    const test::MoveTable table{{"x = 2"}, {.width = 1920, .height = 1080}};
    LevelRecorder::InputInfo info = LevelRecorder::Load_LL(kOneEvent).at(0);
    // On this screen y shrinks by 0.75 and x stays: 400 becomes 300 and 16 becomes 12.
    EXPECT_EQ(info.m_Pos, Vector2(100, 300));
    EXPECT_EQ(info.m_StartPos, Vector2(8, 12));

    // ToJson writes positions as they stand, so the file's own y values go back in before the
    // comparison.
    info.m_Pos.y = 400;
    info.m_StartPos.y = 16;
    EXPECT_EQ(Json::array({info.ToJson()}).dump(), kOneEvent);
}

TEST(LevelRecorder, RefusesWhatIsNoRecording) {
    const test::TestBench bench;
    const std::string text = kOneEvent;
    // In order: no array, an element that is no object, text cut off inside the object, missing
    // keys (the replacement also hits StartPosY), and a number where a boolean belongs.
    for (const std::string& broken : {std::string("{}"), std::string("[7]"), text.substr(0, 40),
                                      ReplaceAll(text, "PosY", "Y"), ReplaceAll(text, "true", "1")}) {
        EXPECT_THROW(LevelRecorder::Load_LL(broken), FormatError) << broken;
    }
    // An unknown type name is no error, unlike the cases above; it reads as Clic.
    EXPECT_EQ(LevelRecorder::Load_LL(ReplaceAll(text, "DragMove", "Wave")).at(0).m_Type, Type::Clic);
}

TEST(LevelRecorder, SavesForTheDesignersIntoAFolderThatItMakes) {
    test::MoveTable table{{"x + 0 = 2", "Kill0"}};
    LevelRecorder& recorder = table.Level().m_Recoder;
    recorder.StartRecord();
    table.Tap("0");

    EXPECT_NO_THROW(recorder.Save("Ch01-Lvl0"));
    // The loader returns an optional, so this also fails if no file was found.
    EXPECT_EQ(LevelRecorder::LoadFromTarget("Ch01-Lvl0"), recorder.Recorded());
    EXPECT_TRUE(exists(table.Bench().UserFolder() / "Target/Records/Ch01-Lvl0.txt"));
}

TEST(LevelRecorder, KnowsWhereRecordingsLive) {
    // Chapters are counted from 0 and written from 1 with two digits, so 2 gives Ch03; the level
    // number is written unchanged. A leading "App" gives way to "Level".
    EXPECT_EQ(LevelRecorder::ShippedPath("Practice", 2, 12), "LevelPractice/Records/Ch03-Lvl12");
    EXPECT_EQ(LevelRecorder::ShippedPath("AppCV2", 11, 0), "LevelCV2/Records/Ch12-Lvl0");
    // A name that climbs out of the folder throws, whereas a recording that does not exist is
    // merely an empty optional.
    EXPECT_THROW(LevelRecorder::TargetPath("../../assets/Trad_en-US"), ArgumentError);
    EXPECT_FALSE(LevelRecorder::LoadFromTarget("Nothing").has_value());
}

}  // namespace
}  // namespace play
