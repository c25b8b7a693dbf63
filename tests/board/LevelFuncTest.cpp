/*
 * Builds small levels from equation text and puts the LevelFunc questions to them. Those questions
 * are asked without naming a level, so a TestLevel has to be constructed first and stay alive
 * while they are asked. Answers are compared with cards taken from the same level, by pointer, so
 * two equal cards would still count as different.
 */
#include "board/LevelFunc.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "board/CardGroupDeck.h"
#include "board/support/TestLevel.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"

namespace board::LevelFunc {
namespace {

using namespace equation;
using ::test::TestBench;
using ::test::TestLevel;
using testing::ElementsAre;

TEST(LevelFunc, ALevelIsWonWhenItsOnlyBoxIsAlone) {
    // The box must be alone on one side and absent from the other. A zero beside it ("Key; N0 =
    // N3") or a minus on it already spoils the win, and so does a box inside a created card
    // opposite. The number of terms on the other side doesn't matter: "C1; C2 = KeyT" is won.
    const std::pair<const char*, bool> cases[] = {
        {"Key = N3", true},       {"C1; C2 = KeyT", true},     {"KeyL = cpx(add(C1;C2))", true},
        {"-Key = N3", false},     {"Key; N0 = N3", false},     {"Key = -Key", false},
        {"add(Key) = N3", false}, {"div(Key;N1) = N3", false}, {"Key = cpx(add(Key;C1))", false},
        {"C1 = C1", false},
    };
    TestBench bench;
    for (const auto& [equation, isWon] : cases) {
        const TestLevel level{bench, equation};
        EXPECT_EQ(IsWon(), isWon) << equation;
    }
    // Each level of the loop died with its iteration, so this asks with no level left and expects
    // a plain no.
    EXPECT_FALSE(IsWon());
}

TEST(LevelFunc, KnowsWhereACardLies) {
    TestBench bench;
    TestLevel level{bench, "C1; mult(C2;add(Key;add(C3))) = C4", {.deck = {"C1"}}};
    level.Settle();
    // The leaves come in reading order, C1, C2, Key, C3, C4. Changing the equation shifts what
    // these indices mean.
    const CardList leaves = level.GetEqtLine()->GetEqCard();
    Card *term = leaves[0], *factor = leaves[1], *box = leaves[2], *deepest = leaves[3], *lone = leaves[4];
    Card* inDeck = level.m_CardGroupDeck->Get(0);

    using Question = bool (*)(const Card*);
    // Each row names exactly the cards that get a yes. The bubble directly inside the product is
    // the armored one: Key lies right in it, while C3 sits one bubble deeper and is found only by
    // the recursive question. C4 is the sole term of its side, so it alone asks for a zero to
    // respawn.
    const std::pair<Question, CardList> cases[] = {
        {CardIsOnLeftBoard, {term, factor, box, deepest}},
        {CardIsOnRightBoard, {lone}},
        {CardIsOnDeck, {inDeck}},
        {CardIsOnTopOfBoard, {term, lone}},
        {CardIsOnTopOfRightBoard, {lone}},
        {ShouldRespawnZero, {lone}},
        {IsCardInsideMultGroupRecursive, {factor, box, deepest}},
        {IsCardInBubble, {box, deepest}},
        {IsCardInArmoredBubble, {box}},
        {IsCardInsideArmoredBubbleRecursive, {box, deepest}},
    };
    for (const auto& [question, expected] : cases) {
        // The side itself and a null pointer are candidates too, so every question must also
        // answer no to those. The order matters, because the lists are compared element by
        // element.
        CardList cards{term, factor, box, deepest, lone, inDeck, &level.Left(), nullptr};
        std::erase_if(cards, std::not_fn(question));
        EXPECT_EQ(cards, expected);
    }

    // Climbs from C3 through both bubbles and stops at the product, the term lying directly on the
    // side. A deck card has no such term.
    EXPECT_EQ(GetParentOnBoard(deepest), level.Left().Get(1));
    EXPECT_EQ(GetParentOnBoard(inDeck), nullptr);
    EXPECT_EQ(GetGrpAddIfMultGroupContainsBubble(level.Left().Get(1)), box->parent);
    EXPECT_THAT(FindAllBubbleBrackets(), ElementsAre(box->parent, deepest->parent));
    EXPECT_THAT(FindAllGroupWithoutX(Side::Left), ElementsAre(term));
    // Key is in the equation, but FindX does not report it from inside the product's bubble.
    EXPECT_EQ(FindX(), nullptr);
    EXPECT_FALSE(CardsAreOnSameSide(term, lone));

    EXPECT_EQ(level.FindNearestCardAtPos(inDeck->m_WG2.Center(), 36), inDeck);
    // Both cards have a bubble as parent, yet only the inner one is found; the one that is a
    // factor of the product is not.
    EXPECT_EQ(level.FindNearestCardWithBracketAtPos(deepest->m_WG2.Center(), 36), deepest->parent);
    EXPECT_EQ(level.FindNearestCardWithBracketAtPos(box->m_WG2.Center(), 36), nullptr);
    level.m_DeckIsVisible = false;
    EXPECT_EQ(level.FindNearestCardAtPos(inDeck->m_WG2.Center(), 36), nullptr);
}

TEST(LevelFunc, SeesWhenCancellingWouldTakeTheLastBoxes) {
    // True needs boxes in the fraction and none elsewhere. A box opposite makes it false, even
    // when hidden in a created card, and so does a fraction without boxes.
    const std::pair<const char*, bool> cases[] = {
        {"div(Key;Key) = N1", true},
        {"div(Key;Key) = Key", false},
        {"div(Key;Key) = cpx(add(Key;N1))", false},
        {"div(cpx(add(Key;N1));cpx(add(Key;N1))) = N1", true},
        {"div(C1;C1) = Key", false},
        {"div(C1;C1) = N1", false},
    };
    TestBench bench;
    for (const auto& [equation, takesLast] : cases) {
        const TestLevel level{bench, equation};
        auto* fraction = Cast<CardGroup>(level.Left().Get(0));
        EXPECT_EQ(XDivXEliminatesLastRemainingXInstances(fraction->Get(1), fraction->Get(0)), takesLast) << equation;
        EXPECT_EQ(GroupContainsLastRemainingXInstances(fraction), takesLast) << equation;
    }
}

TEST(LevelFunc, OpensCreatedCardsInsideCreatedCards) {
    TestBench bench;
    const TestLevel level{bench, "Key = cpx(mult(cpx(add(C1;C2));C3))"};

    // One call has to open both layers, since opening the outer card only brings another created
    // card to light.
    ExploseAllCardCpx(level.GetEqtLine());

    EXPECT_EQ(level.Text(), "Key = mult(add(C1;C2);C3)");
}

}  // namespace
}  // namespace board::LevelFunc
