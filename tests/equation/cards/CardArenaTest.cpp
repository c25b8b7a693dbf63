#include "equation/cards/CardArena.h"

#include <gtest/gtest.h>

#include <memory>
#include <optional>

#include "actions/ActionBase.h"
#include "engine/core/Errors.h"
#include "equation/cards/Cards.h"
#include "equation/catalogue/CardPrototypeBank.h"

namespace equation {
namespace {

TEST(CardArena, ClonesGoToTheNewestScopeWhereverTheirSourceIs) {
    CardArena level;
    const CardArena::Scope levelScope{level};
    const Card* card = MakeCard<CardElementString>("a", CardType::Pokemon);
    {
        CardArena check;
        const CardArena::Scope checkScope{check};
        EXPECT_TRUE(check.Owns(card->Clone()));
        EXPECT_FALSE(check.Owns(card));
    }
    EXPECT_TRUE(level.Owns(card->Clone()));
    EXPECT_EQ(level.CardCount(), 2u);
}

TEST(CardArena, ALevelMayEndAfterTheNextHasBegun) {
    CardArena& outside = CardArena::Current();
    CardArena first;
    CardArena second;
    std::optional<CardArena::Scope> firstScope{first};
    std::optional<CardArena::Scope> secondScope{second};

    firstScope.reset();
    EXPECT_EQ(&CardArena::Current(), &second);
    secondScope.reset();
    EXPECT_EQ(&CardArena::Current(), &outside);
}

TEST(CardArena, ClearDestroysEveryCardAndUsesTheMemoryAgain) {
    CardArena arena;
    const auto action = std::make_shared<actions::ActionBase>();
    const void* firstPlace = arena.Make<CardHole>();
    for (int i = 0; i < 1000; ++i) arena.Make<CardHole>()->m_ActionDraw = action;
    EXPECT_EQ(action.use_count(), 1001);

    arena.Clear();
    EXPECT_EQ(action.use_count(), 1);
    EXPECT_EQ(arena.Make<CardHole>(), firstPlace);
}

TEST(CardArena, ACardThatCannotBeMadeLeavesNothingBehind) {
    CardArena arena;
    EXPECT_THROW(arena.Make<CardElementString>("nonsense", CardType::Letter), engine::InvalidOperationError);
    EXPECT_EQ(arena.CardCount(), 0u);
}

TEST(CardArena, TheCataloguesCardsOutliveALevelThatHeldThem) {
    CardPrototypeBank::Initialize();
    CardElementNumber* zero = CardPrototypeBank::m_CardZero;
    {
        CardArena level;
        auto* side = level.Make<CardGroupAdd>();
        side->Add(zero);
        CardArena{}.Clear();
        EXPECT_EQ(zero->parent, side);
        side->Kill();
    }
    EXPECT_EQ(zero->parent, nullptr);
    EXPECT_NE(zero->m_Tex, nullptr);
    EXPECT_EQ(zero->PrintAsJSON(), "N0");
}

}  // namespace
}  // namespace equation
