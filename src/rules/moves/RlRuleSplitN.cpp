#include <optional>

#include "engine/core/Math.h"
#include "equation/cards/TreeTools.h"
#include "rules/moves/Move.h"

namespace rules {
namespace {

using namespace actions;
using namespace board;
using namespace equation;

constexpr int kPrimes[] = {2, 3, 5, 7, 11};
constexpr float kSlideSeconds = 0.25f;

int WholeValue(const Card* number) {
    return engine::RoundToInt(static_cast<float>(Cast<CardElementNumber>(number)->Value()));
}

// None for a prime, and for anything below 2.
std::optional<int> FindFirstFactor(int number) {
    for (const int prime : kPrimes) {
        if (number > prime && number % prime == 0) return prime;
    }
    return std::nullopt;
}

// Lets the player split a positive number with a double tap: 12 becomes 2 times 6.
// The smallest prime factor comes first, and the rest slides out from behind it, in the same row.
class RlRuleSplitN final : public RlRuleBase {
public:
    bool CanExecute(const Evt&, Card* card) override {
        return Is<CardElementNumber>(card) && !LevelFunc::CardIsOnDeck(card) && FindFirstFactor(WholeValue(card));
    }

    void ExecuteClic(const Evt& evt, Card* card) override {
        if (!CanExecute(evt, card)) return;
        AddAMove();

        const int number = WholeValue(card);
        const int prime = *FindFirstFactor(number);
        Card* rest = MakeNumber(number / prime);
        CardGroupMult* product = ProductAround(card);
        product->Add(MakeNumber(prime), product->CardIsPositiv(card), card->GetIndexInParent());
        product->ReplaceChild(card, rest);

        StartAction(Serie({
            Make<ActionAnimAppears1>(rest, SlideDirection::Right, kSlideSeconds),
            Make<ActionBlockInput>(m_Name),
            Make<ActionRefreshBoard>(),
        }));
        StartSound("Sons/SndEff_A_Kill1");
    }
};

const RuleRegistration<RlRuleSplitN> registration{RuleName::kSplitN};

}  // namespace
}  // namespace rules
