#include <fmt/ostream.h>

#include "engine/core/Logger.h"
#include "equation/cards/TreeTools.h"
#include "equation/catalogue/CardMultiplicationDivisionUtility.h"
#include "rules/moves/Factors.h"
#include "rules/moves/Move.h"
#include "rules/moves/RlRuleDeckToMultOrDiv.h"

namespace rules {
namespace {

using namespace equation;
using engine::Rect;
using Art = CardMultiplicationDivisionUtility;

const engine::Logger logger{"RlRuleDeckToDiv"};

// Divides both sides by a deck card, never by 0, which the player holds under a term or among its denominators.
// Under a term that has no bar yet, it shows the one that would come.
class RlRuleDeckToDiv final : public RlRuleDeckToMultOrDiv {
public:
    RlRuleDeckToDiv() : RlRuleDeckToMultOrDiv(kDenominator) {}

    bool CanExecute(const Evt& evt, Card* card) override {
        return CanBeDivisor(card) && RlRuleDeckToMultOrDiv::CanExecute(evt, card);
    }

    void GUIDrawSnap() override {
        RlRuleDeckToMultOrDiv::GUIDrawSnap();
        if (!m_RSTFound || m_RSTFound->m_IsGauffre || !Art::CanDrawDivisionBar()) return;

        const Card* term = m_RSTFound->m_AssociatedCard;
        const auto* product = As<CardGroupMult>(term);
        if (product && product->CountNegativ() > 0) return;
        Art::DrawDivisionBarBetween(On(term), m_RSTFound->Area(), term->m_ZG2);
        logger.Debug("DrawDivisionBar {0} == {1} == {2}", fmt::streamed(On(term)), fmt::streamed(m_RSTFound->Area()),
                     fmt::streamed(term->m_ZG2));
    }

private:
    void AddPlainTermTargets(Card* term, float share) override {
        const Rect band = Under(term);
        const float height = band.height * share;
        RegisterSnapTarget({band.x, band.YMax() - height, band.width, height}, term, Orientation::Under);
    }
};

const RuleRegistration<RlRuleDeckToDiv> registration{RuleName::kDeckToDiv};

}  // namespace
}  // namespace rules
