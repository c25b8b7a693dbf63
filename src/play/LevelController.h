#pragma once

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "board/RunningLevel.h"
#include "gui/input/MouseController.h"
#include "play/LevelHost.h"
#include "play/Timer.h"
#include "play/replay/LevelRecorder.h"

namespace rules {
class RlRuleMgr;
}

namespace play {

// Runs one level after another for its host: sets the table, hands gestures to the rules, waits for each move to
// play out, stores the line for undo, and draws the board. The host calls, in this order and in every frame:
// for each fixed step its actions, FixedUpdate and FixedUpdateEnd; its recogniser, Update and LockZero; OnGUI.
class LevelController final : public board::RunningLevel {
public:
    explicit LevelController(LevelHost& host);
    ~LevelController() override;

    // The places where a finger must be heard: terms, deck, tools, what rules ask for, and the bubbles' corners.
    std::vector<engine::Rect> GetLEventRect() const;

    // Also for a restart. The host has dropped its actions before: they hold cards of the last attempt.
    void Start(std::shared_ptr<levels::LevelPrototype> prototype);
    // Allows the level's moves and no others, and makes the rules forget whatever they were in the middle of.
    void PrepareRules();

    void FixedUpdate();
    // The simplifications that count as no move.
    void FixedUpdateEnd();
    void Update();
    // Dispatches one gesture, which need not come from the recogniser; `doEmit` false is a frame without one.
    void UpdateWaiting_LL(const gui::MouseController::Evt& evt, bool doEmit);
    // Puts a lock on a 0 that is all that is left of its side.
    void LockZero();
    // Whether no card moves or is about to. Asked in every frame, it gives up a half-done move on the way there.
    bool ComeToRest();
    // After a change of the window's shape, refits the table as soon as the cards are at rest.
    void FollowWindow();
    void OnGUI();

    // Takes the last move back, or the first half of one.
    void Undo();

    actions::ActionManager& Actions() override { return root.Actions(); }
    gui::MouseController& Mouse() override { return root.Mouse(); }
    void SetAvatarState(board::AvatarState state, equation::Card* card) override { root.SetAvatarState(state, card); }
    void OpenXEliminationPopup() override { root.OpenXEliminationPopup(); }
    bool IsBeingEdited() const override { return root.LevelMode() == LevelHost::Mode::Edition; }
    bool IsEquationEntering() override;

    equation::Card* DraggedCard() const override;
    void CleanDrag() override;
    bool IsMoveHalfDone() const override;
    void UndoRules() override;
    engine::Rect ToolBarRect() const override;
    void SetHandCounter(int value) override;
    int HandCounter() const override;

    LevelHost& root;
    rules::RlRuleMgr& ruleManager;
    Timer timer;
    LevelRecorder m_Recoder{root.Mouse()};

private:
    void ForgetLastAttempt();
    void FillDeck();
    void OfferBubbleCard();
    void BringDeckIn();
    void StartBoxEffects();
    void StartTimer();
    bool PresentsEquation() const;
    void PresentEquation();

    void FindBoxes();
    void PlaceBoard();
    void UpdateActionRunning();
    void UpdateWaiting();
    void NoteLine();
    void StoreLine();
    void CleanBoard();
    void OnGUINbMove() const;

    // Each attempt makes its cards in one of these. Those of the last attempt stay valid through the present one,
    // since the win popup and the end animation still hold them when the next level starts.
    std::array<equation::CardArena, 2> m_AttemptArenas;
    std::optional<equation::CardArena::Scope> m_AttemptScope;
    std::size_t m_AttemptCount = 0;

    // The first layout needs the sizes that only a GUI pass works out.
    bool m_WasDrawn = false;
    bool m_FirstMoveDone = false;
    // A move has ended for the player while the tree was still changing.
    bool m_IsStoreDue = false;
};

}  // namespace play
