#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/ITextSource.h"
#include "engine/canvas/Slider.h"
#include "engine/canvas/Stage.h"
#include "engine/canvas/Tween.h"
#include "engine/container/Container.h"
#include "engine/tasks/Debounced.h"

namespace {

using namespace engine;
using namespace engine::ui;
using namespace test;
using testing::ElementsAre;
using testing::FloatNear;

TEST(Tween, RunsFromNothingToExactlyOneUnlessAnotherTakesItsPlace) {
    TestBench bench({.framesPerSecond = 10});
    std::vector<float> steps;
    const auto note = [&](float t) { steps.push_back(t); };
    Tween tween(bench, 0.25f, Easing::QuadEaseIn, note);
    const Task<> done = tween.Done();
    bench.RunFor(1);
    EXPECT_THAT(std::exchange(steps, {}), ElementsAre(0, FloatNear(0.16f, 1e-4f), FloatNear(0.64f, 1e-4f), 1));
    EXPECT_TRUE(done.IsDone());

    tween = Tween(bench, 5, Easing::Linear, note);
    tween = Tween(bench, 0, Easing::Linear, note);
    bench.RunFor(1);
    EXPECT_THAT(steps, ElementsAre(0, 1));
}

class CanvasAnimator : public testing::Test {
protected:
    AnimationClip Clip(float& shown, bool loops = false) {
        return {.seconds = 1,
                .pose = [&shown](SceneObject&, float t) { shown = t; },
                .loops = loops,
                .onEnd = [this] { ++ends; }};
    }

    float open = -1, first = -1, second = -1;
    int ends = 0;
    Stage stage{{Stack("A")
                     .Animate("open", Clip(open))
                     .Animate("emote.1", Clip(first, true))
                     .Animate("emote.2", Clip(second))}};
    Animator& animator = stage.Get<Animator>("A");
};

TEST_F(CanvasAnimator, ABoolTurnsRoundWhereItStands) {
    animator.SetBool("open", true);
    stage.RunFor(0.6f);
    animator.SetBool("open", false);
    EXPECT_NEAR(animator.RemainingSeconds(), 0.6f, 0.01f);
    stage.RunFor(0.2f);
    EXPECT_NEAR(open, 0.4f, 0.01f);
    stage.RunFor(2);
    EXPECT_EQ(open, 0);

    animator.JumpToBool("open", true);
    EXPECT_EQ(open, 1);
    stage.RunFor(2);
    EXPECT_EQ(ends, 1);
}

TEST_F(CanvasAnimator, ANumberPicksOneClipAndATriggerStartsAfresh) {
    animator.SetInteger("emote", 1);
    stage.RunFor(1.5f);
    EXPECT_NEAR(first, 0.5f, 0.01f);
    animator.SetInteger("emote", 2);
    animator.SetTrigger("unknown");
    stage.RunFor(1.5f);
    EXPECT_EQ(first, 0);
    EXPECT_EQ(second, 1);
    animator.SetTrigger("emote.2");
    EXPECT_EQ(second, 0);
}

// Slides a list in by a tween, while a clip turns a part of it. Its width follows a slider that has come to rest.
class Entrance : public Component {
public:
    Node Tree() {
        const Nodes rows(12, Block("Row", {}, 100).Clickable());
        const auto turn = [](SceneObject& wheel, float t) { wheel.m_LocalRotation = 360 * t; };
        return Row("Entrance", {},
                   {Scroll("List", Column("Rows", {}, rows)).Grow().Into(m_List),
                    Block("Rate").Grow().With<Slider>().Into(m_Rate),
                    Block("Wheel", 9, 9).Animate("turn", {1, turn, Easing::Linear, true, true})});
    }

private:
    void Start() override {
        Tween(*this, 0.3f, Easing::BackEaseOut, [this](float t) { m_List->SetOffset({0, 50 - 50 * t}); });
        m_Rate->onValueChanged.Add(*this, Debounced(*this, 0.1f, [this](float rate) { m_List->SetWidth(100 * rate); }));
    }

    Ref<CanvasRect> m_List;
    Ref<Slider> m_Rate;
};

TEST(CanvasLifetime, ACanvasMayOutliveTheSceneThatGaveItItsTexts) {
    struct Texts : ITextSource {
        std::optional<std::string> FindText(std::string_view) const override { return words; }
        Event<>& TextsChanged() override { return changed; }

        std::string words = "Please wait";
        Event<> changed;
    };
    const SceneEntry entry{"Screen", [](Scene& scene) {
                               scene.SetContainer(std::make_shared<Container>());
                               scene.GetContainer()->Bind<Texts>().As<ITextSource>();
                           }};
    TestBench bench;
    Scene& scene = Scenes::Load("Screen");
    Mount(Layer("Cover", depth::kSpinner, {Text("Words", kPlainText, "Wait")}), scene).KeepAcrossScenes();
    Scenes::Unload(scene);
    bench.RunFrames();
    EXPECT_EQ(bench.TextOf("Words"), "Please wait");
}

TEST(CanvasLifetime, ASceneMayGoAtEveryFrameOfATweenADragAndADebounce) {
    const SceneEntry entry{"Screen", [](Scene& scene) {
                               Mount(Layer("Canvas", depth::kHostScreen, {Embed<Entrance>("Entrance")}), scene);
                           }};
    TestBench bench;
    for (const float x : {200.0f, 800.0f}) {
        for (int frames = 1; frames <= 30; ++frames) {
            Scene& scene = Scenes::Load("Screen");
            bench.Finger().Press({x, 600}).MoveTo({x + 20, 200}, 0.3f).Release();
            bench.RunFrames(frames);
            Scenes::Unload(scene);
            do {
                bench.RunFrames();
                ASSERT_FALSE(Input::MouseButton() || Input::MouseButtonUp()) << "the finger stays captured";
            } while (!bench.Finger().IsDone());
            bench.RunFor(0.15f);
            ASSERT_TRUE(bench.Drawn().commands.empty());
        }
    }
}

}  // namespace
