/*
 * Plays scene transitions, in which a cover closes, work is done behind it and the cover opens
 * again, and checks what is seen and in which order. Covers and work append to one shared story,
 * so a single string comparison shows the order, what was skipped and what was disposed. The
 * manager joins or queues requests, and further tests drive real covers: a fading view, an
 * animator and the wall. Those are judged by their alpha, their clips, the canvases left behind
 * and the pixels on the screen.
 */
#include <gmock/gmock.h>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/core/Time.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Texture.h"
#include "engine/support/TestBench.h"
#include "engine/tasks/Waits.h"
#include "framework/scenes/AnimatorTransitioner.h"
#include "framework/scenes/AsyncDisposableTransitioner.h"
#include "framework/scenes/FillScreen.h"
#include "framework/scenes/QuibTransitioner.h"
#include "framework/scenes/SceneContext.h"
#include "framework/scenes/SceneTransitioner.h"
#include "framework/scenes/ViewTransitioner.h"
#include "framework/views/CanvasGroupViewAnimator.h"

namespace {

using namespace engine;
using namespace engine::ui;
using namespace framework;
using namespace testing;
using enum ITransitionerManager::TransitionState;

// Each half takes 0.2 s.
struct Curtain : ITransitioner {
    // Holds the story by reference, so several curtains and the work write to the same text in the
    // order in which things happen.
    Curtain(std::string& story, std::string name) : story(story), name(std::move(name)) {}
    Task<> Intro(CancellationToken token) override { return Play(".in ", token); }
    Task<> Outro(CancellationToken token) override { return Play(".out ", token); }
    void Dispose() override { story += name + ".gone "; }
    Task<> Play(const char* half, CancellationToken token) {
        // Written when the half begins, not when it ends.
        story += name + half;
        return Delay(0.2f, token);
    }

    std::string& story;
    std::string name;
};

Node FadingCover() {
    return Embed<View>("Cover")
        .With<Canvas>(depth::kHostTransition)
        .Plate({})
        .With<CanvasGroupViewAnimator>(0.3f)
        .Do(InvisibleOnStart)
        .With<ViewTransitioner>();
}

std::ptrdiff_t CountBlackPixels() {
    // Counts pixels of opaque black. With something black behind a cover, this tells how much
    // shows through.
    const Image screen = Display::Screenshot();
    return std::ranges::count(screen.Pixels(), 0xff000000);
}

class Transitions : public Test {
protected:
    std::shared_ptr<ITransitioner> Cover(const char* name) { return std::make_shared<Curtain>(story, name); }

    TransitionTask Work(std::string name) {
        return [this, name](CancellationToken token) {
            story += name + " ";
            return Delay(0.2f, token);
        };
    }

    void Finish(const AnyTask& task) {
        ASSERT_TRUE(bench.RunUntil([&] { return task.IsDone(); }));
    }

    std::string story;
    const SceneEntry empty{"Empty", [](Scene&) {}};
    test::TestBench bench;
    // Makes the cover for requests that bring none of their own.
    TransitionerManager manager{[this] { return std::make_unique<Curtain>(story, "usual"); }};
};

TEST_F(Transitions, ASecondRequestJoinsOrWaitsForTheOutro) {
    // During the intro or the task the second work joins under cover A, and cover B is not used at
    // all. During the outro it is too late to join, so B plays its own full round afterwards.
    const std::pair<ITransitionerManager::TransitionState, const char*> cases[] = {
        {INTRO, "A.in b a A.out A.gone "},
        {TASK, "A.in a b A.out A.gone "},
        {OUTRO, "A.in a A.out A.gone B.in b B.out B.gone "},
    };
    for (const auto& [during, expected] : cases) {
        story.clear();
        manager.Transition(Cover("A"), Work("a"));
        bench.RunUntil([&] { return manager.State() == during; });
        manager.Transition(Cover("B"), Work("b"));
        // Long enough for the slowest case: two rounds of three steps at 0.2 s each take 1.2 s.
        bench.RunFor(1.5f);
        EXPECT_EQ(story, expected);
        EXPECT_EQ(manager.State(), NONE);
    }
}

TEST_F(Transitions, EitherHalfMayBeLeftOut) {
    // The usual cover is made and disposed even when one of its halves is left out.
    Finish(manager.Transition(Work("a"), {}, {.intro = false}));
    Finish(manager.Transition(Work("b"), {}, {.outro = false}));
    EXPECT_EQ(story, "a usual.out usual.gone usual.in b usual.gone ");
}

TEST_F(Transitions, AFailureOrACancellationSkipsTheRestButDisposesTheCover) {
    // The work fails at once, so after the intro no outro follows, yet the cover is disposed and
    // the failure reaches the caller.
    const Task<> failed = manager.Transition(Cover("A"), [](CancellationToken) { return FailedTask(IOError()); });
    Finish(failed);
    EXPECT_THROW(failed.Result(), IOError);

    CancellationSource caller;
    const Task<> cancelled = manager.Transition(Cover("B"), Work("b"), caller.Token());
    caller.Cancel();
    // No frame has run since the request: the cancellation ends the task immediately, in the
    // middle of the intro and before the work has begun.
    EXPECT_THROW(cancelled.Result(), OperationCancelled);
    EXPECT_EQ(story, "A.in A.gone B.in B.gone ");

    // There is no template of this name, so the cover cannot be made. The manager has to return to
    // NONE or it could take no further request.
    const Task<> missing =
        manager.Transition(std::make_shared<SceneTransitioner>(SceneTransitioner::Settings{"None"}), Work("c"));
    EXPECT_THROW(missing.Result(), MissingObjectError);
    EXPECT_EQ(manager.State(), NONE);
}

TEST_F(Transitions, AScopeOpensItsCoverOnceAndOnlyWhenAwaited) {
    const auto opened = TransitionerExtensions::Transition(Cover("A"), {});
    const auto dropped = TransitionerExtensions::Transition(Cover("B"), {});
    Finish(dropped);
    // Dispose does not play the outro; only DisposeAsync does, and only the first time it is
    // called. So the story has one "A.out" and no "B.out".
    dropped.Result()->Dispose();
    // Only the other scope was waited for, but this intro began earlier and lasts as long, so its
    // result is there too.
    Finish(opened.Result()->DisposeAsync());
    Finish(opened.Result()->DisposeAsync());
    Finish(TransitionerExtensions::Transition(Cover("C"), Work("c"), {}));
    EXPECT_EQ(story, "A.in B.in A.out C.in c C.out ");
}

TEST_F(Transitions, AViewThatIsMadeForItsIntroFadesInAndTakesItsTime) {
    SceneTransitioner cover({.templateObject = [](SceneObject& object) { MountOn(FadingCover(), object); }});
    CancellationSource caller;
    const Task<> intro = cover.Intro(caller.Token());
    // Cancelled right after the start, but the fade goes on: halfway through its 0.3 s the alpha
    // is about 0.5, and the task is not done until the view is fully shown.
    caller.Cancel();
    bench.RunFor(0.15f);
    EXPECT_NEAR(Scenes::FindComponent<CanvasGroup>()->alpha, 0.5f, 0.1f);
    EXPECT_FALSE(intro.IsDone());
    Finish(intro);
    // Two more frames make sure that nothing sets the new view back to invisible after its intro.
    bench.RunFrames(2);
    EXPECT_EQ(Scenes::FindComponent<CanvasGroup>()->alpha, 1);
}

TEST_F(Transitions, AnAnimatorPlaysAClipForEachHalf) {
    SceneObject& object = SceneObject::Create("Cover");
    auto& animator = object.AddComponent<Animator>();
    for (const char* clip : {"intro", "outro"}) {
        // Written at the end of a clip, so the story proves that the work waits for the whole
        // intro.
        animator.Add(clip, {.seconds = 0.3f, .onEnd = [this, clip] { story += clip; }});
    }
    Finish(manager.Transition(object.AddComponent<AnimatorTransitioner>().Share(), Work(" work")));
    EXPECT_EQ(story, "intro work outro");
}

// The scene holds the manager and, in turn, the way to a cover that outlives it and a cover that goes with it.
TEST_F(Transitions, TheSceneMayGoAtEveryFrameAndTheScreenIsStillUncovered) {
    SceneTransitioner::Settings wall{QuibTransitioner::kTemplate};
    for (const bool outlives : {true, false}) {
        const SceneEntry entry{
            "Owner", [&](Scene& scene) {
                // The first kind of cover is made from the wall's template and outlives the scene;
                // the second is itself an object of the scene and goes with it.
                const Node node = outlives ? Stack("Cover").With<SceneMonoTransitioner>(wall) : FadingCover();
                auto& cover = *Mount(node, scene).GetComponent<MonoTransitioner>();
                SceneContext::Create(scene, {.install = [&](Container& container) {
                                         TransitionerMonoInstaller<MonoTransitioner>{cover}.InstallBindings(container);
                                         container.BindBorrowed(wall);
                                         container.BindFactory<ITransitioner, SceneTransitioner>();
                                         container.Bind<TransitionerManager>().As<ITransitionerManager>();
                                     }});
            }};
        // Each round lets one frame more pass before the scene is replaced, until a transition is
        // finished by then. That way the scene goes once at every frame of the transition.
        for (int frames = 0, wasPlaying = true; wasPlaying; ++frames) {
            Scene& scene = Scenes::Load("Owner");
            const Task<> transition = scene.GetContainer()->Resolve<ITransitionerManager>().Transition(
                scene.GetContainer()->Resolve<MonoTransitioner>().Share(), Work("work"));
            bench.RunFrames(frames);
            wasPlaying = !transition.IsDone();
            Scenes::Load("Empty");
            Finish(transition);
            // A cover that goes with its scene may end the transition with a failure. What holds
            // for both is that the task ends and no canvas is left.
            if (outlives) EXPECT_EQ(transition.Failure(), nullptr) << frames;
            EXPECT_THAT(Scenes::FindComponents<Canvas>(), IsEmpty()) << frames;
        }
    }
}

TEST_F(Transitions, ACoverStaysClosedWhileTheContainerThatHeldItEnds) {
    const auto wall =
        std::make_shared<ScriptableSceneTransitioner>(SceneTransitioner::Settings{QuibTransitioner::kTemplate});
    Scene& scene = Scenes::Load("Empty");
    SceneContext::Create(scene, {.install = [&](Container& container) { container.BindInstance(wall); }});
    // Resolved once so that the container has really handed out the cover before its scene is
    // unloaded.
    scene.GetContainer()->Resolve<ScriptableSceneTransitioner>();
    const Task<> transition = manager.Transition(wall, Work("work"));
    bench.RunUntil([&] { return manager.State() == TASK; });
    Scenes::Unload(scene);
    bench.RunFrames();
    // The wall still covers everything, although the container it was bound in has ended during
    // the work.
    EXPECT_EQ(CountBlackPixels(), 0);
    Finish(transition);
}

TEST_F(Transitions, TheWallClosesInStairsOfTenAndLeavesNoGap) {
    // A black layer beneath the wall turns every gap into black pixels that can be counted.
    Mount(Layer("Screen", depth::kDialog).Plate({.tint = Color::Black()}), Scenes::Kept());
    auto& wall = *ObjectTemplate::Instantiate(QuibTransitioner::kTemplate)->GetComponent<QuibTransitioner>();
    // Opening a wall that was never closed is done at once.
    EXPECT_TRUE(wall.Outro({}).IsDone());
    for (const auto [width, height, columns] :
         {std::array{1024, 768, 16}, {1920, 1080, 20}, {390, 844, 24}, {1000, 770, 16}}) {
        bench.Resize(width, height);
        const float start = Time::Now();
        Finish(wall.Intro({}));
        // The columns start 0.0375 s apart and the last one needs 0.15 s: 16 columns take 0.7125
        // s, 24 take 1.0125 s. The tolerance allows for whole frames.
        EXPECT_NEAR(Time::Now() - start, 0.0375f * static_cast<float>(columns - 1) + 0.15f, 0.04f);
        ASSERT_THAT(wall.NumsDown(), SizeIs(columns));
        for (std::size_t i = 1; i < wall.NumsDown().size(); ++i) {
            // The upper and lower parts of a column add up to 10, so they meet without a gap, and
            // neighbouring columns differ by one step.
            EXPECT_EQ(wall.NumsDown()[i].value + wall.NumsUp()[i].value, 10);
            EXPECT_EQ(std::abs(wall.NumsDown()[i].value - wall.NumsDown()[i - 1].value), 1);
        }
        bench.Screenshot("Wall" + std::to_string(width));
        EXPECT_EQ(CountBlackPixels(), 0) << width;

        Finish(wall.Outro({}));
        EXPECT_EQ(CountBlackPixels(), width * height);
    }
    // There is no sound 11, so the wall logs that and takes number 1 instead.
    wall.PlaySound(11);
    EXPECT_THAT(bench.TakeErrors(), ElementsAre("11 doesn't exist. Using 1", StartsWith("Sounds/QUIB 01_REAC 0")));

    Audio::SetEffectVolume(0.5f);
    wall.quibTogetherSound = AudioClip::Load("Sons/SndEff_A_ClickBox");
    wall.PlaySound();
    // The volume heard is the product of the player's effect volume and the wall's own.
    EXPECT_FLOAT_EQ(bench.Sounds().back().volume, 0.5f * wall.quibTogetherSoundVolume);
}

TEST_F(Transitions, ABackdropFillsTheCameraWhateverItsParentsScale) {
    SceneObject& camera = SceneObject::Create("Camera");
    camera.AddComponent<Camera>().m_OrthographicSize = 3;
    camera.m_LocalScale = {2, 3, 1};
    SceneObject& backdrop = camera.CreateChild("Backdrop");
    auto& fill = backdrop.AddComponent<FillScreen>();
    // An orthographic size of 3 is half the height, so the view is 6 high and, at this screen's
    // ratio, 8 wide. The parent's scale of 2 by 3 has to be divided out, which gives a local scale
    // of 4 by 2. No frame has run: adding the component is enough.
    EXPECT_EQ(backdrop.WorldScale().XY(), (Vector2{8, 6}));

    fill.m_KeepRatio = fill.m_FillAtRuntime = true;
    backdrop.AddComponent<QuadRenderer>(Material{.mainTexture = Texture::White()});
    bench.Resize(400, 800);
    // The new screen size is taken up only while frames run, which m_FillAtRuntime asks for.
    bench.RunFrames();
    // At 400 by 800 the view is 3 wide. Divided by the parent's 2 that is 1.5, and keeping the
    // ratio gives both axes the same value.
    EXPECT_EQ(backdrop.m_LocalScale.XY(), (Vector2{1.5f, 1.5f}));
}

}  // namespace
