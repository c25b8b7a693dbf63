#include "actions/ActionShowTexture.h"
#include "board/animations/ActionAnimSign.h"
#include "board/brackets/Bracket.h"
#include "board/scenery/BubbleBurst.h"
#include "gui/screen/GUIUtility.h"
#include "rules/moves/Move.h"

namespace rules {
namespace {

using namespace actions;
using namespace board;
using namespace equation;
using gui::AppStatusManager;
using gui::GUIUtility;

constexpr float kRefusalSeconds = 1;

// A sum that was burst keeps its outline's record until it dissolves.
bool IsBubble(const Card* card) {
    const auto* sum = As<CardGroupAdd>(card);
    return sum && sum->HasBracket() && !sum->m_CanSimplify;
}

// The innermost bracket that is or holds the card, or none.
CardGroupAdd* FindParentBracket(Card* card) {
    for (; card && card->CountLevel() > Card::m_BoardLevel; card = card->parent) {
        if (IsBubble(card)) return Cast<CardGroupAdd>(card);
    }
    return nullptr;
}

// The outermost bubble round the card; when all are armoured, the outermost of those.
CardGroupAdd* FindParentBracketRecursiv(Card* card) {
    CardGroupAdd* outermost = nullptr;
    CardGroupAdd* outermostSoft = nullptr;
    for (CardGroupAdd* sum = FindParentBracket(card); sum; sum = FindParentBracket(sum->parent)) {
        outermost = sum;
        if (!sum->m_Bracket->IsArmored()) outermostSoft = sum;
    }
    return outermostSoft ? outermostSoft : outermost;
}

bool IsClickedInKillZone(engine::Vector2 devicePoint, const CardGroupAdd* sum) {
    return GUIUtility::AdaptToScreenRect(sum->m_WG2).Grown(AppStatusManager::CardSize / 4).Contains(devicePoint);
}

// The next simplification lets the terms loose.
void Burst(CardGroupAdd* sum, engine::Vector2 finger) {
    sum->m_CanSimplify = true;
    PlayBubbleBurst(finger, sum->m_WG2);
    ActionManager& actions = RunningLevel::instance->Actions();
    actions.Add(Sound("Sons/SndEff_Bubble_destroy"));
    actions.Add(Make<ActionRefreshBoard>());
}

// Lets the player burst a bubble with a double tap anywhere in it; of several, the outermost.
// Armour glints instead, and the signs that make it necessary pulse.
// A double tap on a card inside armour is left to the moves of that card.
class RlRuleKillBubble final : public RlRuleBase {
public:
    bool CanExecute(const Evt& evt, Card* card) override {
        m_Mcga = FindParentBracketRecursiv(card);
        if (!m_Mcga || (m_Mcga->m_Bracket->IsArmored() && !card->IsAGroup())) return false;
        return !AppStatusManager::UseKillBubbleCorner ||
               IsClickedInKillZone(GUIUtility::AdaptToScreen(evt.m_Pos), m_Mcga);
    }

    void ExecuteClic(const Evt& evt, Card*) override {
        if (m_Mcga->m_Bracket->IsArmored()) return CreateActionForbidden();
        AddAMove();
        Burst(m_Mcga, evt.m_Pos);
    }

private:
    void CreateActionForbidden() const {
        const engine::Texture* glints = engine::Texture::Load("Anims/brackets/BulleArmureFeedback");
        if (!glints) return;
        // See-through cards have a plain outline, with no rivets to glint.
        if (RlRuleMgr::PreferedCardType() != CardType::Transparent) {
            StartAction(
                Make<ActionShowTexture>(Bracket::Of(m_Mcga)->m_Where, glints, kRefusalSeconds, engine::Color::White()));
        }
        StartSound("Sons/SndEff_Abort");
        StartAction(Make<ActionAnimSign>(m_Mcga, kRefusalSeconds));
        StartAction(Make<ActionAnimSign>(Cast<CardGroup>(m_Mcga->parent), kRefusalSeconds));
    }

    CardGroupAdd* m_Mcga = nullptr;
};

// Lets the player burst a bubble by dropping the deck's bracket card, turned over, on it.
// It takes the innermost one, and costs no move.
class RlRuleKillBubble2 final : public RlRuleBase {
public:
    bool CanExecute(const Evt&, Card* card) override {
        return Is<CardElementBubble>(card) && !card->m_IsRecto && LevelFunc::CardIsOnDeck(card);
    }

    void ExecuteDragStart(const Evt&, Card* card) override {
        card->SetPhantom(true);
        m_DeckCardWantsToGo = Make<ActionCardWantsToGo>(card, OverWantsToGo(card));
        StartAction(m_DeckCardWantsToGo);
    }

    bool ExecuteDragMoveFirstPass(const Evt& evt, TargetInfo&) override {
        return Level().FindNearestCardWithBracketAtPos(evt.m_Pos, SnappingRadius()) != nullptr;
    }

    bool ExecuteSnappingDragEnd(const Evt& evt, Card* card) override {
        CardGroupAdd* sum = FindParentBracket(card);
        if (!sum) return false;
        if (sum->m_Bracket->IsArmored()) {
            StartSound("Sons/SndEff_A_SnapDetected_snap");
            return false;
        }
        Burst(sum, evt.m_Pos);
        return true;
    }

    void Abort() override {
        RlRuleBase::Abort();
        if (!m_DeckCardWantsToGo) return;
        m_DeckCardWantsToGo->EndAction();
        RemoveAction(m_DeckCardWantsToGo);
        m_DeckCardWantsToGo = nullptr;
    }

private:
    ActionPtr m_DeckCardWantsToGo;
};

const RuleRegistration<RlRuleKillBubble> registration{RuleName::kKillBubble};
const RuleRegistration<RlRuleKillBubble2> registration2{RuleName::kKillBubble2};

}  // namespace
}  // namespace rules
