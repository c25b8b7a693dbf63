#pragma once

#include <memory>
#include <string>

#include "actions/ActionManager.h"
#include "board/LevelFunc.h"
#include "gui/input/MouseController.h"
#include "gui/menu/Menu.h"
#include "play/LevelHost.h"

namespace board {
class ActionAnimX;
class CardLineHistory;
class MthDecor;
}  // namespace board
namespace levels {
class ChapterManager;
}

namespace play {

class ActionPopupSolution;
class ITutorialRunnerFactory;
class InputInfoReader;
class LevelController;
class LevelResult;
class TutorialRunner;

// A screen with a level on it: it owns the controller and all that stands around it, and calls them in the order
// that each pass of a frame needs. The game and the level editor fill in the `Sc…` hooks.
// Until it has started a level, and again once it is switched off, it only runs its buttons.
class ScPlayBase : public gui::Menu, public LevelHost {
public:
    // The newest one; none once it has gone.
    static inline engine::Ref<ScPlayBase> m_CurrentScene;

    ScPlayBase();
    ~ScPlayBase() override;

    bool HasLevel() const { return m_HasLevel; }
    // A question waits for a yes or a no.
    bool IsAsking() const { return Question() != nullptr; }

    void Inject(engine::Container& container) override;
    virtual void ScRestartLevel() = 0;
    void RenewBoxAnimation();
    // A new history panel, which begins with the live line.
    void InitHist();

    actions::ActionManager& Actions() override { return actionManager; }
    gui::MouseController& Mouse() override { return mouseController; }
    InputInfoReader* Replay() const override;
    actions::ActionPtr StartTutorial(const std::string& name) override;
    bool IsTutorialRunning() const override;
    bool IsTutorialMoveOnBoard() const override;
    bool IsTutorialBannerShown() const override;
    bool AreCinemaBarsShown() const override;
    float HistoryPanelOffset() const override;
    bool IsForHistoryPanel(engine::Vector2 start) const override;

    gui::MouseController mouseController;
    actions::ActionManager actionManager{board::LevelFunc::ComputeParentHood};
    // From the screen's creation until it is switched off.
    std::unique_ptr<LevelController> levelController;
    std::unique_ptr<LevelResult> levelResult;
    std::unique_ptr<board::MthDecor> decor;
    std::unique_ptr<TutorialRunner> tutorialManager;
    std::unique_ptr<InputInfoReader> m_Reader;
    // Made anew for each attempt.
    std::unique_ptr<board::ActionAnimX> m_ActionAnimX;
    std::unique_ptr<board::CardLineHistory> historyManager;

    int m_CurrentLevelIntIdx = 0;  // in the level bank
    bool m_CheckZeroLock = true;

protected:
    void InternalAwake() override;
    void InternalOnDisable() override;
    // An open question takes the key before the screen does.
    bool HandleOnScBackButton() override;

    // Drops all that the last attempt had going, buttons too, and starts `prototype`. If that fails there is no level.
    void StartLevel(std::shared_ptr<levels::LevelPrototype> prototype, int index);
    virtual void EndLevel();

    // The hooks run only while there is a level. This one sets up what the screen shows around a new attempt.
    virtual void ScStart();
    virtual void ScFixedUpdate();
    virtual void ScUpdate();
    // Draws the level, then the history panel, then the actions.
    virtual void ScOnGUI() = 0;

    levels::ChapterManager* chapterManager = nullptr;

private:
    void FixedUpdate() final;
    void Update() final;
    void OnGUI() final;

    void ReadFinger();
    ActionPopupSolution* Question() const;

    // The press that is under way, or was the last, began on a button.
    bool m_IsPressOnButton = false;
    ITutorialRunnerFactory* m_Tutorials = nullptr;
    bool m_HasLevel = false;
};

}  // namespace play
