#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <stdexcept>
#include <string>

#include "actions/ActionCounter.h"
#include "actions/ActionDelegate.h"
#include "actions/ActionManager.h"
#include "actions/ActionWait.h"
#include "actions/Compose.h"

namespace actions {
namespace {

// Writes its calls into a trace: "A" for its start, "a" for a step, "(a)" for a drawing.
class Probe : public ActionBase {
public:
    Probe(std::string& trace, char name, int steps) : m_Trace(trace), m_Name(name), m_StepsLeft(steps) {}

    void StartAction() override { m_Trace += static_cast<char>(m_Name - 'a' + 'A'); }
    bool DoAction() override {
        if (onStep) onStep();
        m_Trace += m_Name;
        return --m_StepsLeft > 0;
    }
    bool OnGUI() override {
        m_Trace += {'(', m_Name, ')'};
        return !endsInDrawing;
    }

    std::function<void()> onStep;
    bool endsInDrawing = false;

private:
    std::string& m_Trace;
    char m_Name;
    int m_StepsLeft;
};

class TimelineTest : public testing::Test {
protected:
    std::shared_ptr<Probe> Lasting(char name, int steps) { return Make<Probe>(trace, name, steps); }

    // Each pass ends with a "|" in the trace.
    void Step(int passes = 1) {
        for (int i = 0; i < passes; ++i) {
            manager.FixedUpdate();
            trace += '|';
        }
    }

    std::string trace;
    ActionManager manager;
};

TEST_F(TimelineTest, AnActionAddedDuringAPassIsSteppedInThatPass) {
    const auto first = Lasting('a', 1);
    first->onStep = [&] { manager.Add(Lasting('c', 2)); };
    manager.Add(first);
    manager.Add(Lasting('b', 1));
    Step(3);
    EXPECT_EQ(trace, "ABCabc|c||");
}

TEST_F(TimelineTest, TheOwnerIsCalledAfterEverySingleStepWhileFinishedActionsAreStillListed) {
    ActionManager* self = nullptr;
    ActionManager hooked([&] { trace += std::to_string(self->GetNbAction()); });
    self = &hooked;
    hooked.Add(Lasting('a', 1));
    hooked.Add(Lasting('b', 2));
    hooked.FixedUpdate();
    hooked.FixedUpdate();
    EXPECT_EQ(trace, "ABa2b2b1");
}

TEST_F(TimelineTest, RemovingDuringAPassSkipsNobodyElse) {
    const auto earlier = Lasting('a', 9);
    const auto later = Lasting('d', 9);
    auto remover = Lasting('b', 9);
    remover->onStep = [&, self = remover.get()] {
        manager.Remove(earlier);
        manager.Remove(self);
        manager.Remove(later);
    };
    manager.Add(earlier);
    manager.Add(std::move(remover));
    manager.Add(Lasting('c', 9));
    manager.Add(later);
    Step(2);
    EXPECT_EQ(trace, "ABCDabc|c|");
}

TEST_F(TimelineTest, RemovingByTypeSparesDerivedTypes) {
    const auto loop = Make<ActionLoop>();
    manager.Add(Serie());
    manager.Add(loop);
    manager.Add(Serie());
    manager.Remove(typeid(ActionSerie));
    EXPECT_EQ(manager.Actions(), std::vector<ActionPtr>{loop});
}

TEST_F(TimelineTest, KillingEndsThePassAndWhatIsAddedThenWaitsForTheNext) {
    auto restarter = Lasting('a', 9);
    restarter->onStep = [&] {
        manager.kill();
        manager.Add(Lasting('c', 1));
    };
    manager.Add(Serie({std::move(restarter)}));
    manager.Add(Lasting('b', 9));
    Step(2);
    EXPECT_EQ(trace, "ABCa|c|");
}

TEST_F(TimelineTest, AnActionMayDestroyItsManager) {
    auto doomed = std::make_unique<ActionManager>([&] { trace += '!'; });
    auto leaver = Lasting('a', 9);
    leaver->onStep = [&] { doomed.reset(); };
    doomed->Add(std::move(leaver));
    doomed->Add(Lasting('b', 9));
    doomed->FixedUpdate();
    EXPECT_EQ(trace, "ABa");
}

TEST_F(TimelineTest, WhatFinishedBeforeAnErrorDoesNotRunAgain) {
    const auto faulty = Lasting('b', 1);
    faulty->onStep = [] { throw std::runtime_error("fault"); };
    manager.Add(Lasting('a', 1));
    manager.Add(faulty);
    EXPECT_THROW(Step(), std::runtime_error);
    faulty->onStep = nullptr;
    Step(2);
    EXPECT_EQ(trace, "ABab||");
}

TEST_F(TimelineTest, ASeriesStartsItsNextStepAtOnceAndStepsItInTheNextPass) {
    const auto serie = Serie({Lasting('a', 2), nullptr, Lasting('b', 1)});
    manager.Add(serie);
    Step();
    serie->AddAction(Lasting('c', 1));
    Step(3);
    EXPECT_EQ(trace, "Aa|aB|bC|c|");
    EXPECT_EQ(manager.GetNbAction(), 0);
}

TEST_F(TimelineTest, AStepMayEmptyItsOwnSeries) {
    auto step = Lasting('a', 1);
    const auto serie = Serie();
    step->onStep = [&] { serie->RemoveAllAction(); };
    serie->AddAction(std::move(step));
    serie->AddAction(Lasting('b', 1));
    manager.Add(serie);
    Step(2);
    EXPECT_EQ(trace, "Aa||");
}

TEST_F(TimelineTest, AParallelGroupEndsWithItsLastMember) {
    manager.Add(Serie({Parallel({Lasting('a', 1), Lasting('b', 2)}), Parallel(), Serie(), Lasting('c', 1)}));
    Step(5);
    EXPECT_EQ(trace, "ABab|b||C|c|");
}

TEST_F(TimelineTest, DrawingEndsAMemberOfAGroupButNotAnActionOfTheManager) {
    const auto inSerie = Lasting('a', 9);
    const auto inParallel = Lasting('c', 9);
    const auto alone = Lasting('e', 9);
    inSerie->endsInDrawing = inParallel->endsInDrawing = alone->endsInDrawing = true;
    manager.Add(Serie({inSerie, Lasting('b', 9)}));
    manager.Add(Parallel({inParallel, Lasting('d', 9)}));
    manager.Add(alone);
    manager.OnGUI();
    Step();
    manager.OnGUI();
    EXPECT_EQ(trace, "ACDE(a)B(c)(d)(e)bde|(b)(d)(e)");
}

TEST_F(TimelineTest, ALoopPlaysItsStepsInEveryRound) {
    const auto loop = Make<ActionLoop>(2);
    loop->AddAction(Lasting('a', 1));
    loop->AddAction(Lasting('b', 1));
    manager.Add(loop);
    Step(5);
    EXPECT_EQ(trace, "AaB|bA|aB|b||");
}

TEST_F(TimelineTest, ADelegateEndsOneStepAfterItsLastHandlerSaidSo) {
    int stepsLeft = 2;
    const auto action = Make<ActionDelegate>();
    action->StartActionEvent.Add(*action, [&] { trace += "start"; });
    action->DoActionEvent.Add(*action, [&] { return trace += 'x', true; });
    action->DoActionEvent.Add(*action, [&] { return --stepsLeft > 0; });
    action->EndActionEvent.Add(*action, [&] { trace += "end"; });
    manager.Add(action);
    Step(4);
    EXPECT_EQ(trace, "startx|x|end||");
}

TEST_F(TimelineTest, CallsLastTwoStepsEach) {
    manager.Add(Serie({Call([&] { trace += '1'; }), CallOnStep([&] { trace += '2'; }), Lasting('a', 1)}));
    Step(5);
    EXPECT_EQ(trace, "1||2|A|a|");
}

TEST_F(TimelineTest, CountersCountWhenTheirTurnComes) {
    using enum ActionCounter::Change;
    const auto counter = std::make_shared<ActionCounter::Counter>();
    manager.Add(Serie({Make<ActionCounter>(7, counter), Make<ActionCounter>(Increase, counter),
                       Make<ActionCounter>(Decrease, counter), Make<ActionCounter>(0, counter)}));
    for (const int expected : {0, 7, 8, 7, 0}) {
        EXPECT_EQ(counter->m_Value, expected);
        Step();
    }
}

}  // namespace
}  // namespace actions
