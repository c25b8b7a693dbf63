#pragma once

#include <memory>
#include <optional>
#include <string>

#include "leveltools/editor/SolverPipelines.h"
#include "leveltools/panels/ReferenceScreen.h"
#include "play/screen/ScPlayBase.h"

namespace levels {
class LevelBank;
class LevelPrototype;
}  // namespace levels

namespace leveltools {

// The older editor: it plays the level editor's level, with a rubber for the board's cards. In the debug mode it also
// brings up the equation of any shipped level, and lets the first solver loose on it.
// Without an edited level it starts with an empty one.
class ScPlayEditor final : public play::ScPlayBase {
public:
    void Inject(engine::Container& container) override;
    void ScRestartLevel() override;

    // For the updates of a scene's button "BtKillCard": the next finger that lifts over a card destroys that card, and
    // the button hears no more.
    void KillUp();
    // Logs each created card of the group, at any depth.
    static void printCpx(const equation::CardGroup& group);

private:
    void InternalAwake() override;
    void Start() override { ScRestartLevel(); }
    void InternalOnDisable() override;
    void ScStart() override;
    void AddButtons();

    void OnButtonBackButtonClicked() override;
    void ScUpdate() override;
    void ScOnGUI() override;

    // The debug mode
    void DrawDebug();
    void DrawLoading();
    void DrawSolver();
    void LoadChapter();
    void LoadLevel();
    void RunTest();

    engine::Container* m_Services = nullptr;
    std::optional<ReferenceScreen> m_ReferenceScreen;

    std::string m_ChapterToLoad;
    std::string m_LevelToLoad;
    // The level that was loaded last, for its best solution.
    std::shared_ptr<levels::LevelPrototype> m_Reference;

    bool m_SolverDebug = false;
    bool m_HistDebug = false;
    SolverSwitches m_Switches;
    bool m_AllSteps = true;
    bool m_AllRules = true;
};

}  // namespace leveltools
