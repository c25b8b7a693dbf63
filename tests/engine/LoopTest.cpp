/*
 * Checks the order in which a frame, a scene change and the program's end call into components,
 * tasks and containers. Diarist and Service write each call into one shared diary, which the tests
 * compare line by line. The fixture registers two scenes, A and B, whose entries begin with "a:"
 * and "b:". Other tests cover the fixed clock, failing hooks and loads, templates and the placing
 * of children.
 */
#include <gmock/gmock.h>

#include "engine/core/Errors.h"
#include "engine/core/Time.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/support/TestBench.h"
#include "engine/tasks/Waits.h"

namespace {

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

using Diary = std::vector<std::string>;

// Writes down each hook as it is called. It keeps only a reference to the diary, which therefore
// has to outlive the component.
struct Diarist : Component {
    Diarist(Diary& diary, std::string name = "") : diary(diary), name(std::move(name)) {}

    void Note(const char* hook) { diary.push_back(name + hook); }
    void OnCreate() override { Note("create"); }
    void OnEnable() override { Note("enable"); }
    void Start() override { Note("start"); }
    void FixedUpdate() override { Note("fixed"); }
    void Update() override { Note("update"); }
    void LateUpdate() override { Note("late"); }
    void OnGUI() override { Note("gui"); }
    void OnDisable() override { Note("disable"); }
    void OnDestroy() override { Note("destroy"); }

    Diary& diary;
    std::string name;
};

struct Service : IDisposable {
    Service(Diary* diary, std::string name) : diary(diary), name(std::move(name)) {}
    void Dispose() override { diary->push_back(name + "dispose"); }

    Diary* diary;
    std::string name;
};

class LoopTest : public testing::Test {
protected:
    // Hands over the diary and empties it, so the next comparison sees only what came after.
    Diary Read() { return std::exchange(diary, {}); }

    void Furnish(Scene& scene, const std::string& name) {
        // Written before anything is made, so that "build" marks the moment the entry is run.
        diary.push_back(name + "build");
        scene.SetContainer(std::make_shared<Container>());
        scene.GetContainer()->BindInstance(std::make_shared<Service>(&diary, name));
        scene.GetContainer()->Initialize();
        scene.CreateObject(name).AddComponent<Diarist>(diary, name);
    }

    // The scene entries write into the diary, and the bench runs them. Declared in this order, the
    // bench is destroyed first and still finds both alive.
    Diary diary;
    SceneEntry a{"A", [this](Scene& scene) { Furnish(scene, "a:"); }};
    SceneEntry b{"B", [this](Scene& scene) { Furnish(scene, "b:"); }};
    test::TestBench bench;
};

Task<> NoteNextFrameAndItsEnd(Diary* diary) {
    co_await NextFrame();
    diary->push_back("task");
    co_await EndOfFrame();
    diary->push_back("end");
}

TEST_F(LoopTest, AFrameRunsHooksAndTasksInTheirOrder) {
    // The wait begins before the first frame but does not end in it: "task" appears only in the
    // second, after the new object's "update".
    NoteNextFrameAndItsEnd(&diary);
    bench.RunFrames();
    SceneObject::Create("One").AddComponent<Diarist>(diary);
    bench.RunFrames();
    EXPECT_THAT(diary, ElementsAre("create", "enable", "start", "fixed", "update", "task", "late", "gui", "end"));
}

TEST(Clocks, ASecondHasSixtyStepsAtAnyFrameRate) {
    for (const int rate : {10, 30, 60, 144}) {
        // A step is a sixtieth of a second, so 100 seconds have 6000. At 10 frames per second one
        // frame needs six of them, at 144 many frames have none.
        test::TestBench bench({.framesPerSecond = rate});
        int steps = 0;
        bench.AddHooks({.fixedUpdate = [&] {
            ++steps;
            // Within a fixed step, the ordinary clock shows the time of the step, not that of the
            // frame.
            EXPECT_EQ(Time::Now(), Time::FixedTime());
            EXPECT_EQ(Time::DeltaTime(), Time::kFixedStep);
        }});
        bench.RunFor(100);
        EXPECT_EQ(steps, 6000) << rate;
    }
}

TEST_F(LoopTest, TimeLostInAHitchIsDroppedNotChased) {
    int steps = 0;
    bench.AddHooks({.fixedUpdate = [&] { ++steps; }});
    bench.RunFrameOf(5);
    bench.RunFrames();
    // Five seconds would be 300 steps. The long frame runs no more than the limit, and the next
    // just its own one, so nothing is caught up later. Real time still counts all of it.
    EXPECT_EQ(steps, Time::kMostFixedStepsPerFrame + 1);
    EXPECT_GT(Time::RealTime(), 5);
}

TEST_F(LoopTest, AComponentIsCreatedWhenItsObjectIsFirstActiveAndStartsOnce) {
    SceneObject& parent = SceneObject::Create("Parent");
    parent.SetActive(false);
    parent.CreateChild("Child").AddComponent<Diarist>(diary);
    bench.RunFrames();
    EXPECT_THAT(Read(), IsEmpty());
    // Find passes over objects that are not active, even if only their parent is switched off.
    EXPECT_EQ(SceneObject::Find("Child"), nullptr);

    parent.SetActive(true);
    // Both hooks run within SetActive, before any frame; "start" has to wait for the next one.
    EXPECT_THAT(Read(), ElementsAre("create", "enable"));
    EXPECT_EQ(SceneObject::Find("Parent/Child"), parent.FindChild("Child"));
    bench.RunFrames();
    Read();

    parent.SetActive(false);
    parent.SetActive(true);
    bench.RunFrames();
    // Neither "create" nor "start" comes a second time.
    EXPECT_THAT(Read(), ElementsAre("disable", "enable", "fixed", "update", "late", "gui"));
}

TEST_F(LoopTest, WhatIsDestroyedReadsAsNoneAtOnceAndGoesBeforeTheDrawing) {
    const Ref<SceneObject> parent = SceneObject::Create("Parent");
    Ref<Diarist> child;
    // This hook is added before the child, so its update runs first. The parent goes there, and
    // the child's own update, late and gui are never reached.
    bench.AddHooks({.update = [&] {
        if (parent) {
            parent->Destroy();
            // The references read as none at once, though "disable" and "destroy" may come later
            // in the frame.
            EXPECT_FALSE(parent || child);
        }
    }});
    child = parent->CreateChild("Child").AddComponent<Diarist>(diary);
    // Taken beforehand, because the child can no longer be asked once it is destroyed.
    const CancellationToken token = child->Token();
    bench.RunFrames(2);
    EXPECT_THAT(Read(), ElementsAre("create", "enable", "start", "fixed", "disable", "destroy"));
    EXPECT_TRUE(token.IsCancelled());
}

TEST_F(LoopTest, AHookThatThrowsIsLoggedWithItsOriginAndTheFrameGoesOn) {
    // Both hooks throw, but only one error is expected: a cancellation is not logged. The origin
    // has to name the file that threw, not the loop that caught it.
    bench.AddHooks({.fixedUpdate = [] { throw OperationCancelled(); }, .update = [] { throw ArgumentError("Oops"); }});
    SceneObject::Create("After").AddComponent<Diarist>(diary);
    bench.RunFrames();
    EXPECT_THAT(diary, testing::Contains("update"));
    EXPECT_THAT(bench.TakeErrors(), ElementsAre("engine::ArgumentError: Oops"));
    EXPECT_THAT(bench.Logs().back().origin, HasSubstr("LoopTest.cpp"));
}

TEST_F(LoopTest, TheOldSceneIsGoneToTheEndBeforeTheNewOneIsBuilt) {
    Scenes::Load("A");
    const Ref<SceneObject> kept = SceneObject::Create("Kept");
    kept->KeepAcrossScenes();
    Read();
    Scenes::Load("B");
    // The old scene's container is disposed of before the new entry runs, so the two scenes'
    // services never exist side by side.
    EXPECT_THAT(Read(), ElementsAre("a:disable", "a:destroy", "a:dispose", "b:build", "b:create", "b:enable"));
    EXPECT_TRUE(kept);
}

TEST_F(LoopTest, AtTheEndAllObjectsGoBeforeAnyContainer) {
    Scenes::Load("A");
    Scenes::Load("B", LoadSceneMode::Additive);
    Read();
    bench.Restart();
    // The scene loaded last goes first. Containers wait until the objects of all scenes are gone,
    // so a component can still use a service while it is being destroyed.
    EXPECT_THAT(Read(), ElementsAre("b:disable", "b:destroy", "a:disable", "a:destroy", "b:dispose", "a:dispose"));
}

TEST_F(LoopTest, AFailedLoadLeavesTheScenesAsTheyWere) {
    // Fails halfway, after an object has been made, so the load has something to clear away.
    const SceneEntry broken("Broken", [](Scene& scene) {
        scene.CreateObject("Half");
        throw InvalidOperationError();
    });
    Scene& first = Scenes::Load("A");
    EXPECT_THROW(Scenes::Load("Nowhere"), ArgumentError);
    EXPECT_THROW(Scenes::Load("Broken", LoadSceneMode::Additive), InvalidOperationError);
    EXPECT_THAT(Scenes::Loaded(), ElementsAre(&first));
    EXPECT_EQ(SceneObject::Find("Half"), nullptr);
}

TEST_F(LoopTest, AHookCannotPullItsSceneFromUnderItself) {
    // Loading at once from within a hook would destroy the scene that is running it. It is refused
    // with an error that points to LoadAsync.
    Component& hooks = bench.AddHooks({.update = [] { Scenes::Load("B"); }});
    bench.RunFrames();
    hooks.Destroy();
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(HasSubstr("LoadAsync")));
}

TEST_F(LoopTest, TwoMayUnloadASceneInOneFrame) {
    Scenes::Load("A");
    Scenes::Load("B", LoadSceneMode::Additive);
    // Both requests are made while B is still loaded, so the second is no error. Once B has gone,
    // asking again fails, and the error comes through the task.
    for (int i = 0; i < 2; ++i) Scenes::UnloadAsync("B");
    bench.RunFrames(2);
    EXPECT_FALSE(Scenes::Find("B"));
    EXPECT_THROW(bench.Await(Scenes::UnloadAsync("B")), ArgumentError);
}

TEST_F(LoopTest, ATemplatesComponentsAreCreatedWhenAllOfItIsThere) {
    const ObjectTemplate entry("Things/Lamp", [this](SceneObject& lamp) {
        lamp.AddComponent<Diarist>(diary);
        // Comes before "create" in the diary: a component added here waits until the whole
        // template is built.
        diary.push_back("built");
    });
    // Upper and lower case do not matter in the lookup, but the object is named as the template
    // was registered: Lamp, not LAMP.
    ASSERT_NE(ObjectTemplate::Instantiate("things/LAMP"), nullptr);
    EXPECT_THAT(diary, ElementsAre("built", "create", "enable"));
    EXPECT_NE(SceneObject::Find("Lamp"), nullptr);
    EXPECT_EQ(ObjectTemplate::Instantiate("Things/Chair"), nullptr);
}

TEST_F(LoopTest, AChildIsPlacedInItsParentsSpace) {
    SceneObject& parent = SceneObject::Create("Parent");
    parent.m_LocalPosition = {10, 0, 1};
    parent.m_LocalScale = {2, 2, 1};
    parent.m_LocalRotation = 90;
    SceneObject& child = parent.CreateChild("Child");
    child.SetPosition({10, 6, 1});
    // Seen from the parent, (10, 6) lies at (0, 6). Turned back by 90 degrees that is (6, 0), and
    // divided by the scale of 2 it becomes (3, 0).
    EXPECT_LT(Distance(child.m_LocalPosition.XY(), {3, 0}), 1e-4f);
    EXPECT_LT(Distance(child.Position().XY(), {10, 6}), 1e-4f);
}

}  // namespace
