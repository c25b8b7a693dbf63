#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "actions/ActionCounter.h"
#include "engine/core/Event.h"
#include "engine/core/Logger.h"
#include "equation/catalogue/CardType.h"
#include "rules/RlRuleBase.h"
#include "rules/tools/RlToolMgr.h"

namespace engine {
class Texture;
}

namespace rules {

// Hands the player's gestures to the rules of the current tool, and knows no move itself.
// A tap goes to the first rule that accepts it; a drag is a competition among all that do. While a move is half
// done its rule owns all input. There is one for the process: a level only sets the rules' flags.
class RlRuleMgr {
public:
    enum class State { Waiting, Draging, Snaping };

    // The one that rules and levels use; made when first asked for.
    static RlRuleMgr& Instance();
    RlRuleMgr();
    RlRuleMgr(const RlRuleMgr&) = delete;
    RlRuleMgr& operator=(const RlRuleMgr&) = delete;

    // --- The level's rules

    // The style of the cards that moves make.
    static equation::CardType PreferedCardType();
    // By its exact name; none when no tool lists it.
    RlRuleBase* FindRule(std::string_view name) const;
    // The rule's own flag, whatever RlRuleBase::m_ForceActivation says.
    bool IsRulesActivated(std::string_view name) const;
    // Whether the player may make that move now.
    bool IsRuleActive(std::string_view name) const;

    // Takes names in any letter case, and obsolete ones. An unknown name is logged.
    void SetRuleAttribute(std::string_view name, bool isActive, bool isAutomatic);
    void ApplyLRuleInfo(std::span<const levels::RuleInfo> rules);
    void DisableAll() { m_ToolMgr.DisableAll(); }
    void ComputeAvailability() { m_ToolMgr.ComputeAvailability(); }
    // Drops the drag, a half-done move and all that rules remember. Silent, and safe when the cards are gone.
    void ForgetLevel();

    // --- Gestures. `card` is the one under the finger, or none.

    void ReceiveClic(const Evt& evt, equation::Card* card);
    void ReceiveDoubleClic(const Evt& evt, equation::Card* card);
    void ReceiveLongClic(const Evt& evt, equation::Card* card);
    void ReceiveDragStart(const Evt& evt, equation::Card* card);
    void ReceiveDragMove(const Evt& evt);
    void ReceiveDragEnd(const Evt& evt, equation::Card* card);

    // A rule has acted on a tap or a release. Not raised for the second half of a move.
    engine::Event<const RlRuleBase&> GestureTaken;

    // --- The drag

    State DragState() const { return m_State; }
    RlRuleBase* SnappedRule() const { return m_SnappedRule; }
    void SetSnappedRule(RlRuleBase* rule);
    // Lets the rules of the drag go, and takes the copy off the board.
    void CleanStateDrag();
    // Forgets the dragged card and its copy.
    void CleanCardDrag();

    // --- A move whose second half is left to the player

    bool IsInsideNonAutoState() const { return m_NonAutoRule != nullptr; }
    RlRuleBase* NonAutoRule() const { return m_NonAutoRule; }
    int NonAutoNbError() const { return m_NonAutoNbError; }
    // Aborts the present owner of the input and makes `rule`, which may be none, the new one.
    void SetNonAutoMode(RlRuleBase* rule);

    // --- Undo and drawing

    // A line was stored: the deck files the card that it used.
    void AddOneLine();
    void DoUndo();

    void GUIShow();
    // Only the placeholders of a half-done move.
    void GUIDrawTarget();
    // Appends the places without a card where a finger must be heard.
    void GetLEventRect(std::vector<engine::Rect>& rects) const;

    // At this many refusals the owner shows its solution; below 0, never.
    static inline int NonAutoMaxError = -1;

    RlToolMgr m_ToolMgr;
    // At the level Debug it tells which rule gets each gesture.
    engine::Logger m_Logger{"RlRuleMgr"};

    // The copy that follows the finger. A rule may put another in its place: it is shown at the next move.
    equation::Card* m_CardDrag = nullptr;
    // The card of the board or the deck that it was copied from, a ghost while the copy shows.
    equation::Card* m_BoardCardDrag = nullptr;
    // The end of a drag leaves the ghosts in the equation as they are.
    bool m_KeepPhantomCards = false;

    // The hand that demonstrates a second half: its picture, where it comes from, and how many are on their way.
    const engine::Texture* m_NonAutoHand = nullptr;
    static constexpr engine::Vector2 m_PosHandWaiting{512, 720};
    const std::shared_ptr<actions::ActionCounter::Counter> m_ShowHandCounter;

private:
    enum class Origin { Elsewhere, LeftSide, RightSide };

    // Answers whether nobody took the click, so that it may still become half of a double click.
    bool OfferClic(const Evt& evt, equation::Card* card, const RuleList& rules, std::string_view gesture);
    void Trace(const RlRuleBase& rule, const Evt& evt, std::string_view gesture) const;
    void NonAutoRefuseAction(const Evt& evt);
    void LeaveNonAutoModeIfFinished();

    // RlRuleMgrDrag.cpp
    bool GatherRules(const Evt& evt, equation::Card* card);
    void RememberCardDrag(equation::Card* card);
    bool IsCopyShown() const;
    void ShowCopy(const Evt& evt);
    void MoveCopy(engine::Vector2 finger);
    bool WouldLeaveItsSide(engine::Vector2 finger) const;
    void UpdateDragCard(const Evt& evt);
    void HandDragTo(const Evt& evt, equation::Card* card);
    void FollowSnap(const Evt& evt);
    void CompeteForSnap(const Evt& evt);
    void StartMissedDrag(const Evt& release);
    void ReleaseToOwner(const Evt& evt, equation::Card* card);
    void ReleaseOnSnap(const Evt& evt, equation::Card* card);
    bool ReleaseWithoutSnap(const Evt& evt, equation::Card* card);
    bool ReleaseLongStroke(const Evt& evt, equation::Card* card);
    actions::ActionPtr MakeFlyBack() const;

    State m_State = State::Waiting;
    RuleList m_LRuleDragFound;
    RlRuleBase* m_SnappedRule = nullptr;
    // The cards that handed this drag on to their group, innermost first.
    equation::CardList m_LPrecCardDrag;
    Origin m_DragOrigin = Origin::Elsewhere;
    bool m_IsDraggingZero = false;
    bool m_IsBlocked = false;  // the copy is held back at the edge of its side
    // Where a gesture began that is over although its finger is still down.
    std::optional<engine::Vector2> m_SpentGestureStart;

    RlRuleBase* m_NonAutoRule = nullptr;
    int m_NonAutoNbError = 0;

    std::optional<Evt> m_LastMissedClic;
};

}  // namespace rules
