/*
 * Plays small levels on a MoveTable to pin how a level's text of rule names turns into moves that
 * the player may make. The rule manager is asked through FindRule and IsRulesActivated, and a tap
 * then shows whether the equation agrees with its answer. Later tests look at the tools that group
 * the rules, at the tool bar's button, and at TrySimplify, which works on a line with no tap at
 * all. The tables share RlRuleBase's static m_ForceActivation.
 */
#include <gmock/gmock.h>

#include "actions/ActionWait.h"
#include "actions/Compose.h"
#include "play/support/MoveTable.h"
#include "rules/snapping/RlSnapTarget.h"
#include "rules/tools/SpareTools.h"

namespace test {
namespace {

using engine::Rect;
using engine::Vector2;
using rules::RlRuleBase;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(RuleSetup, ALevelAllowsExactlyTheMovesThatItNames) {
    MoveTable table{{"x = 1", "Kill0 xdivx:manual XmXTo0"}};
    EXPECT_TRUE(table.Rules().FindRule("Kill0")->m_IsAutomatic);
    EXPECT_EQ(table.Rules().FindRule("XDivX")->GetRlInfo(), (levels::RuleInfo{"XDivX", true, false}));
    EXPECT_TRUE(table.Rules().IsRulesActivated("XMinusX"));
    EXPECT_FALSE(table.Rules().IsRulesActivated("Kill1"));
    EXPECT_EQ(table.Rules().FindRule("kill0"), nullptr);

    // Kill0 above had no suffix and was automatic; with guidance off, Kill1 without one is not.
    table.Start({.equation = "x + 0 = 1", .rules = "Kill1", .guidance = false});
    table.Tap("0");
    EXPECT_EQ(table.Equation(), "x + 0 = 1");
    EXPECT_FALSE(table.Rules().FindRule("Kill1")->m_IsAutomatic);

    // The override lets the tap use Kill0, which this level does not name, but IsRulesActivated
    // goes on reporting what the level itself allows.
    RlRuleBase::m_ForceActivation = true;
    table.Tap("0");
    EXPECT_EQ(table.Equation(), "x = 1");
    EXPECT_FALSE(table.Rules().IsRulesActivated("Kill0"));
}

TEST(RuleSetup, AMoveRemovesAllActionsOfOneClass) {
    struct Tidier : RlRuleBase {
        using RlRuleBase::RemoveAction;
    };
    const MoveTable table{{"x = 1"}};
    actions::ActionManager& running = table.Level().Actions();
    const int before = running.GetNbAction();
    for (int i = 0; i < 2; ++i) running.Add(std::make_shared<actions::ActionIdle>());
    running.Add(actions::Wait(9));
    // Both idle actions match the type and go, while the wait stays: of the three added, one is
    // left.
    Tidier::RemoveAction(typeid(actions::ActionIdle));
    EXPECT_EQ(running.GetNbAction(), before + 1);
}

TEST(RuleSetup, ASnapTargetSaysWhatItIs) {
    const MoveTable table{{"x = a", "XMinusX"}};
    const rules::RlSnapTarget target({1, 2, 3, 4}, table.Rules().FindRule("XMinusX"), table.CardAt("a"),
                                     rules::RlSnapTarget::Orientation::Under);
    EXPECT_THAT(target.ToString(),
                testing::AllOf(testing::StartsWith("SnapTarget: Card: " + table.CardAt("a")->ToString()),
                               testing::EndsWith("Gauffre Rule: XMinusX Orientation Under")));
}

TEST(RuleSetup, EveryMoveThatAToolListsIsRegistered) {
    MoveTable table{{"x = 1"}};
    for (const rules::RlToolBase* tool : table.Rules().m_ToolMgr.m_LTool) {
        EXPECT_THAT(tool->UnknownNames(), IsEmpty()) << tool->Name();
    }
    EXPECT_THAT(rules::RlToolKillBubble{}.UnknownNames(), IsEmpty());
}

TEST(RuleSetup, NamesThatNoToolListsAreReportedAndTheLevelGoesOn) {
    MoveTable table{{"x = 1", "DeckToHole xmxto0 Kill0"}};
    // In the first test xdivx passes for XDivX and XmXTo0 for XMinusX, but xmxto0 is refused here:
    // that second spelling is matched with its capitals.
    EXPECT_THAT(table.Bench().TakeErrors(),
                ElementsAre("Level Data: invalid Rule name: DeckToHole", "Level Data: invalid Rule name: xmxto0"));
    EXPECT_TRUE(table.Rules().IsRulesActivated("Kill0"));
}

TEST(RuleSetup, TheToolBarShowsOnlyWhenThereIsAChoice) {
    MoveTable table{{"x = 1", "Kill0", "a"}};
    rules::RlToolMgr& tools = table.Rules().m_ToolMgr;
    // The button spans x from 10 to 90, so x = 100 lies 10 outside it, level with its middle (608
    // + 40); a tap there still counts as a hit once the button is shown.
    const Vector2 justBesideButton{100, 648};

    table.Tap(justBesideButton);
    EXPECT_TRUE(tools.IsNormalToolCurrent());
    EXPECT_FALSE(table.Shows("ToolCreateCardOff"));

    RlRuleBase::m_ForceActivation = true;
    table.Start({"x = 1", "Kill0", "a"});
    EXPECT_THAT(tools.GetLToolRect(), ElementsAre(Rect{10, 608, 80, 80}));
    EXPECT_TRUE(table.Shows("ToolCreateCardOff"));

    table.Tap(justBesideButton);
    EXPECT_TRUE(table.Shows("ToolCreateCardOn"));
    EXPECT_FALSE(table.Level().m_DeckIsVisible);
    EXPECT_EQ(table.TakeSounds(), Sounds{"CreateCard_mode_on"});
    EXPECT_FALSE(tools.ReceiveClic({.m_Pos = justBesideButton})) << "the second touch belongs to the tool's rules";

    // A restart with the tool in hand puts it down, and its button works again.
    table.Start({"x = 1", "Kill0", "a"});
    EXPECT_TRUE(table.Shows("ToolCreateCardOff"));
    EXPECT_TRUE(table.Level().m_DeckIsVisible);
    EXPECT_TRUE(tools.ReceiveClic({.m_Pos = justBesideButton}));
}

TEST(RuleSetup, MovesCanSimplifyALineWithoutAGesture) {
    // Each row needs more than one change: b + b becomes b*2 besides c - c going, and a/a leaves a
    // factor 1 behind while 3/-3 turns into -1.
    const struct {
        const char* rule;
        const char* before;
        const char* after;
    } cases[] = {
        {"Kill0", "x + 0 = 2 + 0", "x = 2"},
        {"Kill1", "1*x*1 = 1/a + b/1", "x = 1/a + b"},
        {"XMinusX", "x + a + -a = b + b + c - c", "x = b*2"},
        {"XDivX", "x*a/a = b - 3/-3", "x*1 = b - -1"},
    };
    MoveTable table{{"x = 1"}};
    for (const auto& [name, before, after] : cases) {
        SCOPED_TRACE(name);
        equation::CardLine* line = ReadEquation(before, equation::CardType::Transparent);
        RlRuleBase& rule = *table.Rules().FindRule(name);
        EXPECT_TRUE(rule.TrySimplify(*line));
        EXPECT_EQ(Write(line), after);
        // False means that nothing was left to do, so the first call must have worked the line to
        // its end and not just one step.
        EXPECT_FALSE(rule.TrySimplify(*line));
    }
}

}  // namespace
}  // namespace test
