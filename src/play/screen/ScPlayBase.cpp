#include "play/screen/ScPlayBase.h"

#include <algorithm>
#include <utility>

#include "actions/Compose.h"
#include "board/animations/ActionAnimX.h"
#include "board/history/CardLineHistory.h"
#include "board/scenery/MthDecor.h"
#include "engine/container/Container.h"
#include "engine/graphics/Texture.h"
#include "gui/app/AppStatusManager.h"
#include "gui/debug/DebugManager.h"
#include "gui/input/MouseFinger.h"
#include "gui/input/MouseFingerAdv.h"
#include "levels/ChapterManager.h"
#include "levels/LevelPrototype.h"
#include "levels/LevelTypeUtility.h"
#include "play/LevelController.h"
#include "play/LevelResult.h"
#include "play/replay/ActionPopupSolution.h"
#include "play/replay/InputInfoReader.h"
#include "play/screen/LevelTutorials.h"
#include "rules/RlRuleMgr.h"
#include "rules/RuleName.h"

namespace play {

using namespace board;
using namespace engine;
using namespace gui;
using levels::LevelTypeUtility;

namespace {

// Without any help the player adds and removes cards, and works the rest out alone.
void AllowOnlyMovesByHand(rules::RlToolBase& tool) {
    using rules::RuleName;
    tool.DisableAll();
    tool.m_IsAvalaible = true;
    for (const std::string_view name : {RuleName::kDeckToDiv, RuleName::kDeckToAdd, RuleName::kDeckToBubble,
                                        RuleName::kDeckToMult, RuleName::kTurnInDeck, RuleName::kCardDestruction}) {
        if (rules::RlRuleBase* rule = tool.FindRule(name)) rule->m_IsActive = true;
    }
}

bool IsOnButton(Vector2 place) {
    return std::ranges::any_of(ButtonManager::Instance().Buttons(), [place](const ButtonPtr& button) {
        return button->CanBePressed() && button->GetTrueRect().Contains(place);
    });
}

}  // namespace

ScPlayBase::ScPlayBase() = default;
ScPlayBase::~ScPlayBase() = default;

// --- The life of the screen

void ScPlayBase::Inject(Container& container) {
    Menu::Inject(container);
    chapterManager = &container.Resolve<levels::ChapterManager>();
    m_Tutorials = container.TryResolve<ITutorialRunnerFactory>();
}

void ScPlayBase::InternalAwake() {
    m_CurrentScene = this;
    m_TexHintButton = Texture::Load("Images/Fx/BTN05");
    mouseController.AdaptToScreen(appStatusManager->GetScreen());
    levelController = std::make_unique<LevelController>(*this);
    levelResult = std::make_unique<LevelResult>(*levelController);
    decor = std::make_unique<MthDecor>(*chapterManager);
    tutorialManager = m_Tutorials ? m_Tutorials->Create() : std::make_unique<LevelTutorials>();
    m_Reader = std::make_unique<InputInfoReader>(*levelController, [this] { ScRestartLevel(); });
    m_Reader->Pressed.Add(*this, [this](Vector2 place) { historyManager->PressAt(place); });
}

// Not left to the destructor: the level's cards and its process-wide state must be gone before the next scene comes.
void ScPlayBase::InternalOnDisable() {
    if (!levelController) return;
    EndLevel();
    m_Reader.reset();
    tutorialManager.reset();
    decor.reset();
    levelResult.reset();
    levelController.reset();
}

// --- The life of an attempt

void ScPlayBase::StartLevel(std::shared_ptr<levels::LevelPrototype> prototype, int index) {
    EndLevel();
    m_CurrentLevelIntIdx = index;
    LevelTypeUtility::levelType = LevelTypeUtility::TypeFor(*prototype);
    DebugManager::SetLevelId(prototype->m_LevelId);
    levelController->Start(std::move(prototype));
    ScStart();
    m_HasLevel = true;
}

void ScPlayBase::EndLevel() {
    m_HasLevel = false;
    tutorialManager->EndTuto();
    // At once: the next attempt's tutorial may bring bars of its own.
    if (decor->AreCinemaBarsShown()) decor->EndCine();
    actionManager.kill();
    m_Reader->Forget();
    historyManager.reset();
    if (m_ActionAnimX) std::exchange(m_ActionAnimX, nullptr)->EndAction();
    ButtonManager::Instance().DiscardAllButtons();
    DebugManager::Clear();
    DebugManager::SetLevelId("");
}

void ScPlayBase::ScStart() {
    m_CheckZeroLock = true;
    CreateBackButton("");
    decor->Start(m_CurrentLevelIntIdx);
    RenewBoxAnimation();
    InitHist();
}

void ScPlayBase::InitHist() {
    if (levelController->levelPrototype->m_HistoryMode == levels::LevelPrototype::HistoryMode::NoHelp) {
        AllowOnlyMovesByHand(levelController->ruleManager.m_ToolMgr.m_ToolNormal);
    }
    // The old one first: it has buttons of the same names.
    historyManager.reset();
    using enum CardLineHistory::User;
    historyManager =
        std::make_unique<CardLineHistory>(*levelController, LevelMode() == Mode::Replay ? Recording : Player);
}

void ScPlayBase::RenewBoxAnimation() {
    if (m_ActionAnimX) m_ActionAnimX->EndAction();
    m_ActionAnimX = std::make_unique<ActionAnimX>(levelController->levelPrototype->m_FxRadar);
}

// --- The passes of a frame. A button, an action or a hook may end the level in the middle of any of them.

void ScPlayBase::FixedUpdate() {
    if (!HasLevel()) return;
    if (!tutorialManager->IsBlocking()) {
        ScFixedUpdate();
        actionManager.FixedUpdate();
        if (!HasLevel()) return;
        levelController->FixedUpdate();
        levelController->FixedUpdateEnd();
    }
    tutorialManager->FixedUpdate();
    m_ActionAnimX->DoAction();
}

void ScPlayBase::ScFixedUpdate() {
    decor->FixedUpdate();
}

void ScPlayBase::Update() {
    if (InternalUpdate() || !HasLevel()) return;
    ScUpdate();
    if (!HasLevel()) return;
    // A review stands still under a question, as the board does.
    if (!IsAsking()) historyManager->Update();
    if (m_CheckZeroLock) levelController->LockZero();
}

void ScPlayBase::ScUpdate() {
    // In a replay the recogniser holds the recorded gesture, and the real pointer must not move it.
    if (!Replay()) ReadFinger();
    if (tutorialManager->IsBlocking() || mouseController.CurrentEvt().m_Type == MouseController::Type::DragEnd) {
        tutorialManager->Update();
    }
}

void ScPlayBase::ReadFinger() {
    if (MouseFingerAdv::m_EventRectForced) {
        std::vector<Rect> rects = levelController->GetLEventRect();
        for (const ButtonPtr& button : ButtonManager::Instance().Buttons()) rects.push_back(button->GetTrueRect2());
        MouseFingerAdv::SetLEventRect(rects);
    }
    using State = MouseController::State;
    const MouseController::Evt& gesture = mouseController.CurrentEvt();
    const bool wasWaiting = gesture.m_State == State::Waiting;
    mouseController.Update();
    if (wasWaiting && gesture.m_State != State::Waiting) m_IsPressOnButton = IsOnButton(gesture.m_MouseStartPos);
    // A card may lie under the button or close beside it. Only the rules don't hear of the press: tutorials go by it.
    if (m_IsPressOnButton) mouseController.m_DoEmit = false;
    if (MouseFinger::IsMultiTouch()) MouseFingerAdv::UpdateToucheSlide();
}

void ScPlayBase::OnGUI() {
    if (!HasLevel() || IsLeavingScene()) return;
    if (!tutorialManager->IsBlocking()) m_ActionAnimX->OnGUI();
    ScOnGUI();
    m_Reader->OnGUI();
    levelController->m_Recoder.OnGUI();
    Menu::OnGUI();
}

// --- What the level asks of its screen

ActionPopupSolution* ScPlayBase::Question() const {
    for (const actions::ActionPtr& action : actionManager.Actions()) {
        if (auto* const question = dynamic_cast<ActionPopupSolution*>(action.get())) return question;
    }
    return nullptr;
}

bool ScPlayBase::HandleOnScBackButton() {
    ActionPopupSolution* const question = IsUserTriggersBack() ? Question() : nullptr;
    if (!question) return Menu::HandleOnScBackButton();
    question->SayNo();
    return false;
}

InputInfoReader* ScPlayBase::Replay() const {
    return m_Reader && m_Reader->IsReading() ? m_Reader.get() : nullptr;
}

actions::ActionPtr ScPlayBase::StartTutorial(const std::string& name) {
    if (!appStatusManager->GetShowTutorial()) return nullptr;
    tutorialManager->StartTuto(name);
    tutorialManager->SetStepEnabled(false);
    return actions::Call([this] { tutorialManager->SetStepEnabled(true); });
}

bool ScPlayBase::IsTutorialRunning() const {
    return tutorialManager->HasUnfinishedStep();
}

bool ScPlayBase::IsTutorialMoveOnBoard() const {
    return tutorialManager->HasMoveOnBoard();
}

bool ScPlayBase::IsTutorialBannerShown() const {
    return tutorialManager->HasBanner();
}

bool ScPlayBase::AreCinemaBarsShown() const {
    return decor->AreCinemaBarsShown();
}

float ScPlayBase::HistoryPanelOffset() const {
    return historyManager ? historyManager->Depth() : 0;
}

bool ScPlayBase::IsForHistoryPanel(Vector2 start) const {
    return historyManager && historyManager->HoldsGesture(start);
}

}  // namespace play
