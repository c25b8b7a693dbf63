// The slash through two cards that cancel. No tool offers that move, so no level of ours asks for this step.

#include "gui/screen/GUIUtility.h"
#include "rules/moves/RlRuleNinja.h"
#include "tutorials/steps/Step.h"

namespace tutorials {
namespace {

using namespace equation;
using engine::Vector2;

// Slashes a card, and when the player has done that, its twin on the other side or its opposite on the same.
class MthTutoNinja2Sides final : public MthTutoCycle {
    bool LeadsOn(std::string_view move) const override { return move == rules::RuleName::kNinja2Sides; }

    static bool IsFirstCardSwiped() { return rules::RlRuleNinja2Sides::m_IsFirstCardSwiped; }

    static bool AreEqual(std::string_view a, std::string_view b) { return a == b; }
    static bool DifferByFirstSign(std::string_view a, std::string_view b) {
        return a == b.substr(1) || b == a.substr(1);
    }

    bool FindPair(const CardGroup* here, const CardGroup* there, bool (*match)(std::string_view, std::string_view)) {
        for (CardElementString* card : here->GetLNumOrStrCard()) {
            m_CardFound1 = card;
            m_CardFound2 = FirstOf(there->GetLNumOrStrCard(), [&](const Card* other) {
                return other != card && match(ValueOf(card), ValueOf(other));
            });
            if (m_CardFound2) return true;
        }
        return false;
    }

    bool FindCardsForAction() override {
        if (IsFirstCardSwiped()) return m_CardFound2 != nullptr;
        return FindPair(LeftSide(), RightSide(), AreEqual) || FindPair(LeftSide(), LeftSide(), DifferByFirstSign) ||
               FindPair(RightSide(), RightSide(), DifferByFirstSign);
    }

    const Card* NextCard() const { return IsFirstCardSwiped() ? m_CardFound2 : m_CardFound1; }

    Vector2 GetHandStartPos() const override { return m_HandStartPos; }
    Vector2 GetCardPosStart() const override { return Beside(NextCard(), -0.8f, 0.1f); }
    Vector2 GetCardPosEnd() const override { return Beside(NextCard(), 0.5f, -0.8f); }
    void ShowGesture() override { StartSwipe(); }

    Vector2 m_HandStartPos = gui::GUIUtility::DeviceSize() - Vector2{200, 220};
    Card* m_CardFound1 = nullptr;
    Card* m_CardFound2 = nullptr;
};

const TutoRegistration<MthTutoNinja2Sides> ninja2Sides{"MthTutoNinja2Sides"};

}  // namespace
}  // namespace tutorials
