#include "engine/canvas/Stage.h"
#include "engine/graphics/text/TextLayout.h"

namespace {

using namespace engine;
using namespace engine::ui;
using test::kPlainText;
using test::Stage;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr TextStyle kShrinking{.size = 20, .shrinksTo = 0.5f, .leastSize = 14};
constexpr const char* kSentence = "Get the box alone on its side";

Node Words(const TextStyle& style, std::string text) {
    return Text("Words", style).Says(std::move(text)).At(kCenter);
}

TEST(Label, WrapsAndGrowsBeforeItShrinks) {
    Stage stage({Words(kShrinking, kSentence).Width(150)});
    Label& label = stage.Get<Label>("Words");
    EXPECT_EQ(label.UsedSize(), 20);
    EXPECT_EQ(label.GetRect().Height(), 2 * 25);

    label.GetRect().SetSize(230, 25);
    EXPECT_THAT(label.Lines(), ElementsAre(kSentence));
    EXPECT_LT(label.UsedSize(), 20);

    label.SetText("");
    label.GetRect().SetHeight(kFit);
    EXPECT_EQ(label.GetRect().Height(), 0);
}

TEST(Label, BestFitTakesTheLargestSizeThatFits) {
    Stage stage({Words(kPlainText, kSentence).Size(200, 90).BestFit(8, 1000)}, {.width = 1920, .height = 1080});
    Label& label = stage.Get<Label>("Words");
    const float used = label.UsedSize();
    EXPECT_THAT(label.Faults(), IsEmpty());
    label.SetBestFit(8, used);
    EXPECT_EQ(label.UsedSize(), used);
    label.SetBestFit(used + 1, used + 1);
    EXPECT_THAT(label.Faults(), ElementsAre("is cut off"));
}

TEST(Label, ANameShrinksAndThenEndsInAnEllipsis) {
    Stage stage({Words(kShrinking, "Anne-Charlotte de la Tour").Width(100).Ellipsis()});
    Label& label = stage.Get<Label>("Words");
    EXPECT_EQ(label.UsedSize(), 14);
    EXPECT_THAT(label.Lines(), ElementsAre(testing::EndsWith("…")));
    EXPECT_EQ(label.GetRect().Height(), 25);
    EXPECT_THAT(label.Faults(), IsEmpty());
}

TEST(Label, SaysWhatAReaderWouldStumbleOver) {
    const struct {
        Node words;
        const char* fault;
    } cases[] = {
        {Words(kShrinking, kSentence).Size(100, 25), "is cut off"},
        {Words(kShrinking, "Saavutettavuus").Width(60), "is broken inside a word"},
        {Words(kPlainText, "a\U000E0FFF"), "has letters that no font has: \U000E0FFF"},
        {Text("Words", kPlainText, "No.Such.Key"), "shows its key No.Such.Key"},
    };
    for (const auto& [words, fault] : cases) {
        Stage stage({words});
        EXPECT_THAT(stage.Get<Label>("Words").Faults(), ElementsAre(fault));
    }
}

TEST(Label, IsSetAtItsSizeOnTheScreen) {
    Stage stage({Words(kPlainText, "a<size=40>b</size>").Rich()}, {.width = 2048, .height = 1536});
    const auto drawn = [&] { return stage.Drawn().commands.back(); };
    EXPECT_EQ(drawn().layout->GetFont().Size(), 40);
    EXPECT_EQ(drawn().Bounds().height, 100);

    stage.Get<SceneObject>("Words").m_LocalScale = {1.5f, 1.5f, 1};
    stage.RunFrames(2);
    EXPECT_EQ(drawn().layout->GetFont().Size(), 60);
    EXPECT_NEAR(drawn().transform.xAxis.x, 1, 0.001);
    EXPECT_LT(Distance(drawn().Center(), {1024, 768}), 2);
}

TEST(Label, OfALongTextOnlyWhatIsSeenIsDrawn) {
    std::string text;
    for (int line = 1; line <= 500; ++line) text += std::to_string(line) + "\n";
    Stage stage({Stack("Page", {Words(kPlainText, text + "End").At(kBottom)}).Clipped()});
    EXPECT_LE(stage.Drawn().commands.size(), 3u);
    EXPECT_EQ(stage.Drawn().commands.back().layout->Lines().back(), "End");
    EXPECT_EQ(stage.Drawn().commands.back().Bounds().YMax(), 768);
}

}  // namespace
