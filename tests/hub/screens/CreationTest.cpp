// How a family gets a child: step by step, or with one tap.

#include <gmock/gmock.h>

#include "engine/canvas/Slider.h"
#include "engine/web/WebRequest.h"
#include "framework/views/SpinnerView.h"
#include "hub/profiles/ProfileExtensions.h"
#include "hub/screens/profiles/ProfileCreateSceneView.h"
#include "hub/support/Children.h"
#include "hub/support/HubBench.h"

namespace {

using namespace engine;
using namespace hub;
using profiles::ProfilePtr;
using testing::ElementsAre;
using testing::IsEmpty;

class CreationTest : public testing::Test {
protected:
    explicit CreationTest(std::vector<std::string> names = {"Anna"}) {
        const auto made = std::make_shared<test::Children>(std::move(names));
        family = made.get();
        bench.Manager().ProfileManager = {made, &made->list};
    }

    void Open() {
        Scenes::Load(ProfileCreateSceneView::kScene);
        bench.RunFor(0.5f);
        view = Scenes::FindComponent<ProfileCreateSceneView>();
        view->OnProfileCreated->Add(bench, [this](const ProfilePtr& child) { Note(child); });
    }
    void Note(const ProfilePtr& child) { created.push_back(child ? child->Nickname() : "nobody"); }
    float Progress() { return Scenes::FindComponent<Slider>()->Value(); }

    test::HubBench bench;
    // The manager's.
    test::Children* family = nullptr;
    Ref<ProfileCreateSceneView> view;
    std::vector<std::string> created;
};

TEST_F(CreationTest, WhichNamesAreRefusedAndWhy) {
    struct Row {
        std::string name;
        bool invalid;
        std::string title;
    };
    const Row rows[] = {
        {"Anna", true, "Anna already exists"},
        {"anna", false, ""},
        {"", true, ""},
        {std::string(20, 'a'), false, ""},
        {std::string(21, 'a'), true, ""},
        {"Jean-Luc", true, "This name can’t be used"},
        {"50£", true, "This name can’t be used"},
        {"Jean Luc", false, ""},
        {"Åse ★ 2+2*", false, ""},
    };
    for (const Row& row : rows) {
        EXPECT_EQ(ProfileCreateSceneView::IsNameInvalid(row.name), row.invalid) << row.name;
        ASSERT_EQ(bench.parent.QuestionCount(), row.title.empty() ? 0 : 1) << row.name;
        if (row.title.empty()) continue;
        EXPECT_EQ(bench.parent.Question().Text("title"), row.title);
        bench.parent.Answer(true);
    }
}

TEST_F(CreationTest, AChildIsMadeStepByStep) {
    Open();
    bench.Type("Nickname", "Jean-Luc");
    bench.Tap("Name/Next");
    // The parent is told once, although the field has been left and the button pressed.
    ASSERT_EQ(bench.parent.QuestionCount(), 1);
    bench.parent.Answer(true);
    EXPECT_EQ(Progress(), 1);

    bench.Type("Nickname", " Jean ");
    bench.PressKey(Key::Return);
    for (const char* age : {"", "0", "116"}) {
        bench.Type("Years", age);
        bench.Tap("Age/Next");
        EXPECT_EQ(Progress(), 2) << age;
    }
    bench.Tap("Back");
    EXPECT_EQ(Progress(), 1);
    bench.Tap("Name/Next");
    bench.Type("Years", "115");
    bench.Tap("Age/Next");
    EXPECT_EQ(Progress(), 3);

    bench.Tap("panda");
    EXPECT_TRUE(bench.Sees("panda/Highlight"));
    EXPECT_TRUE(bench.Sees("Busy"));
    bench.RunFor(1);
    EXPECT_FALSE(bench.Sees("Busy"));
    EXPECT_THAT(created, ElementsAre(" Jean "));
    const ProfilePtr child = family->list.Profiles().back();
    EXPECT_EQ(GetEmoteId(*child), "panda");
    EXPECT_EQ(GetAge(*child), 115);
}

// Nobody takes the screen away here.
TEST_F(CreationTest, TheLastStepMakesOneChildAndTriesAgainAfterAFailure) {
    Open();
    bench.Type("Nickname", "Zoe");
    bench.Tap("Name/Next");
    bench.Type("Years", "7");
    bench.Tap("Age/Next");
    family->failures["Zoe"] = AsExceptionPtr(WebError(WebError::Kind::Connection, "no way"));
    for (const char* picture : {"panda", "robot", "panda"}) {
        bench.Tap(picture);
        bench.RunFor(1);
        if (!std::exchange(family->failures, {}).empty()) bench.parent.Answer(true);
        bench.RunFrames();
    }
    EXPECT_THAT(created, ElementsAre("nobody", "Zoe"));
    bench.Tap("Back");
    EXPECT_EQ(Progress(), 2);
    bench.TakeErrors();
}

TEST_F(CreationTest, TheFirstStepLeadsBackAndWhatIsUnderWayGoesOn) {
    Open();
    ProfileCreateSceneView::CreateProfile("Zoe", 7, "panda", [this](const ProfilePtr& child) { Note(child); });
    bench.Manager().Spinner->SetVisible(false);
    bench.RunFor(0.1f);
    view->Back();
    bench.RunFor(1);
    EXPECT_FALSE(Scenes::Find(ProfileCreateSceneView::kScene));
    EXPECT_THAT(created, ElementsAre("Zoe"));
}

TEST_F(CreationTest, SkippingMakesNoSecondChild) {
    Open();
    EXPECT_FALSE(bench.Sees("Skip"));
    view->EnableSkipOption(true);
    bench.Tap("Skip");
    bench.RunFor(1);
    EXPECT_THAT(created, ElementsAre("Anna"));
    EXPECT_EQ(family->Names(), "Anna");
    EXPECT_THAT(bench.analytics->events, ElementsAre("Click Onboarding Skip Button app_name=duzavur"));
}

struct EmptyFamily : CreationTest {
    EmptyFamily() : CreationTest({}) {}
};

TEST_F(EmptyFamily, OneTapMakesAChildWithAUsualNameAndSomePicture) {
    for (int i = 0; i < 2; ++i) {
        ProfileCreateSceneView::CreateDefaultProfile([this](const ProfilePtr& child) { Note(child); });
    }
    bench.RunFor(3);
    EXPECT_THAT(created, ElementsAre("Player", "Player"));
    EXPECT_EQ(family->Names(), "Player");
    EXPECT_NE(GetEmoteId(*family->list.Profiles().front()), "");
}

TEST_F(EmptyFamily, TheProgramMayEndMeanwhile) {
    ProfileCreateSceneView::CreateDefaultProfile([this](const ProfilePtr& child) { Note(child); });
    bench.Restart();
    EXPECT_THAT(created, IsEmpty());
}

TEST_F(EmptyFamily, AFailureIsToldBeforeAnybodyHearsOfIt) {
    const auto create = [this] {
        ProfileCreateSceneView::CreateDefaultProfile([this](const ProfilePtr& child) { Note(child); });
        bench.RunFor(2);
    };
    family->failures["Player"] = AsExceptionPtr(WebError(WebError::Kind::Connection, "no way"));
    bench.isOnline = false;
    create();
    EXPECT_EQ(bench.parent.Question().Text("title"), "No internet connection");
    EXPECT_FALSE(bench.Sees("Busy"));
    EXPECT_THAT(created, IsEmpty());
    bench.parent.Answer(true);
    bench.RunFrames();
    EXPECT_THAT(created, ElementsAre("nobody"));
    bench.TakeErrors();
}

}  // namespace
