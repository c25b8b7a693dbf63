#include "engine/app/Application.h"
#include "engine/canvas/Stage.h"
#include "engine/canvas/TextField.h"
#include "engine/core/Errors.h"
#include "engine/core/Strings.h"

namespace {

using namespace engine;
using namespace engine::ui;
using namespace test;
using testing::HasSubstr;

Node Key(std::string name) {
    return Block(std::move(name), 100, 50).Clickable();
}

Node Field() {
    return Block("Name", 300, 56).At(kTop).With<TextField>();
}

TEST(CanvasProbe, ATapThatAPlayerCouldNotMakeFailsAndSaysWhy) {
    Stage stage({Stack("Menu", {Key("Ok"), Key("Far").Offset({2000, 0}), Key("Gone").Hidden(), Key("Faded").Alpha(0)}),
                 Stack("Dialog", {Stack("Panel", {Key("Ok")})})});
    const std::pair<const char*, const char*> cases[] = {
        {"Ok", "any of Canvas/Menu/Ok, Canvas/Dialog/Panel/Ok"},
        {"Menu/Ok", "lies under Canvas/Dialog/Panel/Ok"},
        {"Panel/Dialog/Ok", "Nothing called"},
        {"Gone", "Nothing called"},
        {"Faded", "Nothing called"},
        {"Far", "out of a finger's reach"},
    };
    for (const auto& each : cases) {
        EXPECT_THAT([&] { stage.Tap(each.first); }, testing::ThrowsMessage<MissingObjectError>(HasSubstr(each.second)));
    }
    stage.Tap("Dialog/Ok");
}

TEST(CanvasProbe, TypesInThePlaceOfWhatAFieldHolds) {
    Stage stage({Field()});
    stage.Type("Name", "Bob");
    stage.Type("Name", "Åse");
    EXPECT_EQ(stage.TextOf("Name"), "Åse");
}

TEST(CanvasProbe, AScriptWaitsForWhatItNames) {
    Stage stage({Field().Hidden()});
    stage.Finger() = ScriptedFinger::Parse("tap Name; type Zoë  B; key backspace; see Nothing");
    stage.RunFor(3);
    stage.Get<SceneObject>("Name").SetActive(true);
    stage.RunFor(1);
    EXPECT_EQ(stage.TextOf("Name"), "Zoë  ");
    EXPECT_THAT([&] { stage.RunFinger(); }, testing::ThrowsMessage<MissingObjectError>(HasSubstr("Nothing")));
}

TEST(CanvasProbe, AScriptLeavesTheWindowAndComesBack) {
    TestBench bench;
    std::string story;
    Application::FocusChanged().Add(bench, [&](bool focused) { story += focused ? "back " : "gone "; });
    Application::PauseChanged().Add(bench, [&](bool) { story += Display::IsVisible() ? "shown " : "hidden "; });
    bench.Finger() = ScriptedFinger::Parse("away 1; minimise 1");
    bench.RunFinger();
    EXPECT_EQ(story, "gone back gone hidden shown back ");
}

TEST(ScreenFaults, NameWhatAPlayerWouldStumbleOver) {
    struct Case {
        const char* what;
        Nodes screen;
        const char* faults;
    };
    const Node small = Key("A").Height(40);
    const Node column = Column("Rows", {}, Nodes(30, Key("A")));
    const Node words = Text("A", kPlainText).Says("Several words in a row");
    const Case cases[] = {
        {"too small", {small}, "A is only 100 x 40"},
        {"overlapping", {Key("A"), Key("B").Offset({99 - 10, 0})}, "A overlaps B"},
        {"one exactly on the other", {Key("A"), Key("B")}, "A overlaps B"},
        {"side by side", {Row("Row", {}, {Key("A"), Key("B")})}, ""},
        {"one in the other", {Key("A").Add({Key("B")})}, ""},
        {"on a backdrop", {Block("Back").Clickable().Surface(), Key("A")}, ""},
        {"behind a backdrop", {small, Block("Back").Clickable().Surface(), Key("B")}, ""},
        {"behind a nearer canvas", {Layer("Dialog", depth::kDialog, {Block("Back")}), small}, ""},
        {"off the screen", {Key("A").At(kRight, {5, 0})}, "A is not all in reach"},
        {"cut by a clip", {Stack("Hole", {Key("A")}).Size(80, 80).Clipped()}, "Hole/A is not all in reach"},
        {"scrolled away", {Scroll("List", column).Size(100, 200), Key("B").Offset({0, -130})}, ""},
        {"too wide for its list", {Scroll("L", Key("A")).Size(80, 40)}, "L/Viewport/A is not all in reach"},
        {"a text cut off", {Node(words).Size(100, 20)}, "A is cut off"},
        {"a text off the screen", {Node(words).At(kTop, {0, 10})}, "A leaves the screen"},
    };
    for (const Case& each : cases) {
        EXPECT_EQ(ReplaceAll(Join(Stage(each.screen).ScreenFaults(), "; "), "Canvas/", ""), each.faults) << each.what;
    }
}

}  // namespace
