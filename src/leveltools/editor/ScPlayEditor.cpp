/*
 * Runs the level being edited as a playable one, with extra controls in debug mode. A start plays
 * the prototype shared through LevelTools::m_LvlPtoEdition, so what was edited there survives a
 * restart. Each frame, ScUpdate handles input and moves the level on, and ScOnGUI draws it layer
 * by layer. The debug controls can put a stored level's equation on the board and run the solver
 * on the live line; the stored level is kept in m_Reference, so that RunTest can compare its best
 * solution with the solver's result.
 */
#include "leveltools/editor/ScPlayEditor.h"

#include <fmt/format.h>

#include <cmath>

#include "actions/ActionManager.h"
#include "board/LevelFunc.h"
#include "board/animations/ActionBlockInput.h"
#include "board/animations/DeckActions.h"
#include "board/history/CardLineHistory.h"
#include "board/scenery/MthDecor.h"
#include "board/scenery/PlayScenery.h"
#include "engine/container/Container.h"
#include "engine/core/Guarded.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/core/Time.h"
#include "engine/graphics/Texture.h"
#include "engine/imgui/GUI.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "equation/checker/VerificationManager.h"
#include "gui/app/AppStatusManager.h"
#include "gui/input/MouseFinger.h"
#include "gui/screen/GUIUtility.h"
#include "gui/stats/GamingStatsManager.h"
#include "levels/ILevelBundleManager.h"
#include "levels/LevelBank.h"
#include "levels/LevelPrototype.h"
#include "levels/LevelTools.h"
#include "levels/LevelTypeUtility.h"
#include "leveltools/ToolScene.h"
#include "leveltools/editor/PutOnBoard.h"
#include "leveltools/editor/Verdict.h"
#include "leveltools/panels/BtRubber.h"
#include "play/LevelController.h"
#include "play/screen/PlayButtons.h"
#include "play/screen/TutorialRunner.h"
#include "rules/RlRuleMgr.h"
#include "rules/RuleName.h"
#include "shell/menus/ChapterChoice.h"

namespace leveltools {

using namespace board;
using namespace engine;
using namespace equation;
using gui::AppStatusManager;
using levels::LevelPrototype;
using levels::LevelTools;
using levels::LevelTypeUtility;

namespace {

// In the list of chapters, from 0.
constexpr int kChapter = 4;
constexpr Vector2 kRubber{0.93f, 0.32f};

// In units of 1024 x 768.
constexpr Rect kLevelField{150, 50, 100, 40};
constexpr Rect kLoadLevel{270, 50, 100, 40};
constexpr Rect kChapterField{500, 50, 100, 40};
constexpr Rect kLoadChapter{620, 50, 100, 40};
constexpr Rect kRunTest{800, 50, 100, 40};
constexpr Rect kViews{896, 92, 120, 116};
constexpr Rect kFirstView{904, 100, 100, 20};
// Three views, at y 100, 140 and 180, fill the box that ends at 208.
constexpr float kViewStep = 40;
constexpr Rect kSwitches{12, 252, 216, 466};
constexpr Rect kAllSteps{20, 260, 150, 30};
constexpr Rect kFirstStep{20, 300, 200, 20};
constexpr Rect kAllRules{20, 510, 150, 30};
constexpr Rect kFirstRule{20, 550, 200, 20};
// At 20 units a row there is room for ten steps before the button at y 510, and for eight rules
// before the box ends at 718. More names need a new layout.
constexpr float kSwitchStep = 20;

void Edit(const Rect& rect, std::string& text) {
    text = GUI::TextField(OnScreen(rect), text);
}

void Toggle(const Rect& rect, std::string_view label, bool& value) {
    value = GUI::Toggle(OnScreen(rect), value, label);
}

// One button for all of a column, which says what it will do, and one switch for each.
template <class Names, class Values>
void DrawColumn(const Rect& button, std::string_view all, const Rect& first, std::string_view each, const Names& names,
                bool& common, Values& values) {
    // The label tells what a press will do, so it reads False while the common value is true. A
    // press overwrites the single switches; changing a single switch leaves the common value as it
    // was.
    if (GUI::Button(OnScreen(button), fmt::format("{} to {}", all, common ? "False" : "True"))) {
        common = !common;
        values.fill(common);
    }
    // The values are matched to the names by index, so there must be at least as many of them.
    for (std::size_t index = 0; index < names.size(); ++index) {
        Toggle(first.Moved({0, kSwitchStep * static_cast<float>(index)}), fmt::format("{}{}", each, names[index]),
               values[index]);
    }
}

const ToolScene entry{"ScPlayEditor", [](Scene& scene) {
                          FurnishPlayScene(scene);
                          scene.CreateObject("PlayScreen").AddComponent<ScPlayEditor>();
                      }};

}  // namespace

// --- The life of the screen

void ScPlayEditor::Inject(Container& container) {
    ScPlayBase::Inject(container);
    // Kept as a pointer, so the container must outlive the screen. InternalAwake, LoadChapter and
    // LoadLevel go through it.
    m_Services = &container;
}

void ScPlayEditor::InternalAwake() {
    m_ReferenceScreen.emplace();
    // Needs m_Services, so Inject must have run. The bundle is switched before the chapter is
    // started by its number in the list.
    m_Services->Resolve<levels::ILevelBundleManager>().SwitchToDefault();
    shell::StartChapter_LL(*m_Services, kChapter);
    ScPlayBase::InternalAwake();
}

void ScPlayEditor::InternalOnDisable() {
    ScPlayBase::InternalOnDisable();
    m_ReferenceScreen.reset();
    // The level type is static and outlives this screen, so it is set back to Game for whatever
    // scene comes next.
    LevelTypeUtility::levelType = LevelTypeUtility::LevelType::Game;
}

void ScPlayEditor::ScRestartLevel() {
    // The first start without a level makes an empty one. It stays in the static, so later starts
    // find it again with its changes.
    if (!LevelTools::m_LvlPtoEdition) {
        LevelTools::m_LvlPtoEdition = LevelPrototype::CreateEmptyLvlPto();
        LevelTools::m_LvlPtoEdition->m_DisplayHorizontaly = LevelTools::m_LvlPtoEdition->m_FormatInLine = true;
    }
    // Written into the shared prototype itself, before StartLevel, so no rule listed there starts
    // with m_Auto set.
    for (levels::RuleInfo& rule : LevelTools::m_LvlPtoEdition->m_LRule) rule.m_Auto = false;
    StartLevel(LevelTools::m_LvlPtoEdition, 0);
}

void ScPlayEditor::ScStart() {
    ScPlayBase::ScStart();
    historyManager->Kill();
    // The deck is worked out from the equation by a queued action; LoadLevel queues the same one
    // after it changes the line.
    Actions().Add(actions::Make<ActionComputeDeckFromEq>());
    AddButtons();
    if (gamingStatsManager) gamingStatsManager->NotifyLevelStart("editor", "");
}

void ScPlayEditor::AddButtons() {
    play::PlayButtons corner(appStatusManager->GetScreen());
    // Undo and solution are switched off here; restart goes through ScRestartLevel and so plays
    // the edited prototype again.
    corner.undo->m_Activated = corner.solution->m_Activated = false;
    corner.restart->InputUp.Add(*this, [this] {
        PlayClickButtonSound();
        ScRestartLevel();
    });
    // The hint has no handler here: ScUpdate tests releases against this rectangle, and ScOnGUI
    // draws the button while there is a hint.
    m_RButtonHint = corner.HintRect();

    // A level lists this move only by mistake, and without it the rubber would do nothing.
    levelController->ruleManager.SetRuleAttribute(rules::RuleName::kCardDestruction, true, false);
    const auto rubber = std::make_shared<BtRubber>(kRubber, "Fx");
    // The handler lives inside the button, so it holds a raw pointer; a shared one would make the
    // button own itself and never be freed. The counter of seconds belongs to the lambda and lasts
    // from call to call, hence mutable.
    rubber->BTUpdate.Add(*rubber, [button = rubber.get(), seconds = 0.0f]() mutable {
        if (BtRubber::IsActive()) {
            seconds += Time::DeltaTime();
            // The growth is added to the scale, so the rubber swells while the sine is positive
            // and shrinks while it is negative, one pulse in about 0.63 seconds. Once inactive, it
            // returns to scale 1 and the next pulse starts afresh.
            const float growth = 0.05f * std::sin(10 * seconds);
            button->m_Scale += {growth, growth};
        } else {
            seconds = 0;
            button->m_Scale = {1, 1};
        }
    });
    gui::ButtonManager::Instance().AddButton(rubber);
}

// --- For scenes that bring more

void ScPlayEditor::KillUp() {
    if (!gui::MouseFinger::TestButtonUp(Rect::At({}, gui::GUIUtility::DeviceSize()))) return;
    // The mouse position is flipped in y and then converted to the layout's units before the cards
    // are searched, within half a card of the finger.
    const Vector2 finger = gui::GUIUtility::AdaptScreenToIpad(gui::GUIUtility::FlipY(Input::MousePosition()));
    Card* card = levelController->FindNearestCardAtPos(finger, AppStatusManager::CardSize / 2);
    // A release that hits no card of either board ends here, and leaves both the BtKillCard
    // handler and the input block as they are.
    if (!LevelFunc::CardIsOnLeftBoard(card) && !LevelFunc::CardIsOnRightBoard(card)) return;
    levelController->ruleManager.FindRule(rules::RuleName::kCardDestruction)
        ->ApplyRule({card}, rules::RlRuleBase::Forced::No);
    if (const auto button = gui::ButtonManager::Instance().GetButton("BtKillCard")) button->BTUpdate.Clear();
    ActionBlockInput::ForceUnblockInput();
}

void ScPlayEditor::printCpx(const CardGroup& group) {
    for (const CardElementComplex* card : group.GetLGpCpx()) Log::Info("CdCpx : " + card->Print());
}

// --- The passes of a frame

void ScPlayEditor::OnButtonBackButtonClicked() {
    if (gamingStatsManager) gamingStatsManager->NotifyLevelQuit();
    PlayClickButtonSound();
    LoadScene("Intro");
}

void ScPlayEditor::ScUpdate() {
    ScPlayBase::ScUpdate();
    // The debug mode's controls lie over cards.
    if (GUI::HasPress()) mouseController.ForgetPress();
    levelController->Update();
    if (tutorialManager->HasHintTuto() && gui::MouseFinger::TestButtonUp(m_RButtonHint)) {
        tutorialManager->DoHintTuto();
        PlayClickButtonSound();
    }
}

void ScPlayEditor::ScOnGUI() {
    // Later calls paint over earlier ones: the level, running actions, front scenery, tutorial,
    // buttons and, on top, the debug controls. A blocking tutorial keeps the actions from being
    // drawn.
    levelController->OnGUI();
    if (!tutorialManager->IsBlocking()) actionManager.OnGUI();
    decor->OnGUIFront();
    tutorialManager->OnGUI();
    if (tutorialManager->HasHintTuto()) DrawHintButton();
    gui::ButtonManager::Instance().OnGUI();
    if (AppStatusManager::editorMode == AppStatusManager::EditorMode::Debug) DrawDebug();
}

// --- The debug mode

void ScPlayEditor::DrawDebug() {
    DrawLoading();
    GUI::Box(OnScreen(kViews));
    Toggle(kFirstView, "SolverDebug", m_SolverDebug);
    Toggle(kFirstView.Moved({0, kViewStep}), "InputDebug", mouseController.m_ShowRect);
    Toggle(kFirstView.Moved({0, 2 * kViewStep}), "HistDebug", m_HistDebug);
    if (m_SolverDebug) DrawSolver();
}

void ScPlayEditor::DrawLoading() {
    Edit(kLevelField, m_LevelToLoad);
    Edit(kChapterField, m_ChapterToLoad);
    if (GUI::Button(OnScreen(kLoadLevel), "LOAD Lvl")) Guarded("loading the level", [this] { LoadLevel(); });
    if (GUI::Button(OnScreen(kLoadChapter), "LOAD Chpt")) Guarded("loading the chapter", [this] { LoadChapter(); });
    if (GUI::Button(OnScreen(kRunTest), "Run Test")) Guarded("the solver", [this] { RunTest(); });
}

void ScPlayEditor::DrawSolver() {
    GUI::Box(OnScreen(kSwitches));
    // The switches take effect at the next Run Test, which hands m_Switches to the rules.
    DrawColumn(kAllSteps, "All Steps", kFirstStep, "Step -> ", SolverSwitches::m_StepName, m_AllSteps,
               m_Switches.m_Steps);
    DrawColumn(kAllRules, "All Rules", kFirstRule, "", SolverSwitches::m_RuleName, m_AllRules,
               m_Switches.m_RulesSimplify);
}

void ScPlayEditor::LoadChapter() {
    const std::optional<int> number = ParseInt(m_ChapterToLoad);
    // Designers count chapters from 1 and the list counts from 0: typing 5 starts index 4, the
    // same as kChapter. A 0 or a text that is no number is logged and changes nothing.
    if (!number || *number < 1) return Log::Error(fmt::format("\"{}\" is no chapter", m_ChapterToLoad));
    shell::StartChapter_LL(*m_Services, *number - 1);
}

void ScPlayEditor::LoadLevel() {
    // Dropped first, so an empty field clears the reference, and a load that throws does not leave
    // the old one for RunTest to compare with.
    m_Reference.reset();
    if (m_LevelToLoad.empty()) return;
    m_Reference = m_Services->Resolve<levels::LevelBank>().LoadLevelById(m_LevelToLoad, levels::Decode::WithEquation);
    // A clone goes on the board, so that play cannot alter the reference. The edited prototype is
    // not touched either, and a restart brings it back.
    CardLine* line = m_Reference->m_EqtLine->Clone();
    RunningLevel::PatchCardPosition(*line);
    levelController->m_EqtLineList.ReplaceLiveLine(line);
    levelController->RefitTable();
    Actions().Add(actions::Make<ActionComputeDeckFromEq>());
}

void ScPlayEditor::RunTest() {
    // The rules work on a copy, printed before they change it; PutOnBoard then makes the result
    // the live line.
    CardLine* line = levelController->GetEqtLine()->Clone();
    Log::Info("Player : " + line->Print());
    TestRuleApply(line, m_Switches);
    PutOnBoard(*levelController, line);
    if (!m_Reference || !m_Reference->m_BestSolution) return;

    // The line is live on the board by now, so the solver gets a clone of its own. It starts from
    // what the switched rules left, but is not itself given the switches.
    const CardGroupAdd* result = VerificationManager::EquationSolver(line->Clone());
    Log::Info("Ref Result :" + m_Reference->m_BestSolution->Print());
    Log::Info("Player Result:" + result->Print());
    Log::Info(fmt::format("Verdict : {}", NameOf(result->CompareAbsoluteValue(m_Reference->m_BestSolution))));
}

}  // namespace leveltools
