/*
 * Puts views on a canvas in a scene of their own, switches them on and off, and checks what is
 * drawn, hit and heard while the bench steps time. Show loads the scene, lets a frame pass so that
 * the components start, and returns the one under test. From there SetVisible begins a change and
 * the frames that follow carry it on. Handlers, fades, toggles, compositors and spinners are all
 * driven this way.
 */
#include <gmock/gmock.h>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/scene/Scenes.h"
#include "engine/support/TestBench.h"
#include "framework/views/CanvasGroupViewAnimator.h"
#include "framework/views/Spinner.h"
#include "framework/views/SpinnerView.h"
#include "framework/views/ViewAnimator.h"
#include "framework/views/ViewColliderHandler.h"
#include "framework/views/ViewCompositor.h"
#include "framework/views/ViewSwitches.h"

namespace {

using namespace engine;
using namespace engine::ui;
using namespace framework;
using testing::ElementsAre;

constexpr Vector2 kMiddle{512, 384};

class Views : public testing::Test {
protected:
    // Alone on a canvas, in a scene of its own, and started.
    template <class T = View>
    T& Show(const Node& node) {
        SceneObject& canvas = Mount(Layer("Canvas", depth::kHostScreen, {node}), Scenes::Load("Empty"));
        bench.RunFrames();
        return *canvas.GetComponentInChildren<T>();
    }

    static Node Fading(float seconds) { return Embed<View>("Fading").Plate({}).With<CanvasGroupViewAnimator>(seconds); }

    // The view must carry a CanvasGroup, as the fading views and the spinner do.
    static float AlphaOf(const View& view) { return view.Object().GetComponent<CanvasGroup>()->alpha; }

    const SceneEntry empty{"Empty", [](Scene&) {}};
    test::TestBench bench;
};

TEST_F(Views, WithoutAHandlerTheObjectIsSwitchedAndOnlyARealChangeIsHeard) {
    View& view = Show(Embed<View>("Plain").Do(InvisibleOnStart));
    std::vector<bool> heard;
    view.OnVisibleChange().Add(bench, [&](IView& changed) { heard.push_back(changed.Visible()); });
    EXPECT_FALSE(view.Visible() || view.Object().IsActiveSelf());
    // The view starts hidden, so the first false and the second true change nothing: four calls,
    // but only two are heard.
    for (const bool visible : {false, true, true, false}) {
        view.SetVisible(visible);
        EXPECT_EQ(view.Object().IsActiveSelf(), visible);
    }
    EXPECT_THAT(heard, ElementsAre(true, false));
}

// Hands over to the base step, waits half a second and only then leaves its mark, so the story
// shows whether a view's own waits are kept.
struct SlowView : View {
    explicit SlowView(std::string* story) : story(*story) {}
    Routine SetVisibleAnimation(bool visible) override {
        co_yield View::SetVisibleAnimation(visible);
        co_yield WaitForSeconds{0.5f};
        story += "own ";
    }
    std::string& story;
};

struct SlowHandler : ViewHandler {
    explicit SlowHandler(std::string* story) : story(*story) {}
    Routine SetVisibleAnimation(bool) override {
        story += "first ";
        // As a handler's step this costs a single frame, whatever time it asks for.
        co_yield WaitForSeconds{2};
        story += "second ";
    }
    std::string& story;
};

TEST_F(Views, TheOwnStepKeepsItsWaitsAndThenHandlersAreSteppedOnceAFrame) {
    std::string story;
    View& view = Show(Embed<SlowView>("Slow", &story).With<SlowHandler>(&story));
    const Task<> replayed = view.SetVisibleAsync(true);
    // Just short of the half second that the view's own step waits.
    bench.RunFor(0.45f);
    EXPECT_EQ(story, "");
    // Stops at the first frame that writes anything. The own step ends and the handler begins
    // within that same frame, so both words are there.
    bench.RunUntil([&] { return !story.empty(); });
    EXPECT_EQ(story, "own first ");
    bench.RunFrames();
    EXPECT_EQ(story, "own first second ");
    EXPECT_TRUE(replayed.IsDone());
}

TEST_F(Views, HiddenAndShownAgainInMidFadeItEndsShown) {
    View& view = Show(Fading(0.4f));
    int changes = 0;
    view.OnVisibleChange().Add(bench, [&](IView&) { ++changes; });
    view.SetVisible(false);
    bench.RunFor(0.2f);
    EXPECT_NEAR(AlphaOf(view), 0.5f, 0.05f);

    // The fade turns round where it stands. Half of the alpha is missing, which takes 0.2 of the
    // 0.4 seconds, so 0.25 are enough.
    view.SetVisible(true);
    bench.RunFor(0.25f);
    EXPECT_EQ(AlphaOf(view), 1) << "half the way takes half the time";
    // A fade-out that was still running underneath would show itself in this second.
    bench.RunFor(1);
    EXPECT_EQ(AlphaOf(view), 1);
    EXPECT_EQ(changes, 2);
}

TEST_F(Views, OnceHiddenItStopsNoFingerEvenWithAFadeOfNoTime) {
    // A fade of no time, the same with a canvas of its own, and a collider that a handler
    // switches: each must let touches through within two frames of being hidden.
    for (const Node& node : {Fading(0), Fading(0).With<Canvas>(depth::kDialog),
                             Embed<View>("Unseen").With<BoxCollider>().With<ViewColliderHandler>()}) {
        View& view = Show(node);
        for (const bool visible : {false, true}) {
            view.SetVisible(visible);
            bench.RunFrames(2);
            EXPECT_EQ(Canvas::HitTest(kMiddle) != nullptr, visible);
        }
    }
}

TEST_F(Views, ADoubleTapAnswersADialogOnce) {
    int answers = 0;
    Ref<View> dialog;
    Show(Fading(0.4f).Into(dialog).OnClick([&] {
        ++answers;
        dialog->SetVisible(false);
    }));
    bench.Tap(kMiddle);
    bench.Tap(kMiddle);
    // The dialog can still be seen when the second tap lands. Without this check the tap might
    // merely have come too late, and one answer would prove nothing.
    ASSERT_GT(AlphaOf(*dialog), 0);
    EXPECT_EQ(answers, 1);
}

TEST_F(Views, WheneverItsScreenIsSwitchedOffItComesBackAsItWasTold) {
    for (const Node& node : {Fading(0.4f), Embed<View>("Plain").Plate({})}) {
        View& view = Show(node);
        SceneObject& screen = *view.Object().Parent();
        // Before it is told, and then that many frames after.
        for (const int frames : {-1, 0, 1, 2, 12}) {
            for (const bool visible : {false, true}) {
                // At -1 the screen is off while the view is told. From 0 on it is on, and goes off
                // that many frames into the change; 12 frames are about half of the 0.4 second
                // fade.
                screen.SetActive(frames >= 0);
                view.SetVisible(visible);
                bench.RunFrames(frames);
                screen.SetActive(false);
                screen.SetActive(true);
                bench.RunFrames();
                const auto& drawn = bench.Drawn().commands;
                // Nothing drawn counts as alpha 0, so a view that is switched off and one that is
                // faded out pass alike. The alpha must be exactly 0 or 1: a fade that stuck half
                // way, or that went on from there after the switch, would fail.
                EXPECT_EQ(drawn.empty() ? 0 : drawn.front().color.a, visible) << node.Name() << " after " << frames;
            }
        }
    }
}

TEST_F(Views, AnAnimatorStartsWhereTheViewDoesAndThenPlaysItsClip) {
    // No share is negative, so -1 means that the clip was never posed.
    float shown = -1;
    const auto addClip = [&](Animator& animator) {
        animator.Add("visible", {.seconds = 1, .pose = [&](SceneObject&, float share) { shown = share; }});
    };
    View& view = Show(Embed<View>("Drawer").With<Animator>().Set<Animator>(addClip).With<ViewAnimator>());
    // Nobody has called SetVisible yet: a view that starts visible puts the clip at its end
    // without playing it.
    EXPECT_EQ(shown, 1);
    view.SetVisible(false);
    bench.RunFor(0.5f);
    EXPECT_NEAR(shown, 0.5f, 0.05f);
}

TEST_F(Views, TheSceneMayGoAtEveryFrameOfAFade) {
    for (int frames = 0; frames < 16; ++frames) {
        std::string story;
        Ref<SpinnerView> busy;
        Ref<View> slow;
        Show(Stack("Both", {Embed<SpinnerView>("Busy").Into(busy), Embed<SlowView>("Slow", &story).Into(slow)}));
        busy->SetVisible(true, this);
        const Task<> awaited = slow->SetVisibleAsync(true);
        // Even the longest round, 15 frames or a quarter of a second, is short of SlowView's half
        // second, so the scene goes while its wait is still pending.
        bench.RunFrames(frames);
        Scenes::Unload(*Scenes::Find("Empty"));
        // Long enough for that wait to have run out. The story must stay empty all the same, and
        // whoever awaited the change gets a cancellation instead of waiting on.
        bench.RunFor(0.6f);
        EXPECT_NE(ErrorAs<OperationCancelled>(awaited.Failure()), nullptr);
        EXPECT_EQ(story, "");
        EXPECT_EQ(Canvas::HitTest(kMiddle), nullptr);
    }
}

TEST_F(Views, ACompositorPutsBackWhatItRespectsAndForcesTheRest) {
    using enum ViewCompositor::ViewComposite::Mode;
    // Every copy of the node adds itself, so the parts follow the stack: 0 and 1 start shown, 2
    // and 3 hidden, 4 shown.
    std::vector<Ref<View>> parts;
    const Node shown = Embed<View>("Part").Into(parts);
    const Node hidden = Node(shown).Do(InvisibleOnStart);
    auto& compositor = Show<ViewCompositor>(Stack(
        "All", {Node(Fading(0)).With<ViewCompositor>().Do(InvisibleOnStart), shown, shown, hidden, hidden, shown}));
    compositor.includes = {{parts[0], RespectState}, {parts[1], ForceState}};
    compositor.excludes = {{parts[2], RespectState}, {parts[3], ForceState}, {parts[4], RespectState}};
    const auto after = [&](bool visible) {
        compositor.Object().GetComponent<View>()->SetVisible(visible);
        bench.RunFrames(3);
        std::string states;
        for (const Ref<View>& part : parts) states += part->Visible() ? '#' : '.';
        return states;
    };
    EXPECT_EQ(after(true), "##...");
    // Parts 0, 2 and 4 respect their state and return to how they began: shown, hidden, shown. The
    // forced ones become the opposite of what the compositor made them before: 1 is hidden and 3
    // is shown.
    EXPECT_EQ(after(false), "#..##");
}

TEST_F(Views, AToggleAndAnOverlayWorkTheSameView) {
    Ref<Toggle> toggle;
    // The switch stands before the menu in the stack, because this needs the toggle to be filled
    // already.
    const auto wire = [&](SceneObject& object) {
        object.AddComponent<ViewOverlay>().overlay = object.GetComponent<Button>();
        auto& toggler = toggle->Object().AddComponent<ViewToggler>();
        toggler.target = object.GetComponent<View>();
        toggler.toggle = toggle;
    };
    View& view = Show(Stack("Both", {Stack("Switch").With<Toggle>().Into(toggle),
                                     Embed<View>("Menu").Clickable().Do(InvisibleOnStart).Then(wire)}));
    bench.Tap(kMiddle);
    EXPECT_TRUE(view.Visible());
    bench.RunFor(0.5f);  // A double tap would be the switch's alone.
    // The menu now lies over the switch, so the same spot hits its button. The overlay hides the
    // view, and the toggle has to follow it to off.
    bench.Tap(kMiddle);
    EXPECT_FALSE(view.Visible() || toggle->IsOn());
}

TEST_F(Views, TheSpinnerStaysUntilTheLastSourceHasLeft) {
    auto& busy = Show<SpinnerView>(Embed<SpinnerView>("Busy"));
    // A source is known by its address. Both hold 0, yet they are two sources.
    const int login = 0, sync = 0;
    EXPECT_EQ(AlphaOf(busy), 0);
    for (const int* source : {&login, &login, &sync}) busy.SetVisible(true, source);
    // The login came twice but leaves with one call, and the fixture, which never came, changes
    // nothing by leaving. Only the sync still holds the spinner.
    busy.SetVisible(false, &login);
    busy.SetVisible(false, this);
    bench.RunFor(0.4f);
    bench.Screenshot("Busy");
    EXPECT_NE(Canvas::HitTest({1, 1}), nullptr);
    busy.SetVisible(false, &sync);
    bench.RunFor(0.4f);
    EXPECT_EQ(Canvas::HitTest({1, 1}), nullptr);
}

TEST_F(Views, TheCardsOfTheRingMoveOnByOneCornerACycle) {
    auto& ring = Show<Spinner>(Embed<Spinner>("Ring"));
    const Vector2 corners[] = {{0, 0.56f}, {0.56f, 0.56f}, {0.56f, 0}, {0, 0}};
    // The looks fall at about 0.5, 1.11, 1.72 and 2.33 seconds. At each of them card k rests in
    // corner (k + cycle) % 4: in the first cycle card 3 is in corner 0, and after the fourth every
    // card is back at its own.
    bench.RunFor(0.5f);
    for (std::size_t cycle = 1; cycle <= 4; ++cycle) {
        for (std::size_t k = 0; k < 4; ++k) {
            EXPECT_NEAR(ring.items[k]->AnchorMin().x, corners[(k + cycle) % 4].x, 0.01f);
            EXPECT_NEAR(ring.items[k]->AnchorMin().y, corners[(k + cycle) % 4].y, 0.01f);
        }
        bench.RunFor(0.61f);
    }
    // A ring without items must get through its cycles too.
    Show<Spinner>(Stack("NoItems").With<Spinner>());
    bench.RunFor(1);
}

}  // namespace
