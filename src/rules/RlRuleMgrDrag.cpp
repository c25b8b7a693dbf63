// The rule manager's half that runs a drag, from picking the card up to its flight back.

#include <algorithm>
#include <cmath>
#include <iterator>
#include <utility>

#include "actions/ActionManager.h"
#include "actions/Compose.h"
#include "board/LevelFunc.h"
#include "board/RunningLevel.h"
#include "board/animations/ActionCardZoom.h"
#include "board/animations/FloatingCards.h"
#include "board/brackets/CardFuncBracket.h"
#include "engine/core/StaticReset.h"
#include "engine/core/Time.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "equation/catalogue/CardPrototypeBank.h"
#include "gui/app/AppStatusManager.h"
#include "gui/app/AudioManager.h"
#include "gui/math/GeometryUtility.h"
#include "rules/RlRuleMgr.h"
#include "rules/RuleName.h"
#include "rules/snapping/RlSnapMgr.h"

namespace rules {

using namespace actions;
using namespace board;
using namespace engine;
using namespace equation;
using gui::AudioManager;

namespace {

constexpr float kHalfCard = gui::AppStatusManager::CardSize / 2;
constexpr float kZoomEasingPerSecond = 4;
constexpr float kFlyBackSecondsPerUnit = 0.0025f;
// A finger this near to where it picked a card up, in sizes of that card, still means that card.
constexpr float kHomeReach = 1.35f;

RunningLevel& Level() {
    return *RunningLevel::instance;
}

bool IsZeroOnBoard(const Card* card) {
    return card && !LevelFunc::CardIsOnDeck(card) && card->IsSameOrOpposite(CardPrototypeBank::m_CardZero);
}

bool IsLocked(const Card* card) {
    const auto* leaf = As<CardElementString>(card);
    return leaf && leaf->m_Locked;
}

bool HoldsACornerOf(const Rect& area, const Rect& rect) {
    return area.Contains({rect.x, rect.y}) || area.Contains({rect.XMax(), rect.y}) ||
           area.Contains({rect.x, rect.YMax()}) || area.Contains({rect.XMax(), rect.YMax()});
}

// Shrinks or grows towards the size that cards have where the finger is.
void EaseZoom(Card& copy, Vector2 finger) {
    const float zoom = Lerp(copy.m_ZL2.x, Board::GetBoardZoom(finger), kZoomEasingPerSecond * Time::DeltaTime());
    copy.m_ZL2 = {zoom, zoom};
    copy.ComputeLocal();
}

// A finger that trembles on a border crosses it many times a second, so these sounds ring out before they come again.
struct Ringing {
    engine::Sound edge;
    engine::Sound snap;
    const Card* snapCard = nullptr;  // only ever compared
} ringing;

const engine::StaticReset reset{[] { ringing = {}; }};

}  // namespace

// --- The start

void RlRuleMgr::ReceiveDragStart(const Evt& evt, Card* card) {
    if (card && card->m_InputCardBlocked) return;
    CleanStateDrag();
    m_CardDrag = nullptr;
    m_SpentGestureStart.reset();

    if (!GatherRules(evt, card)) {
        NonAutoRefuseAction(evt);
        m_SpentGestureStart = evt.m_StartPos;
        return;
    }
    if (m_ToolMgr.IsNormalToolCurrent()) RememberCardDrag(card);
    m_State = State::Draging;
    m_DragOrigin = LevelFunc::CardIsOnLeftBoard(card)    ? Origin::LeftSide
                   : LevelFunc::CardIsOnRightBoard(card) ? Origin::RightSide
                                                         : Origin::Elsewhere;
    CardFuncBracket::GetInstance().ForceCursorReleasedMode();
}

// False when the owner of a half-done move refuses.
bool RlRuleMgr::GatherRules(const Evt& evt, Card* card) {
    const auto offer = [&](RlRuleBase* rule) {
        if (!rule->CanExecute(evt, card)) return false;
        Trace(*rule, evt, "ExecuteDragStart");
        rule->ExecuteDragStart(evt, card);
        m_LRuleDragFound.push_back(rule);
        return true;
    };
    if (m_NonAutoRule) return offer(m_NonAutoRule);

    for (RlRuleBase* rule : m_ToolMgr.m_CurrentTool->m_LRuleDrag) {
        if (rule->IsActive()) offer(rule);
    }
    return true;
}

void RlRuleMgr::RememberCardDrag(Card* card) {
    m_IsDraggingZero = IsZeroOnBoard(card);
    if (!card || m_IsDraggingZero || m_LRuleDragFound.empty()) return;

    m_BoardCardDrag = card;
    m_CardDrag = card->CloneToCardDrag();
    // A card of the board is hidden while a copy of it is still flying to its place.
    if (!LevelFunc::CardIsOnDeck(card)) m_CardDrag->ShowCard(true);
    // The copy has no parent, so it starts from the card's place on the screen, not from that in its group.
    m_CardDrag->m_WL2.SetPosition(card->GetGlobalPos());
    m_CardDrag->m_ZL2 = card->m_ZG2;
}

// --- Every move

void RlRuleMgr::ReceiveDragMove(const Evt& evt) {
    if (m_CardDrag) {
        ShowCopy(evt);
        MoveCopy(evt.m_Pos);
        if (!m_ToolMgr.m_CurrentTool->PinsDragToItsCard()) UpdateDragCard(evt);
    }
    // Also a group worth 0 that the drag has just passed to.
    if (m_IsDraggingZero) {
        CleanStateDrag();
        CleanCardDrag();
        m_SpentGestureStart = evt.m_StartPos;
        return;
    }
    if (m_State == State::Snaping) FollowSnap(evt);
    if (m_State == State::Draging) CompeteForSnap(evt);
}

bool RlRuleMgr::IsCopyShown() const {
    return m_CardDrag && IsFloating(m_CardDrag);
}

// On the board the copy comes late, so that a flick never lifts its card.
void RlRuleMgr::ShowCopy(const Evt& evt) {
    const bool mayBeFlick =
        Level().board.IsInBoard(evt.m_StartPos) && Time::Now() - evt.m_Time <= gui::MouseController::m_SwipeMaxDuration;
    if (mayBeFlick || IsCopyShown()) return;

    m_CardDrag->m_ZL2 = m_BoardCardDrag->m_ZG2;
    Float(m_CardDrag);
    m_BoardCardDrag->SetPhantom(true);
}

void RlRuleMgr::MoveCopy(Vector2 finger) {
    if (m_CardDrag->IsAGroup() || LevelFunc::CardIsOnDeck(m_BoardCardDrag)) EaseZoom(*m_CardDrag, finger);

    const bool wasBlocked = std::exchange(m_IsBlocked, WouldLeaveItsSide(finger));
    if (!m_IsBlocked) {
        m_CardDrag->MoveToCoordinates(finger);
    } else if (!wasBlocked && !ringing.edge.IsPlaying()) {
        ringing.edge = AudioManager::PlayClip2D("Sons/SndEff_Abort4");
    }
    m_CardDrag->ComputeGlobal({1, 1}, {});
}

bool RlRuleMgr::WouldLeaveItsSide(Vector2 finger) const {
    if (m_DragOrigin == Origin::Elsewhere || IsRuleActive(RuleName::kChangeSide)) return false;
    const float size = m_CardDrag->GetVisibleCardRect().width / 2;
    return m_DragOrigin == Origin::LeftSide ? !Level().board.IsInBoardLeft(finger, size)
                                            : !Level().board.IsInBoardRight(finger, size);
}

// A card that is pulled clear of its group takes the group along; back over its own place it is alone again.
void RlRuleMgr::UpdateDragCard(const Evt& evt) {
    if (IsLocked(m_CardDrag)) return;

    const Card* lastCard = m_LPrecCardDrag.empty() ? m_BoardCardDrag : m_LPrecCardDrag.back();
    if (gui::GeometryUtility::ZoomRect(lastCard->m_WG2, kHomeReach).Contains(evt.m_Pos)) {
        if (m_LPrecCardDrag.empty()) return;
        HandDragTo(evt, m_LPrecCardDrag.back());
        m_LPrecCardDrag.pop_back();
        return;
    }

    Card* group = m_BoardCardDrag->parent;
    if (!group || group->CountLevel() <= Card::m_BoardLevel) return;
    const Rect surroundings = group->m_WG2.Grown(kHalfCard * Board::GetBoardZoom(evt.m_Pos));
    const bool wasHandedOn = !m_LPrecCardDrag.empty() && m_LPrecCardDrag.back() == m_BoardCardDrag;
    if (wasHandedOn || HoldsACornerOf(surroundings, m_CardDrag->m_WG2)) return;
    m_LPrecCardDrag.push_back(m_BoardCardDrag);
    HandDragTo(evt, group);
}

void RlRuleMgr::HandDragTo(const Evt& evt, Card* card) {
    m_BoardCardDrag->SetPhantom(false);
    ReceiveDragStart(evt, card);
    // Without this the card would blink out for a frame, and a release in that frame would not fly back.
    if (m_CardDrag) {
        ShowCopy(evt);
        MoveCopy(evt.m_Pos);
    }
}

void RlRuleMgr::FollowSnap(const Evt& evt) {
    if (m_SnappedRule) {
        Trace(*m_SnappedRule, evt, "ExecuteSnappingDragMove");
        m_SnappedRule->ExecuteSnappingDragMove(evt);
    }
    if (!m_SnappedRule) m_State = State::Draging;
}

void RlRuleMgr::CompeteForSnap(const Evt& evt) {
    SetSnappedRule(nullptr);
    RlRuleBase::TargetInfo target;
    for (RlRuleBase* rule : m_LRuleDragFound) {
        if (m_NonAutoRule && rule != m_NonAutoRule) continue;
        Trace(*rule, evt, "ExecuteDragMove");
        if (rule->ExecuteDragMoveFirstPass(evt, target)) SetSnappedRule(rule);
    }
    if (!m_SnappedRule) return;

    m_SnappedRule->ExecuteDragMoveSecondPass(evt, target);
    m_State = State::Snaping;
    if (target.m_Card == ringing.snapCard && ringing.snap.IsPlaying()) return;
    ringing.snapCard = target.m_Card;
    ringing.snap = AudioManager::PlayClip2D("Sons/SndEff_A_SnapDetected_snap", 0.3f);
}

// --- The release

void RlRuleMgr::ReceiveDragEnd(const Evt& evt, Card* card) {
    m_LastMissedClic.reset();
    // A card that is dropped near a button is no press: its move may need the deck, which another tool hides.
    if (!m_CardDrag) m_ToolMgr.ReceiveClic(evt);
    if (m_State == State::Waiting && m_SpentGestureStart != evt.m_StartPos) StartMissedDrag(evt);
    ReceiveDragMove(evt);

    ActionPtr flyBack;
    if (m_State != State::Waiting) {
        if (m_NonAutoRule) {
            ReleaseToOwner(evt, card);
        } else if (m_State == State::Snaping) {
            ReleaseOnSnap(evt, card);
        } else if (!ReleaseWithoutSnap(evt, card) && !ReleaseLongStroke(evt, card) && IsCopyShown()) {
            flyBack = MakeFlyBack();
        }
    }

    CleanStateDrag();
    CleanCardDrag();
    m_SpentGestureStart.reset();
    if (flyBack) Level().Actions().Add(flyBack);
}

// A very quick flick has no start of its own, and one that began while the board was busy has lost it.
void RlRuleMgr::StartMissedDrag(const Evt& release) {
    Evt start = release;
    start.m_Pos = release.m_StartPos;
    start.m_MousePos = release.m_MouseStartPos;
    ReceiveDragStart(start, Level().FindNearestCardAtPos(start.m_Pos, kHalfCard));
}

void RlRuleMgr::ReleaseToOwner(const Evt& evt, Card* card) {
    RlRuleBase& owner = *m_NonAutoRule;
    const bool isOnSnap = m_State == State::Snaping;
    const bool isAccepted = isOnSnap ? m_SnappedRule == &owner && owner.ExecuteNonAutoSnappingDragEnd(evt, card)
                                     : owner.ExecuteNonAutoDragEnd(evt, card);
    const char* hook = isOnSnap ? "ExecuteNonAutoSnappingDragEnd" : "ExecuteNonAutoDragEnd";
    if (isAccepted) Trace(owner, evt, hook);

    // Only a snap can be one step of several.
    if (isAccepted && (isOnSnap || owner.IsNonAutoFinished())) {
        LeaveNonAutoModeIfFinished();
    } else {
        NonAutoRefuseAction(evt);
    }
}

void RlRuleMgr::ReleaseOnSnap(const Evt& evt, Card* card) {
    for (RlRuleBase* rule : m_LRuleDragFound) {
        if (!rule->AcceptSwipe()) continue;
        Trace(*rule, evt, "ExecuteSnappingDragEnd");
        if (rule->ExecuteDragEnd(evt, card)) return GestureTaken(*rule);
    }
    RlRuleBase& rule = *m_SnappedRule;
    Trace(rule, evt, "ExecuteSnappingDragEnd");
    if (rule.ExecuteSnappingDragEnd(evt, card)) GestureTaken(rule);
}

bool RlRuleMgr::ReleaseWithoutSnap(const Evt& evt, Card* card) {
    return std::ranges::any_of(m_LRuleDragFound, [&](RlRuleBase* rule) {
        Trace(*rule, evt, "ExecuteDragEnd");
        const bool isTaken = rule->ExecuteDragEnd(evt, card);
        if (isTaken) GestureTaken(*rule);
        return isTaken;
    });
}

// A stroke up or down may be so long that the drag has passed to the group. Sideways the player does mean the group.
bool RlRuleMgr::ReleaseLongStroke(const Evt& evt, Card* card) {
    const Vector2 way = evt.m_Pos - evt.m_StartPos;
    if (m_LPrecCardDrag.empty() || std::abs(way.x) > std::abs(way.y)) return false;
    for (RlRuleBase* rule : std::exchange(m_LRuleDragFound, {})) rule->Abort();
    std::ranges::copy_if(
        m_ToolMgr.m_CurrentTool->m_LRuleDrag, std::back_inserter(m_LRuleDragFound), [&](RlRuleBase* rule) {
            return rule->IsStroke() && rule->IsActive() && rule->CanExecute(evt, m_LPrecCardDrag.front());
        });
    return ReleaseWithoutSnap(evt, card);
}

ActionPtr RlRuleMgr::MakeFlyBack() const {
    Card* home = m_BoardCardDrag;
    Card* flyer = m_CardDrag->CloneToCardDrag();
    const float seconds = Distance(home->GetGlobalPos(), m_CardDrag->m_WL2.Position()) * kFlyBackSecondsPerUnit;
    // During the flight the next move may take cards out of a group, or hide them from it in a capsule.
    const CardList members = home->IsAGroup() ? Cast<CardGroup>(home)->GetAllChildRecus() : CardList{};
    return Serie({
        Call([home, flyer] {
            Float(flyer);
            home->SetPhantom(true);
        }),
        Make<ActionCardZoom>(flyer, home->GetGlobalPos(), home->m_ZG2, seconds),
        Call([home, members, flyer] {
            Unfloat(flyer);
            home->SetPhantom(false);
            for (Card* member : members) member->SetPhantom(false);
        }),
    });
}

void RlRuleMgr::CleanStateDrag() {
    RlSnapMgr::StopSnap();
    for (RlRuleBase* rule : std::exchange(m_LRuleDragFound, {})) {
        if (rule != m_NonAutoRule) rule->Abort();
    }
    Unfloat(m_CardDrag);
    if (RlRuleBase* snapped = std::exchange(m_SnappedRule, nullptr)) snapped->NonAutoAbortDrag();
    m_State = State::Waiting;
    m_IsDraggingZero = false;
    if (CardLine* line = Level().GetEqtLine(); line && !m_KeepPhantomCards) line->SetPhantom(false);
}

void RlRuleMgr::CleanCardDrag() {
    if (m_BoardCardDrag) m_BoardCardDrag->SetPhantom(false);
    m_CardDrag = m_BoardCardDrag = nullptr;
    m_LPrecCardDrag.clear();
    m_IsBlocked = false;
}

}  // namespace rules
