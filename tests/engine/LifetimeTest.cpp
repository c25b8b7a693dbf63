/*
 * Checks that whatever runs on behalf of an owner ends with it: tasks, event handlers, listeners,
 * debounced calls and routines. Busy starts one of nearly every kind and writes into a story
 * whenever one of them acts. The tests then end its component, scene, container or the whole
 * program and compare the story with the few lines that are allowed. A last test looks at errors
 * that carry others inside.
 */
#include <gmock/gmock.h>

#include "engine/core/ScopeExit.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/support/TestBench.h"
#include "engine/tasks/Debounced.h"
#include "engine/tasks/Subject.h"

namespace {

using namespace engine;
using testing::ElementsAre;

using Story = std::vector<std::string>;

// Has something of every kind running, and would write into the story if any of it went on.
template <class Base>
class Busy : public Base {
public:
    Busy(Story* story, Event<>* bell, Subject<>* pulse) : m_Story(story) {
        WaitFor("older", Delay(0.3f));
        // The condition writes "asked" each time it is polled and is never true, so this wait can
        // end only together with its owner.
        WaitFor("younger", WaitUntil([this] { return m_Story->push_back("asked"), false; }));
        bell->Add(*this, [this] { m_Story->push_back("bell"); });
        pulse->Add(*this, [this](Unit) { m_Story->push_back("pulse"); });
        // The second pair of parentheses makes the call at once, so it is still pending when the
        // owner ends.
        Debounced(*this, 0.3f, [this] { m_Story->push_back("debounced"); })();
    }

    Task<> WaitFor(std::string name, Task<> wait) {
        // Runs when the coroutine's frame goes, whether it finished or was destroyed while
        // waiting.
        const ScopeExit leave([&] { m_Story->push_back(name + " left"); });
        try {
            co_await wait;
        } catch (...) {
        }
        m_Story->push_back(name + " went on");
    }

private:
    Story* m_Story;
};

class Lifetime : public testing::Test {
protected:
    // Sets off everything that could still answer. One second is longer than the delay and the
    // debouncing, both 0.3. The younger task has to leave before the older one.
    void ExpectNothingButTheLeaving() {
        bell();
        pulse.Next({});
        bench.RunFor(1);
        EXPECT_THAT(story, ElementsAre("younger left", "older left"));
        EXPECT_FALSE(bell.HasHandlers());
        EXPECT_FALSE(pulse.HasListeners());
    }

    Busy<Component>& AddBusyComponent(Scene& scene) {
        auto& busy = scene.CreateObject("Busy").AddComponent<Busy<Component>>(&story, &bell, &pulse);
        bench.RunFrames(2);
        // Drops what was written while starting, such as "asked", so that only the ending is
        // compared.
        story.clear();
        return busy;
    }

    // The bench comes last and is therefore destroyed first, while the story, the bell and the
    // pulse it may still touch are alive.
    Story story;
    Event<> bell;
    Subject<> pulse;
    SceneEntry empty{"Empty", [](Scene&) {}};
    test::TestBench bench;
};

TEST_F(Lifetime, AllOfAComponentEndsWithItsScene) {
    AddBusyComponent(Scenes::Load("Empty"));
    Scenes::Load("Empty");
    ExpectNothingButTheLeaving();
}

TEST_F(Lifetime, AComponentFallsSilentTheMomentItIsDestroyed) {
    AddBusyComponent(Scenes::Kept()).Object().Destroy();
    ExpectNothingButTheLeaving();
}

TEST_F(Lifetime, AllOfAServiceEndsWithItsContainerThoughItIsBoundByAnInterface) {
    // The interface knows nothing of Owner; only the class behind it does. The container has to
    // end the tasks all the same.
    struct IService {
        virtual ~IService() = default;
    };
    struct Service : IService, Owner {};
    Container container;
    container.BindInstance<IService>(std::make_shared<Busy<Service>>(&story, &bell, &pulse)).Eager();
    container.Initialize();
    story.clear();
    container.Dispose();
    ExpectNothingButTheLeaving();
}

TEST_F(Lifetime, WhoeverWaitsFromOutsideIsCancelledAndThatIsNoError) {
    auto& busy = AddBusyComponent(Scenes::Kept());
    // The inner task belongs to the component, while the one around it does not and outlives it.
    // That one ends with OperationCancelled, which is not an engine Error.
    const Task<> outside = WhenAll({busy.WaitFor("last", Delay(5, busy.Token()))});
    busy.Destroy();
    bench.RunFrames();
    EXPECT_THAT(story, ElementsAre("last left", "younger left", "older left"));
    EXPECT_TRUE(ErrorAs<OperationCancelled>(outside.Failure()));
    EXPECT_FALSE(ErrorAs<Error>(outside.Failure()));
}

// Catches the cancellation of the task it waits for, so it would write "went on" if it were
// resumed at all.
Task<> GoOnAfter(Task<> other, Story* story) {
    try {
        co_await other;
    } catch (const OperationCancelled&) {
    }
    story->push_back("went on");
}

TEST_F(Lifetime, AtTheProgramsEndNobodyGoesOnBecauseAnotherHasEnded) {
    auto& busy = AddBusyComponent(Scenes::Kept());
    GoOnAfter(busy.WaitFor("last", Delay(5)), &story);
    bench.Restart();
    EXPECT_THAT(story, ElementsAre("last left", "younger left", "older left"));
}

Task<> EndOwnOwner(Owner& owner, Story* story) {
    co_await NextFrame();
    owner.End();
    story->push_back("ended");
    // The awaited task is complete already, yet the await stops here, because the owner has ended.
    co_await CompletedTask();
    story->push_back("went on");
}

TEST_F(Lifetime, ATaskThatEndsItsOwnerOrComesTooLateStopsAtItsNextWait) {
    Owner owner;
    const Task<> running = EndOwnOwner(owner, &story);
    bench.RunFrames(2);
    // Started after the owner's end, it stops at its first wait and never gets to write "ended"
    // again.
    const Task<> late = EndOwnOwner(owner, &story);
    EXPECT_THROW(running.Result(), OperationCancelled);
    EXPECT_THROW(late.Result(), OperationCancelled);
    EXPECT_THAT(story, ElementsAre("ended"));
}

Routine CountForEver(int* steps) {
    // The count goes up only after a wait is over, so a routine that is never resumed leaves it at
    // zero.
    for (;; ++*steps) co_yield NextStep{};
}

TEST_F(Lifetime, ARoutineStopsForGoodWhenItsObjectIsSwitchedOff) {
    int steps = 0;
    Component& component = bench.AddHooks({});
    const Task<> routine = component.StartRoutine(CountForEver(&steps));
    // Disabling the component does not stop its routine; only switching off the object does.
    component.SetEnabled(false);
    bench.RunFrames(4);
    EXPECT_GT(std::exchange(steps, 0), 0);

    component.Object().SetActive(false);
    // Started on an inactive object, a routine does not run later either, when the object is
    // active again.
    component.StartRoutine(CountForEver(&steps));
    component.Object().SetActive(true);
    bench.RunFrames(4);
    EXPECT_EQ(steps, 0);
    EXPECT_THROW(routine.Result(), OperationCancelled);
}

TEST(Error, TellsTheLogAndAnAskerWhatIsInsideIt) {
    test::TestBench bench;
    const auto inner = AsExceptionPtr(Error("middle", AsExceptionPtr(FileNotFoundError("core"))));
    const auto outer = AsExceptionPtr(FormatError("shell", inner));
    // The search goes through all levels and accepts base classes: the innermost FileNotFoundError
    // is found as an IOError.
    EXPECT_STREQ(FindError<IOError>(outer)->what(), "core");
    EXPECT_FALSE(FindError<ArgumentError>(outer));
    Log::Exception(outer);
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(testing::ContainsRegex("shell.*middle.*core")));
}

}  // namespace
