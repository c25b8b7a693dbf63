#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Event.h"
#include "gui/widgets/PopupXEliminationError.h"
#include "play/replay/ShownSolution.h"
#include "play/screen/ChapterProgress.h"
#include "play/screen/PlayButtons.h"
#include "play/screen/ScPlayBase.h"
#include "play/screen/WinSequence.h"

namespace levels {
class ILevelBundleManager;
class LevelBank;
}  // namespace levels

namespace play {

struct TrialLevel;

// The screen on which children play. It opens the level that the profile context names, and goes on through the
// chapter: restart, undo, the shown solution, the win, the saved stars, the next level.
// A level that cannot be started is logged, and the screen goes back to where it came from.
class ScPlayHelp final : public ScPlayBase {
public:
    using State = WinSequence::State;

    // Under InputInfoReader::m_SolutionTester, for each level: "Chapter 2 - lvl 5 :TRUE", or ":FALSE".
    static engine::Event<const std::string&>& SolutionTested();

    State CurrentState() const { return m_Win ? m_Win->CurrentState() : State::Play; }
    bool IsShowingSolution() const { return m_Solution && m_Solution->IsShowing(); }
    bool ComputeShowUndo() const;
    std::optional<engine::Rect> PlayButtonRect() const { return m_Win ? m_Win->PlayButtonRect() : std::nullopt; }

    void Inject(engine::Container& container) override;
    // By its id, of which a path counts only the last part.
    void LoadGameLevel(std::string_view levelName);
    // By its index in the level bank. The pawn on the second edition's map goes one level on, after a restart too.
    void StartNextLevel(int which);
    void ScRestartLevel() override { StartNextLevel(m_CurrentLevelIntIdx); }
    void StartNextChapter();
    // Restarts the level, and replays its recording if it has one.
    void PlaySolution();

    Mode LevelMode() const override;
    void SetAvatarState(board::AvatarState state, equation::Card* card) override;
    void OpenXEliminationPopup() override { m_PopupXEliminationError.OpenPopup(); }

private:
    void InternalAwake() override;
    void Start() override;
    void InternalOnDisable() override;

    void StartLevelAt(int which);
    std::shared_ptr<levels::LevelPrototype> LoadLevel(int index) const;
    std::string SolutionPath(int index) const;
    void GiveUp(std::string_view levelId, std::string_view reason);
    void EndLevel() override;
    void ScStart() override;
    void InitBT();

    bool BackButtonReturnsWhereItBelongs() const override { return true; }
    void OnButtonBackButtonClicked() override;
    void OnReplayButtonClicked();
    void OnUndoMoveClicked();
    void OpenSolutionPopUp();
    void SetAskingToShowSolution(bool asking);
    bool OffersHint() const;

    void ReportWin();
    void GoOn();
    void UpdateSolutionTester();

    void ScFixedUpdate() override;
    void ScUpdate() override;
    void ScOnGUI() override;
    void UpdateButtons();

    levels::ILevelBundleManager* levelBundleManager = nullptr;
    levels::LevelBank* m_LvlBank = nullptr;
    const TrialLevel* m_Trial = nullptr;

    std::optional<ChapterProgress> m_Progress;
    std::optional<WinSequence> m_Win;
    std::optional<ShownSolution> m_Solution;
    std::optional<PlayButtons> m_Buttons;
    gui::PopupXEliminationError m_PopupXEliminationError;

    // The solution is offered only to a child who has tried this level more than once.
    bool m_HasPressedRestart = false;
    bool m_IsAskingToShowSolution = false;
    // Frames that the solution tester has waited for the win since the replay ended.
    int m_PassCount = 0;
};

}  // namespace play
