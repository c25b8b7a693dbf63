/*
 * Moves a level from play to the popup as a state machine. LookForWin leads from Play to
 * WinDetected; after that the GUI pass drives it, through WaitForTapOnBox to AnimWin, or back to
 * Play if the win is gone, and through PlayEndAnimation to MenuScore. Start has to come before a
 * win, since it creates the end animation that the later states use, and End drops it again.
 */
#include "play/screen/WinSequence.h"

#include <utility>

#include "board/CardGroupDeck.h"
#include "board/LevelFunc.h"
#include "board/animations/ActionAnimX.h"
#include "board/history/CardLineHistory.h"
#include "board/history/LineCheck.h"
#include "board/scenery/MthDecor.h"
#include "board/scenery/MthDrawX.h"
#include "engine/input/Input.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "gui/app/PrefMgr.h"
#include "gui/app/ProfileContext.h"
#include "gui/input/MouseFinger.h"
#include "gui/screen/GUIUtility.h"
#include "levels/LevelPrototype.h"
#include "levels/LevelTypeUtility.h"
#include "play/LevelController.h"
#include "play/LevelResult.h"
#include "play/screen/ScPlayBase.h"
#include "play/screen/TutorialRunner.h"
#include "play/win/ActionAnimWinSousLevel3.h"
#include "play/win/WinMenuWin2.h"
#include "play/win/WinMenuWin3.h"

namespace play {

using namespace board;
using namespace engine;
using namespace equation;
using namespace gui;
using levels::LevelTypeUtility;

namespace {

constexpr float kSecondsOfHopping = 1;
constexpr float kSecondsOfHoppingWithRadar = 2;
constexpr float kReachOfTapOnBox = 100;

std::unique_ptr<WinMenuBase> CreateMenuWin(const AppStatusManager& status) {
    if (PrefMgr::m_Game == PrefMgr::Game::CV) return std::make_unique<WinMenuWin3>(status);
    return std::make_unique<WinMenuWin2>();
}

// The mouse position is flipped and converted first, so that it is measured in the same units as
// the card's. A press less than 100 of these units from the position of m_WL2 counts, even if it
// misses the card itself.
bool IsPressedNear(const Card& card) {
    const Vector2 pointer = GUIUtility::AdaptScreenToIpad(GUIUtility::FlipY(Input::MousePosition()));
    return Input::MouseButtonDown() && Distance(pointer, card.m_WL2.Position()) < kReachOfTapOnBox;
}

}  // namespace

WinSequence::WinSequence(ScPlayBase& screen, const AppStatusManager& status)
    : m_Screen(screen), m_Menu(CreateMenuWin(status)) {}

WinSequence::~WinSequence() {
    m_Menu->OnDestroy();
}

void WinSequence::Start(Growth growth) {
    m_Growth = growth;
    m_ActionAnimWinSousLevel = std::make_unique<ActionAnimWinSousLevel3>();
}

void WinSequence::End() {
    if (m_ActionAnimWinSousLevel) std::exchange(m_ActionAnimWinSousLevel, nullptr)->EndAction();
    m_Menu->Close();
    m_SuspendedRules = {};
    // The next attempt may begin with another first line, so an answer kept from this one must not
    // be reused for a line that happens to read the same.
    m_WeighedLine.clear();
    m_State = State::Play;
}

std::optional<Rect> WinSequence::PlayButtonRect() const {
    if (m_State != State::MenuScore || !m_Menu->HasFinished() || !m_Menu->IsButtonPlayerEnabled()) return std::nullopt;
    return m_Menu->m_RButtonPlayNext;
}

// --- The frame

void WinSequence::Update() {
    // The level still runs in WinDetected, which is what lets an undo take the win back. From
    // AnimWin on it stands still.
    if (!IsScored()) m_Screen.levelController->Update();
    if (m_State == State::Play) {
        // Raised on each frame of Play, so it also comes back by itself after WinDetected has
        // lowered it and the win was undone.
        m_Screen.m_CheckZeroLock = true;
        m_Screen.levelController->FollowWindow();
    }
    // The rectangle covers the whole device, so a release anywhere darkens the background once the
    // menu has finished.
    if (m_State == State::MenuScore && m_Menu->HasFinished() &&
        MouseFinger::TestButtonUp(Rect::At({}, GUIUtility::DeviceSize()))) {
        m_Screen.decor->DarkenBackground();
    }
}

void WinSequence::LookForWin() {
    if (m_State != State::Play || !LevelFunc::IsWon()) return;
    // Without help a lone box is no win yet: the player may still be writing the other side, or mending it.
    const bool isHelped = LevelTypeUtility::levelType == LevelTypeUtility::LevelType::Game;
    if (!isHelped && !m_Screen.historyManager->HasEndedLevel()) return;
    if (isHelped && !IsInBalance()) return;

    // Comes before the wait for the running action, so that the player can't begin a spoiling move
    // in the meantime. It is reached again on each frame of that wait, and only the first call has
    // an effect.
    m_SuspendedRules.DisableRulesToShoot();
    if (m_Screen.levelController->m_State != RunningLevel::State::Waiting) return;

    if (!isHelped || HasBoardComeToRest()) WinDetected();
}

// Without guidance a card may have gone to one side only, and the box stand alone beside a wrong answer.
bool WinSequence::IsInBalance() {
    LevelController& level = *m_Screen.levelController;
    if (level.levelPrototype->IsGuided()) return true;

    const CardLine& line = *level.GetEqtLine();
    if (line.CountCard(CardClass::Capsule) > 0) return false;
    // LookForWin asks on every frame while the box stands alone. The line is therefore compared
    // with the level's first one only when its printed text has changed; otherwise the last answer
    // holds.
    if (std::string text = line.PrintAsJSON(); text != m_WeighedLine) {
        m_WeighedLine = std::move(text);
        m_IsInBalance = KeepsSolution(*level.m_EqtLineList.LineAt(0), line);
    }
    return m_IsInBalance;
}

// The answer is scored card by card, so created cards are opened first.
bool WinSequence::HasBoardComeToRest() {
    LevelController& level = *m_Screen.levelController;
    CardLine* line = level.GetEqtLine();
    if (line->CountCard(CardClass::Complex) == 0) return !line->IsMoving();

    // Opening the cards is itself an action that the level has to play out. The answer is false
    // for now, and a later frame asks again, until no Complex card is left and the line has
    // stopped moving.
    LevelFunc::ExploseAllCardCpx(line);
    level.ActivateDplMgr();
    level.EnterActionRunning();
    return false;
}

void WinSequence::WinDetected() {
    m_State = State::WinDetected;
    m_SinceWin.Restart();
    m_Screen.m_CheckZeroLock = false;
    m_Screen.tutorialManager->EndTuto();
    m_Screen.historyManager->Kill();
    if (Card* box = LevelFunc::FindX()) {
        m_Screen.m_ActionAnimX->SetCard(box);
        m_Screen.m_ActionAnimX->StartAction();
    }
}

// --- The GUI pass

void WinSequence::OnGUI() {
    // Drawn before the switch, so that the end animation and the menu lie over the level. In
    // MenuScore the level is no longer drawn.
    if (m_State != State::MenuScore) m_Screen.levelController->OnGUI();
    switch (m_State) {
    case State::Play: break;
    case State::WinDetected: WaitForTapOnBox(); break;
    case State::AnimWin: PlayEndAnimation(); break;
    case State::MenuScore:
        m_ActionAnimWinSousLevel->OnGUI();
        m_Screen.decor->m_DrawBottomSkelk = false;
        m_Menu->OnGUI();
        break;
    }
}

void WinSequence::WaitForTapOnBox() {
    const Card* box = LevelFunc::FindX();
    // An undo during the hopping ends up here. WinDetected has killed the history and given the
    // box its animation, so both are set up anew before play goes on. The suspended rules return
    // by a separate call, GiveRulesBack.
    if (!box || !LevelFunc::IsWon()) {
        m_Screen.RenewBoxAnimation();
        m_Screen.InitHist();
        m_State = State::Play;
        return;
    }
    const bool hasRadar = m_Screen.levelController->levelPrototype->m_FxRadar;
    // A tap only shortens the wait: an untouched box opens after 1 second, or after 2 in a level
    // with m_FxRadar.
    if (IsPressedNear(*box) || m_SinceWin.Passed(hasRadar ? kSecondsOfHoppingWithRadar : kSecondsOfHopping)) {
        StartMenuWin();
    }
}

void WinSequence::StartMenuWin() {
    // Nobody hears a release any more, and the card would hang over the end animation.
    m_Screen.levelController->CleanDrag();
    m_Screen.levelController->m_DrawX->XParticleShow(false);
    // Its button would show over the popup.
    CardGroupDeck::setFullDeckValue(false);
    // The hopping has to end before the next animation takes over the same box.
    m_Screen.m_ActionAnimX->EndAction();
    m_Screen.levelResult->ComputeResult();

    m_ActionAnimWinSousLevel->SetCard(LevelFunc::FindX());
    m_ActionAnimWinSousLevel->StartAction();
    // The creature is transformed in this animation only on side A, while the menu is told of a
    // new stage on either side.
    m_ActionAnimWinSousLevel->m_DoSkelkTransform = m_Growth.isNewStage && ProfileContext::m_IsSideA;
    m_State = State::AnimWin;
    m_Menu->Open(m_Growth.stage, m_Growth.isNewStage);
    // Raised last, when the result is computed, the menu is open and IsScored already answers
    // true, so a listener finds all of it in place.
    Scored();
}

void WinSequence::PlayEndAnimation() {
    ActionAnimWinSousLevel3& animation = *m_ActionAnimWinSousLevel;
    animation.OnGUI();
    // The animation's flags bring in the menu piece by piece: the halo, the creature, then the
    // menu itself. The last one changes the state, so PopupShown is raised once for each win.
    if (animation.m_CanDisplayOpenBoxHalo) m_Menu->ActivateHaloOpen();
    if (animation.m_CanShowSkelk) m_Menu->ActivateSkelkDisplay();
    if (animation.m_CanShowMenuWin) {
        m_Menu->ActivateMenuDisplay();
        m_State = State::MenuScore;
        PopupShown();
    }
    m_Menu->OnGUI();
}

}  // namespace play
