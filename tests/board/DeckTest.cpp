/*
 * Checks the deck that the player takes cards from: its list of names, its pages, what an undo
 * gives back, how its rows are laid out and how its cards fly in. Much of it is reached through
 * static methods that act on the current level's deck, so the fixture's level has to exist first.
 * A change of page runs as actions and shows once RunActions has finished them, while a new layout
 * needs a frame.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "actions/Compose.h"
#include "board/CardGroupDeck.h"
#include "board/support/Near.h"
#include "board/support/TestLevel.h"
#include "engine/core/Errors.h"
#include "equation/cards/Cards.h"
#include "equation/support/Lines.h"
#include "gui/widgets/ButtonManager.h"

namespace board {
namespace {

using namespace equation;
using engine::Vector2;
using ::test::IsNear;
using ::test::MakeTerm;
using ::test::TestLevel;
using testing::ElementsAre;

class DeckTest : public testing::Test {
protected:
    // The cards are written like one side of an equation, separated by semicolons.
    void Deal(std::string_view cards) { CardGroupDeck::ChangeDeck(::test::MakeSide(cards)->GetLCardInGroup()); }

    ::test::TestBench bench;
    TestLevel level{bench, "Key; C1 = C2", {.deck = {"C1", "C2"}}};
    CardGroupDeck& deck = *level.m_CardGroupDeck;
};

TEST_F(DeckTest, KeepsTheLevelsListOfNamesInStep) {
    // The created card, cpx, gets no place in the list of names.
    Deal("C1; -C2; cpx(add(C1;C2)); N3");
    EXPECT_EQ(level.DeckText(), "C1; -C2; N3");
    EXPECT_THAT(level.levelPrototype->m_LDeckCardStr, ElementsAre("C1", "-C2", "N3"));

    // The sign doesn't matter here: C2 takes -C2 away. C9 is not in the deck, and removing it
    // changes nothing.
    CardGroupDeck::RemoveCard(MakeTerm("C2"));
    CardGroupDeck::RemoveCard(MakeTerm("C9"));
    EXPECT_THAT(level.levelPrototype->m_LDeckCardStr, ElementsAre("C1", "N3"));

    // The whole deal is refused because of the product, so C5 doesn't get in either and the old
    // deck stays.
    EXPECT_THROW(Deal("C5; mult(C1;C2)"), engine::InvalidOperationError);
    EXPECT_EQ(level.DeckText(), "C1; N3");
}

TEST_F(DeckTest, ItsButtonFlipsBetweenLettersAndNumbers) {
    CardGroupDeck::setFullDeckValue(true);
    ASSERT_TRUE(level.RunActions());
    const std::string letters = level.DeckText();
    EXPECT_EQ(letters, "C1; C2; C3; C4; C5; Key; Bubble");

    const gui::ButtonPtr button = gui::ButtonManager::Instance().GetButton("BtDeckNext");
    button->SimulClicked();
    ASSERT_TRUE(level.RunActions());
    EXPECT_THAT(level.DeckText(), testing::StartsWith("N0; N1"));
    button->SimulClicked();
    ASSERT_TRUE(level.RunActions());
    EXPECT_EQ(level.DeckText(), letters);

    CardGroupDeck::setFullDeckValue(false);
    EXPECT_FALSE(button->m_Activated);
}

TEST_F(DeckTest, UndoGivesBackOnlyTheCardThatItsMoveUsedUp) {
    CardLineList& lines = level.m_EqtLineList;
    // Lines and deck each keep a history of their own, so every store and undo is done to both,
    // the lines first.
    const auto store = [&] {
        lines.AddNewLine();
        deck.AddOneLine();
    };
    const auto undo = [&] {
        lines.UndoEqtLine();
        deck.DoUndo();
    };
    const auto isAvailable = [&](int at) { return deck.Get(at)->m_ShowCard && !deck.Get(at)->m_InputCardBlocked; };

    // Without the rule of one card each, a used card stays on offer.
    CardGroupDeck::ShowCard(MakeTerm("C2"), false);
    EXPECT_TRUE(isAvailable(1));

    level.levelPrototype->m_OneCardInDeck = true;
    CardGroupDeck::ShowCard(MakeTerm("C2"), false);
    store();
    store();
    // C2 was used before the first of the two stores, so taking back the second leaves it used.
    undo();
    EXPECT_FALSE(isAvailable(1));

    CardGroupDeck::ShowCard(MakeTerm("C1"), false);
    // C1's move is only half done, so this undo gives back C1 alone. It takes the next one to
    // reach the move that used C2.
    lines.CurrentHasChanged();
    undo();
    EXPECT_TRUE(isAvailable(0));
    EXPECT_FALSE(isAvailable(1));

    undo();
    EXPECT_TRUE(isAvailable(1));
}

TEST_F(DeckTest, AfterAnUndoItOffersTheCreatedCardsOfTheBoard) {
    deck.m_LCardCpx = {MakeTerm("cpx(add(C1;C3))"), MakeTerm("cpx(add(C1;C4))"), MakeTerm("cpx(add(C1;C5))")};
    CardGroupDeck::UpdateDeckListCardStr(&deck);
    for (const char* term : {"cpx(add(C1;C5))", "cpx(add(C1;C6))", "cpx(add(C6;C1))"}) {
        level.Left().Add(MakeTerm(term));
    }

    deck.DoUndo();

    // C3's and C4's sums are not on the board and go. C6;C1 is the same sum as C1;C6, so it is
    // offered once.
    EXPECT_EQ(level.DeckText(), "C1; C2; cpx(add(C1;C5)); cpx(add(C1;C6))");
    EXPECT_EQ(deck.m_LCardCpx.size(), 2u);
}

TEST_F(DeckTest, AnUndoDoesNotDisturbAChangeOfPage) {
    CardGroupDeck::ShowNextPage();
    bench.RunFor(0.1f);
    // The undo comes in the middle of the change, and the new page must still end up with its ten
    // cards.
    deck.DoUndo();
    ASSERT_TRUE(level.RunActions());
    EXPECT_EQ(deck.Count(), 10);
}

TEST_F(DeckTest, RowsAreCentredAndShrinkToFit) {
    const auto centreOf = [&](int index) { return deck.Get(index)->m_WG2.Center(); };
    Deal("C1; Bubble; C2");
    bench.RunFrames();
    EXPECT_EQ(CardGroupDeck::m_DeckZoom, 1);
    // The bubble stands beside the toolbar and takes no room in the row. That leaves two cards, 92
    // apart and centred on 512: 466 and 558.
    EXPECT_TRUE(IsNear(centreOf(0), {466, 709}));
    EXPECT_TRUE(IsNear(centreOf(2), {558, 709}));
    EXPECT_EQ(deck.Get(1)->m_WG2.x, level.m_ToolBar.XMax() + 10);

    Deal("N0; N1; N2; N3; N4; N5; N6; N7; N8; N9; Key");
    bench.RunFrames();
    // The deck's width is shared among all eleven cards, about 60.5 each, though the digits alone
    // fill the lower row. The first is centred at 512 - 4.5 * 60.5, about 240, and Key sits one
    // step above the row.
    const float step = 665.6f / 11;
    EXPECT_NEAR(deck.Get(0)->m_ZG2.x, step / 92, 1e-4f);
    EXPECT_TRUE(IsNear(centreOf(0), {512 - 4.5f * step, centreOf(9).y}));
    EXPECT_TRUE(IsNear(centreOf(10), {512, centreOf(9).y - step}));
}

TEST_F(DeckTest, CardsFlyInTurnTwiceAndOnlyThenAnswerTheFinger) {
    const std::vector<Vector2> places = level.CreateDeckPosition();
    const CardList cards = deck.GetLCardInGroup();
    bool hasEnded = false;
    level.m_IsEquationEntering = true;

    // The closing action waits for the equation as well: the cards are in place after two seconds,
    // but it runs only once the flag is cleared.
    level.CreateDeckPositionAnim(DeckEntry::TurnCardsOnce, places, actions::Call([&] { hasEnded = true; }));
    EXPECT_EQ(cards[1]->m_WL2.Position(), (Vector2{0, 384}));
    ASSERT_TRUE(bench.RunUntil([&] { return !cards[0]->m_IsRecto && !cards[1]->m_IsRecto; }));
    EXPECT_TRUE(cards[0]->m_InputCardBlocked);
    // The hand is held for as long as the cards fly, and let go when they have landed.
    EXPECT_EQ(level.HandCounter(), 1);

    bench.RunFor(2);
    EXPECT_EQ(level.DeckText(), "C1; C2");
    EXPECT_TRUE(IsNear(cards[1]->m_WG2.Position(), places[1]));
    EXPECT_FALSE(cards[0]->m_InputCardBlocked);
    EXPECT_EQ(level.HandCounter(), 0);
    EXPECT_FALSE(hasEnded);

    level.m_IsEquationEntering = false;
    ASSERT_TRUE(level.RunActions());
    EXPECT_TRUE(hasEnded);
}

}  // namespace
}  // namespace board
