#include <fmt/ostream.h>

#include "engine/core/Logger.h"
#include "equation/catalogue/CardMultiplicationDivisionUtility.h"
#include "rules/moves/Move.h"
#include "rules/moves/RlRuleDeckToMultOrDiv.h"

namespace rules {
namespace {

using namespace equation;
using engine::Rect;
using Art = CardMultiplicationDivisionUtility;

const engine::Logger logger{"RlRuleDeckToMult"};

void DrawDot(const Rect& left, const Rect& right, engine::Vector2 zoom, Art::From from) {
    const Rect dot = Art::DrawMultiplyBoutonBetween(left, right, zoom, from);
    logger.Debug("DrawMultiplyBouton {0} == {1} == {2} == {3}", fmt::streamed(left), fmt::streamed(right),
                 fmt::streamed(zoom), fmt::streamed(dot));
}

// Multiplies both sides by a deck card, which the player holds beside a term or between two factors.
// Beside a term that is no product yet, it shows the dot that would come.
class RlRuleDeckToMult final : public RlRuleDeckToMultOrDiv {
public:
    RlRuleDeckToMult() : RlRuleDeckToMultOrDiv(kNumerator) {}

    void GUIDrawSnap() override {
        RlRuleDeckToMultOrDiv::GUIDrawSnap();
        if (!m_RSTFound || !Art::CanDrawMultiplyBouton()) return;

        const Card* term = m_RSTFound->m_AssociatedCard;
        if (m_RSTFound->m_Orientation == Orientation::Right) {
            DrawDot(On(term), m_RSTFound->m_FinalTarget, term->m_ZG2, Art::From::Left);
        } else if (m_RSTFound->m_Orientation == Orientation::Left) {
            DrawDot(m_RSTFound->m_FinalTarget, On(term), term->m_ZG2, Art::From::Right);
        }
    }

private:
    void AddPlainTermTargets(Card* term, float share) override {
        const Rect left = LeftOf(term);
        const Rect right = RightOf(term);
        const float width = left.width * share;
        RegisterSnapTarget({left.x, left.y, width, left.height}, term, Orientation::Left);
        RegisterSnapTarget({right.XMax() - width, right.y, width, right.height}, term, Orientation::Right);
    }
};

const RuleRegistration<RlRuleDeckToMult> registration{RuleName::kDeckToMult};

}  // namespace
}  // namespace rules
