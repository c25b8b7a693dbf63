#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "actions/ActionBase.h"
#include "engine/core/Geometry.h"
#include "equation/cards/CardFwd.h"
#include "gui/input/MouseController.h"

namespace board {
class RunningLevel;
}
namespace levels {
struct RuleInfo;
}

namespace rules {

class RlRuleMgr;
class RlSnapTarget;

using Evt = gui::MouseController::Evt;

// One move of the player: it accepts or refuses a gesture, edits the card tree, counts itself and animates.
// Left alone it refuses everything. The manager calls the hooks; `card` is the one under the finger, or none.
// A move registers itself (RuleRegistry.h), and its fields are as new again whenever a level starts.
class RlRuleBase {
public:
    // What the rules of a drag compete for at each move of the finger.
    struct TargetInfo {
        // A claim must be strictly nearer than this, so on a tie the earlier rule of the list keeps the snap.
        float DistMin = 1000;
        float Priority = 0;
        equation::Card* m_Card = nullptr;
        // The claim is on the marking of a half-done move, not on a card.
        bool m_IsGauffre = false;
        std::shared_ptr<RlSnapTarget> m_Target;
    };

    // One equation in a search that tries moves out, and the node that it was reached from.
    struct SearchNode {
        equation::CardLine* m_Eqt = nullptr;
        int m_MyID = 0;
        int m_ParentID = 0;
        int m_MyCouche = 0;  // depth
    };

    enum class Forced { No, Yes };

    virtual ~RlRuleBase() = default;

    bool IsActive() const { return m_ForceActivation || m_IsActive; }
    bool IsNonAutoFinished() const { return m_IsNonAutoFinished; }
    bool AcceptSwipe() const { return m_AcceptSwipe; }
    bool IsStroke() const { return m_IsStroke; }
    levels::RuleInfo GetRlInfo() const;

    // --- Every gesture

    // Changes nothing on the board, but may remember what the hooks of the same gesture need.
    virtual bool CanExecute(const Evt&, equation::Card* /*card*/) { return false; }
    // A tap goes to the first rule that accepts it.
    virtual void ExecuteClic(const Evt&, equation::Card* /*card*/) {}
    // Forgets the gesture and takes back its marks. Comes after every drag, and when a half-done move ends.
    virtual void Abort() { m_IsNonAutoFinished = true; }

    // --- Drags: all rules that accept one take part in it

    virtual void ExecuteDragStart(const Evt&, equation::Card* /*card*/) {}
    // While no rule holds a snap. A rule claims by beating the record and answering true; the last claim wins.
    virtual bool ExecuteDragMoveFirstPass(const Evt&, TargetInfo&) { return false; }
    // For the winner, which is the manager's snapped rule from now on.
    virtual void ExecuteDragMoveSecondPass(const Evt&, const TargetInfo&) {}
    // While this rule holds the snap, which it gives up with ReleaseSnap.
    virtual void ExecuteSnappingDragMove(const Evt&) {}
    // A release without a snap. False passes it on; when no rule takes it, the card flies back.
    virtual bool ExecuteDragEnd(const Evt&, equation::Card* /*card*/) { return false; }
    // A release on this rule's snap.
    virtual bool ExecuteSnappingDragEnd(const Evt&, equation::Card* /*card*/) { return false; }
    // The drag ends while this rule holds the snap.
    virtual void NonAutoAbortDrag() {}
    virtual void GUIDrawSnap() {}
    // While any rule says so, no drag passes to the group around its card.
    virtual bool PinsDragToItsCard() const { return false; }

    // --- The second half of a move, while this rule owns all input (RlRuleMgr::SetNonAutoMode)

    // For both, false is a refusal.
    virtual bool ExecuteNonAutoDragEnd(const Evt&, equation::Card* /*card*/) { return false; }
    virtual bool ExecuteNonAutoSnappingDragEnd(const Evt&, equation::Card* /*card*/) { return false; }
    // Goes with the beep of a refusal: a red puff under the finger.
    virtual void ShowRefusal(const Evt& evt);
    // Plays the second half for the player.
    virtual void ShowSolution() {}
    // Draws where the player must act.
    virtual void GUIDrawGauffre() {}

    // --- Life of the tool and the level

    // The rule's tool has become the current one.
    virtual void Start() {}
    // The undo button was pressed while its tool is the current one.
    virtual void DoCancel() {}
    // In every frame in which the level waits for input and the rule's tool is current.
    virtual void UpdateDeckCardWantsToGo() {}
    // In every GUI pass while the rule's tool is current and the tool bar shows.
    virtual void GUIDraw() {}
    // Appends the places without a card where a finger must be heard.
    virtual void GetLEventRect(std::vector<engine::Rect>& /*rects*/) const {}
    // A level starts or ends. For state outside the rule's own fields; makes no sound and touches no card.
    virtual void ResetSharedState() {}

    // --- Without a gesture

    // Simplifies `line` in place as this move would. Answers whether it changed.
    virtual bool TrySimplify(equation::CardLine& /*line*/) { return false; }
    // Makes the move with these cards of the live line.
    virtual void ApplyRule(const equation::CardList& /*cards*/, Forced) {}
    // Appends the equations that this move leads to from `current`, with `cards` as the deck.
    virtual void ApplyRule(SearchNode /*current*/, std::vector<SearchNode>& /*nodes*/,
                           const equation::CardList& /*cards*/) {}

    // The level editor allows every move.
    static inline bool m_ForceActivation = false;

    std::string m_Name;
    bool m_IsActive = true;
    // False leaves the second half of the move to the player.
    bool m_IsAutomatic = true;
    // A swipe reaches ExecuteDragEnd even while another rule holds a snap.
    bool m_AcceptSwipe = false;
    // The way that the finger goes from its card is the move, wherever it ends.
    bool m_IsStroke = false;
    bool m_IsNonAutoFinished = true;

protected:
    RlRuleBase() = default;
    RlRuleBase(RlRuleBase&&) = default;
    RlRuleBase& operator=(RlRuleBase&&) = default;

    static board::RunningLevel& Level();
    static RlRuleMgr& Manager();

    // Half a card: how near the finger must come to a card.
    static float SnappingRadius();
    static equation::Card* CardNear(engine::Vector2 point);
    // Where a deck card bobs to while it waits to be played again.
    static engine::Vector2 OverWantsToGo(const equation::Card* card);

    // As board::MakeNumber, but a hole in levels that let the player work results out.
    static equation::Card* MakeResult(double value);

    static void StartAction(actions::ActionPtr action);
    static void RemoveAction(const actions::ActionPtr& action);
    // All of exactly this class.
    static void RemoveAction(const std::type_info& actionClass);
    // Heard in the next fixed step.
    static void StartSound(std::string_view path);
    static void AddAMove();
    static void ReleaseSnap();

    // Removes a card as one counted move; a 0 appears when it was the last of its side.
    static void DestroyOrRespawn(equation::Card* card);
    // Puts a 0 on the side of `lastCard` and at its place: hidden, until `leaving` has played and a puff brings it.
    static actions::ActionPtr RespawnZero(const equation::Card* lastCard, actions::ActionPtr leaving = nullptr);
    // Shakes a card that may not go.
    static void RefuseRemoval(equation::Card* card);
    // The same for the last box, with the popup that says why.
    static void RefuseLosingLastBox(equation::Card* card);
    // The ShowRefusal of moves from the deck: a warning above the card that must be played. None shows nothing.
    static void WarnAtDeckCard(const equation::Card* deckCard);

    static void AppendSearchNode(std::vector<SearchNode>& nodes, const SearchNode& from, equation::CardLine* line);
};

}  // namespace rules
