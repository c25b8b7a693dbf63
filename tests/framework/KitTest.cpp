#include "framework/kit/Kit.h"

#include "engine/canvas/Stage.h"
#include "engine/graphics/Texture.h"

namespace {

using namespace engine;
using namespace framework::kit;
using test::Stage;

std::string PictureOf(const Stage& stage, std::string_view path) {
    return stage.Get<Picture>(path).GetTexture()->Name();
}

TEST(Kit, AButtonSinksUnderTheFingerAndIsFlatAndGreyWhileOff) {
    Stage stage({WordButton("Ok", Tone::Tinted).Says("OK").Tint(kStop).At(kCenter)});
    const float wordsAtRest = stage.Box("Ok/Label").y;
    stage.Press(stage.Box("Ok").Center());
    EXPECT_EQ(PictureOf(stage, "Ok"), "ButtonWhitePressed");
    EXPECT_EQ(stage.Box("Ok/Label").y, wordsAtRest + 4);
    stage.Release();

    const DrawList on = stage.Drawn();
    stage.Get<Button>("Ok").SetInteractable(false);
    stage.RunFrames();
    EXPECT_EQ(stage.Drawn().Pictures("ButtonOff").front().color, Color::White());
    EXPECT_EQ(stage.Drawn().FindText("OK")->color, kQuiet);
    stage.Get<Button>("Ok").SetInteractable(true);
    stage.RunFrames();
    EXPECT_EQ(stage.Drawn(), on);
}

TEST(Kit, AButtonsWordsFollowItsHeightInEachShape) {
    Stage stage({PrimaryButton("Next").Says("Next").At(kCenter).Height(72).Or(Upright().Height(56))});
    EXPECT_EQ(stage.Get<Label>("Next/Label").UsedSize(), kTitle.size);
    stage.Resize(375, 667);
    EXPECT_EQ(stage.Get<Label>("Next/Label").UsedSize(), kLabel.uprightSize);
}

TEST(Kit, WordsThatFindAButtonTooNarrowShrinkBeforeTheyTouchItsRim) {
    Stage stage({PrimaryButton("LogIn", {}, "Icons/Login").Says("Se connecter").At(kCenter).Width(209)});
    EXPECT_THAT(stage.Get<Label>("LogIn/Label").Lines(), testing::SizeIs(1));
}

TEST(Kit, EveryMotionLeavesItsObjectAsItFoundIt) {
    for (const auto motion : {PopIn, GrowIn, GrowOpen, Bounce}) {
        Stage stage({Icon("Mascot", "School/Mascot").At(kBottom, {0, 36}).Do(Blink)});
        SceneObject& mascot = stage.Get<SceneObject>("Mascot");
        const DrawList atRest = stage.Drawn();
        for (const bool isInterrupted : {false, true}) {
            motion(mascot);
            stage.RunFrames(8);
            EXPECT_NE(stage.Drawn(), atRest);
            motion(mascot);
            stage.RunFor(isInterrupted ? 0.15f : 1.3f);
            if (isInterrupted) mascot.SetActive(false);
            mascot.SetActive(true);
            stage.RunFrames();
            EXPECT_EQ(stage.Drawn(), atRest);
        }
    }
}

TEST(Kit, AnAvatarThatIsChangedInMidBlinkStaysChanged) {
    Stage stage({Icon("Avatar", "Avatars/panda").Do(Blink)});
    ASSERT_TRUE(stage.RunUntil([&] { return PictureOf(stage, "Avatar") == "pandaBlink"; }, 6));
    stage.Get<Picture>("Avatar").SetPicture("Avatars/sheep");
    stage.RunFor(1);
    EXPECT_EQ(PictureOf(stage, "Avatar"), "sheep");
}

TEST(FocusRing, WorksAScreenByKeysAndStaysInADialog) {
    Stage stage({Column("Page", {}, {PaperButton("Back"), SliderBar("Rate"), Field("Name"), PrimaryButton("Quit")}),
                 Stack("Ask", {Backdrop("Overlay"), Sheet("Sheet", 500, {YesButton("Yes"), NoButton("No")})}).Hidden(),
                 FocusRing::Layer()});
    SceneObject& dialog = stage.Get<SceneObject>("Ask");
    stage.Get<Button>("Page/Quit").onClick.Add(stage, [&] { dialog.SetActive(true); });
    stage.Get<Button>("Ask/Sheet/No").onClick.Add(stage, [&] { dialog.SetActive(false); });
    EXPECT_FALSE(stage.Drawn().HasPicture("FocusRing"));

    const std::pair<Key, const char*> steps[] = {
        {Key::Tab, "Quit"},   {Key::Return, "No"}, {Key::Tab, "Yes"},  {Key::Down, "No"},
        {Key::Space, "Quit"}, {Key::Down, "Back"}, {Key::Tab, "Rate"}, {Key::Right, "Rate"},
        {Key::Tab, "Name"},   {Key::Left, "Name"}, {Key::Tab, "Quit"},
    };
    for (const auto& [key, target] : steps) {
        stage.PressKey(key);
        stage.RunFrames();
        EXPECT_EQ(stage.Get<FocusRing>("FocusRing").Target()->Object().Name(), target);
    }
    EXPECT_FLOAT_EQ(stage.Get<Slider>("Page/Rate").Value(), 0.1f);
    EXPECT_TRUE(stage.Drawn().HasPicture("FocusRing"));
    stage.Tap("Back");
    EXPECT_FALSE(stage.Drawn().HasPicture("FocusRing"));
}

TEST(FocusRing, TheReturnThatEndsAFieldPressesNothingElse) {
    Stage stage({Column("Page", {}, {PrimaryButton("Quit"), Field("Name")}), FocusRing::Layer()});
    int clicks = 0;
    stage.Get<Button>("Page/Quit").onClick.Add(stage, [&] { ++clicks; });
    stage.Get<TextField>("Page/Name").onSubmit.Add(stage, [&](const std::string&) {
        stage.Get<SceneObject>("Page/Name").SetActive(false);
    });
    for (const Key key : {Key::Tab, Key::Tab, Key::Return}) stage.PressKey(key);
    EXPECT_FALSE(stage.Sees("Name"));
    EXPECT_EQ(clicks, 0);
    stage.PressKey(Key::Return);
    EXPECT_EQ(clicks, 1);
}

TEST(FocusRing, GoesToTheNextScreensFirstControlUnlessItIsMovedMeanwhile) {
    for (const bool isMoved : {false, true}) {
        Stage stage({Row("Corner", {}, {PaperButton("Language"), PaperButton("Menu")}).At(kTopLeft),
                     PrimaryButton("Student").At(kCenter), PrimaryButton("Play").At(kCenter).Hidden(),
                     FocusRing::Layer()});
        stage.PressKey(Key::Tab);
        stage.Get<SceneObject>("Student").SetActive(false);
        stage.RunFrames(5);
        if (isMoved) stage.PressKey(Key::Tab);
        stage.Get<SceneObject>("Play").SetActive(true);
        stage.RunFrames(2);
        EXPECT_EQ(stage.Get<FocusRing>("FocusRing").Target()->Object().Name(), isMoved ? "Menu" : "Play");
    }
}

}  // namespace
