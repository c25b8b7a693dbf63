#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "actions/ActionManager.h"
#include "board/LevelFunc.h"
#include "engine/graphics/Image.h"
#include "gui/input/MouseController.h"
#include "play/support/Table.h"

namespace test {

// A level on the real controller, gesture recogniser and frame loop, and a finger to play it with:
//
//     MoveTable table{{"x + a + -a = 2", "XMinusX"}};
//     table.Drag("a", "-a");
//     EXPECT_EQ(table.Equation(), "x + 0 = 2");
class MoveTable : public Table, public play::LevelHost {
public:
    // The level has started, is at rest and listens.
    explicit MoveTable(const LevelText& level, BenchSettings settings = {});
    ~MoveTable() override;

    // On the same controller. Drops the running actions.
    void Start(const LevelText& level) override;
    void Start(std::shared_ptr<levels::LevelPrototype> level);

    // Calls `play`. With DUZAVUR_FILM set in the environment it also saves sixteen of the frames that this took
    // as screenshots/NAME.png in the build folder. For a single one there is Bench().Screenshot(name).
    void Film(std::string_view name, const std::function<void()>& play);

    TestBench& Bench() const override { return m_Bench; }
    play::LevelController& Level() const override { return *m_Level; }

    actions::ActionManager& Actions() override { return m_Actions; }
    gui::MouseController& Mouse() override { return m_Mouse; }
    Mode LevelMode() const override { return mode; }
    void SetAvatarState(board::AvatarState state, equation::Card*) override { avatarState = state; }
    void OpenXEliminationPopup() override { ++lastBoxWarnings; }

    // As in a replay the cards are in place at once; Game, before a Start, has them come in.
    Mode mode = Mode::Replay;
    board::AvatarState avatarState = board::AvatarState::Idle;
    int lastBoxWarnings = 0;

protected:
    virtual void FixedUpdate();
    // The level and its actions, on a plain table.
    virtual void Draw();

private:
    void Update();
    void OnGUI();
    void DrawFilm() const;

    mutable TestBench m_Bench;
    gui::MouseController m_Mouse;
    std::unique_ptr<play::LevelController> m_Level;
    // After the level, so that it goes first: its actions hold the level's cards.
    actions::ActionManager m_Actions{board::LevelFunc::ComputeParentHood};
    engine::Ref<engine::Component> m_Hooks;

    bool m_IsFilming = false;
    std::vector<engine::Image> m_Film;
};

}  // namespace test
