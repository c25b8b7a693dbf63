#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "actions/ActionManager.h"
#include "board/RunningLevel.h"
#include "engine/support/TestBench.h"
#include "gui/input/MouseController.h"
#include "levels/LevelPrototype.h"

namespace test {

struct TableSettings {
    bool inLine = true;
    std::vector<std::string> deck{};
    equation::CardType style = equation::CardType::Pokemon;
    bool leftSideOnly = false;
    bool sideBySide = true;
};

// A guided level of one equation, "Key; C1 = N2". Its terms start in a row across the middle of each half.
std::shared_ptr<levels::LevelPrototype> MakePrototype(std::string_view equation, const TableSettings& settings = {});

// A running level without rules and without a play screen: the test makes the moves, by calls.
// With every frame of the bench it steps the actions, places the cards and draws board and deck.
// The equation is not laid out until the test asks: call Settle.
class TestLevel : public board::RunningLevel {
public:
    TestLevel(TestBench& bench, std::string_view equation, const TableSettings& settings = {});
    TestLevel(TestBench& bench, std::shared_ptr<levels::LevelPrototype> prototype);

    equation::CardGroupAdd& Left() const;
    equation::CardGroupAdd& Right() const;
    // In the form that the constructor takes.
    std::string Text() const;
    std::string DeckText() const;

    // Runs frames until no action is left. Answers false when that takes too long.
    bool RunActions(float mostSeconds = 20);
    // Lays the board out and waits until the cards have arrived.
    void Settle();

    actions::ActionManager& Actions() override { return m_Actions; }
    gui::MouseController& Mouse() override { return m_Mouse; }
    bool IsEquationEntering() override { return m_IsEquationEntering; }
    equation::Card* DraggedCard() const override { return m_Dragged; }
    void CleanDrag() override { m_Dragged = nullptr; }
    bool IsMoveHalfDone() const override { return m_IsMoveHalfDone; }
    void UndoRules() override;
    engine::Rect ToolBarRect() const override { return m_ToolBar; }
    void SetHandCounter(int value) override { m_HandCounter = value; }
    int HandCounter() const override { return m_HandCounter; }

    // What the rules and the play screen would know.
    equation::Card* m_Dragged = nullptr;
    bool m_IsMoveHalfDone = false;
    bool m_IsEquationEntering = false;
    engine::Rect m_ToolBar{10, 480, 80, 80};
    int m_RuleUndoCount = 0;
    // Drawn behind the cards, when set.
    std::string m_Background;

private:
    void Draw();

    TestBench& m_Bench;
    actions::ActionManager m_Actions;
    gui::MouseController m_Mouse;
    int m_HandCounter = 0;
    // The bench's hooks outlive the level.
    std::shared_ptr<bool> m_Lifetime = std::make_shared<bool>();
};

}  // namespace test
