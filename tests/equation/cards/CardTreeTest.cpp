/*
 * Exercises the tree that cards form: class queries, walks to the root, edits of a sum, searches,
 * identity, and the step from local to global places that touches rely on. Trees are built from
 * card notation, and edits are checked both by their text and by IsWellLinked, because a child
 * list and its parent pointers can drift apart without the text showing it. Tests that ask for
 * places lay the tree out first.
 */
#include "engine/core/Errors.h"
#include "engine/core/ScopeExit.h"
#include "equation/cards/CardHost.h"
#include "equation/cards/CardLine.h"
#include "equation/support/CardTest.h"

namespace equation {
namespace {

using namespace test;

using engine::Rect;
using engine::Vector2;

using CardTree = CardTest;

// Returns the first leaf that matches the token, without looking inside created cards. The card
// made from the token serves just as a pattern; the result belongs to the given tree.
Card* FirstLeaf(Card* root, std::string_view token) {
    return root->ListCard(Cast<CardElementString>(MakeTerm(token)), LookInCpx::No).at(0);
}

TEST_F(CardTree, ClassQuestionsTellTheFamilyFromTheExactClass) {
    Card* number = MakeTerm("N3");
    EXPECT_TRUE(Is<CardElementString>(number));
    EXPECT_FALSE(IsExactly<CardElementString>(number));
    EXPECT_TRUE(Is<CardElementString>(MakeTerm("cpx(add(C1;C2))")));
    EXPECT_TRUE(Is<CardGroup>(MakeTerm("mult(C1;C2)")));
    EXPECT_EQ(As<CardGroup>(number), nullptr);
    EXPECT_FALSE(Is<Card>(nullptr));
    // Cast throws on a card of the wrong class, where As, a few lines up, answers null.
    EXPECT_THROW(Cast<CardGroupAdd>(number), engine::InvalidCastError);
    for (const char* token : {"C1", "N3", "Bubble", "CreateCard", "Hole", "cpx(add(C1))", "add(C1)"}) {
        EXPECT_EQ(MakeTerm(token)->Clone()->Class(), MakeTerm(token)->Class()) << token;
    }
}

TEST_F(CardTree, WalksUpToSideAndRoot) {
    CardLine* line = MakeLine("C2; mult(N2;add(Key;C1)) = N1");
    Card* x = FirstLeaf(line, "Key");

    // Both ends count: Key, the inner sum, the product, the left side and the line make 5.
    // GetParent counts steps instead, so the product is GetParent(2).
    EXPECT_EQ(x->CountLevel(), 5);
    EXPECT_EQ(x->GetBoardParent(), line->m_LeftSide);
    EXPECT_EQ(line->GetBoardParent(), line);
    EXPECT_EQ(x->GetParent(0), x);
    EXPECT_EQ(x->GetParent(-1), line);
    EXPECT_EQ(x->GetParent(1000), line);
    EXPECT_EQ(x->GetParent<CardGroupMult>(), x->GetParent(2));
    // The typed search wants the exact class: the sums and the product above Key are derived from
    // CardGroup, yet none of them matches.
    EXPECT_EQ(x->GetParent<CardGroup>(), nullptr);
    EXPECT_EQ(x->GetParent(2)->GetIndexInParent(), 1);
    // A side is held by the line as a field, not as an entry in a group, so it has no index.
    EXPECT_EQ(line->m_LeftSide->GetIndexInParent(), -1);
}

// The mark may sit on any entry between the card and its side. In div(C1;add(mult(N2;Key);C2)) it
// is on the sum, two levels above Key. A subtracted entry counts just like a divisor, which is why
// -mult(N2;Key) gives true without any fraction.
TEST_F(CardTree, IsDenoLooksAtEveryEntryUpToTheSide) {
    const std::pair<const char*, bool> cases[]{
        {"Key = N1", false},          {"div(Key;C1) = N1", false},
        {"div(C1;Key) = N1", true},   {"div(C1;add(mult(N2;Key);C2)) = N1", true},
        {"-mult(N2;Key) = N1", true},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(FirstLeaf(MakeLine(text), "Key")->IsDeno(), expected) << text;
}

TEST_F(CardTree, ACardInFlightIsBelowNoBar) {
    struct AllFloat : CardHost {
        bool IsFloating(const Card&) const override { return true; }
    } host;
    // Remembers the current host before the next line replaces it. Being declared after host, it
    // is destroyed first, so the old host is back in place before the local one goes away.
    const engine::ScopeExit restore{[&previous = CardHost::Current()] { CardHost::Install(&previous); }};
    CardHost::Install(&host);

    EXPECT_FALSE(FirstLeaf(MakeLine("div(C1;Key) = N1"), "Key")->IsDeno());
}

TEST_F(CardTree, EditsKeepOrderSignsAndLinks) {
    CardGroupAdd* sum = MakeSide("C1; C2");
    Card* refused = MakeTerm("C5");
    sum->Add(MakeTerm("C3"), kSubtracted, CardGroup::At::Front);
    sum->Add(MakeTerm("C4"), kAdded, 2);
    // Index -1 is ignored quietly, while 5, past the end of four entries, throws. Either way the
    // card must stay without a parent, so that it can still be used below.
    sum->Add(refused, kAdded, -1);
    EXPECT_THROW(sum->Add(refused, kAdded, 5), engine::ArgumentError);
    EXPECT_THROW(sum->Get(4), engine::ArgumentError);
    EXPECT_EQ(refused->parent, nullptr);
    EXPECT_EQ(SideText(sum), "-C3; C1; C4; C2");

    Card* removed = sum->Get(1);
    sum->RemoveChild(removed);
    sum->ReplaceChild(sum->Get(0), MakeTerm("Key"));
    // The card to be replaced has already left the sum, so nothing happens. The replacement of
    // entry 0 above does work, and Key takes over the minus of C3.
    sum->ReplaceChild(removed, refused);
    EXPECT_EQ(SideText(sum), "-Key; C4; C2");
    EXPECT_TRUE(IsWellLinked(sum));
    // Removal leaves the old parent pointer in place, so a parent alone does not prove membership.
    EXPECT_EQ(removed->parent, sum);
    EXPECT_FALSE(sum->CardIsPositiv(removed));
    EXPECT_EQ(sum->GetLastNegativ(), sum->Get(0));
    EXPECT_EQ(sum->GetLastPositiv(), sum->Get(2));
}

TEST_F(CardTree, SearchesGoAsDeepAsTheirNamesSay) {
    CardGroupAdd* side = MakeSide("N1; mult(C1;add(N2;mult(-C1;C2))); add(div(N3;cpx(add(C1;C3))))");

    EXPECT_EQ(TextsOf(side->GetAllChildRecus()), "N1 C1 N2 -C1 C2 N3 cpx(add(C1;C3))");
    EXPECT_EQ(TextsOf(side->GetLNumCard()), "N1");
    // The search goes through brackets to reach the fraction but stops at each product it finds;
    // mult(-C1;C2), lying inside another product, takes the recursive variant.
    EXPECT_EQ(TextsOf(side->GetLGpMult()), "mult(C1;add(N2;mult(-C1;C2))) div(N3;cpx(add(C1;C3)))");
    EXPECT_EQ(side->GetLGpMultRecursiv().at(1)->PrintAsJSON(), "mult(-C1;C2)");
    EXPECT_TRUE(side->GetLGpMult().at(1)->GetLNumCard().empty());
    EXPECT_EQ(side->GetLGpBracket().size(), 1u);
    EXPECT_EQ(side->CountCardWithBubbleBracket().size(), 2u);
    EXPECT_EQ(side->GetLGpCpx().size(), 1u);
    EXPECT_EQ(side->CountElt(), 7);
    EXPECT_EQ(side->CountCard(CardClass::String), 3);
    // An unturned pattern matches both faces, so C1 and -C1 make 2, and the C1 in the created card
    // makes 3. The turned pattern on the last line matches turned cards alone.
    EXPECT_EQ(side->CountCard(MakeLeaf("C1"), LookInCpx::No), 2);
    EXPECT_EQ(side->CountCard(MakeLeaf("C1"), LookInCpx::Yes), 3);
    EXPECT_EQ(side->CountCard(MakeLeaf("-C1"), LookInCpx::Yes), 1);
}

TEST_F(CardTree, IdentityIgnoresOrderButNotSignsOrClass) {
    const std::tuple<const char*, const char*, bool> cases[]{
        {"add(C1;-mult(C2;C3))", "add(-mult(C3;C2);C1)", true},
        {"add(C1;-mult(C2;C3))", "add(C1;mult(C2;C3))", false},
        {"add(C1;C1)", "add(C1;C2)", false},
        {"add(C1;C2)", "mult(C1;C2)", false},
        {"add(C1;C2)", "add(C1;C2;C2)", false},
    };
    for (const auto& [first, second, expected] : cases) {
        EXPECT_EQ(MakeTerm(first)->IsIdentic(MakeTerm(second)), expected) << first << " " << second;
        // Asked both ways because a one-sided match can mislead: each C1 of add(C1;C1) finds a
        // partner in add(C1;C2), but C2 finds none the other way round.
        EXPECT_EQ(MakeTerm(second)->IsIdentic(MakeTerm(first)), expected) << second << " " << first;
    }
}

TEST_F(CardTree, GlobalPlaceFollowsTheParentsZoomAndCorner) {
    Card* card = MakeCard<Card>();
    card->m_WL2 = {4, 6, 100, 100};
    card->ComputeGlobal({2, 0.5f}, {10, 20});
    // The corner is 10 + 4 * 2 = 18 and 20 + 6 * 0.5 = 23; the size is 100 * 2 by 100 * 0.5.
    EXPECT_EQ(card->m_WG2, (Rect{18, 23, 200, 50}));

    EXPECT_EQ(card->FindCardAtPos({18, 23}, 1), card);
    // The right edge, 18 + 200 = 218, is already outside, whereas the top left corner counts as
    // inside.
    EXPECT_EQ(card->FindCardAtPos({218, 30}, 1), nullptr);
    // A factor of 0.5 halves the area around its centre at x = 118, leaving 68 to 168: 60 misses
    // and 70 hits.
    EXPECT_EQ(card->FindCardAtPos({60, 48}, 0.5f), nullptr);
    EXPECT_EQ(card->FindCardAtPos({70, 48}, 0.5f), card);
}

TEST_F(CardTree, ATouchFindsTheChildUnderItOrElseTheGroup) {
    CardGroupAdd* sum = MakeSide("C1; C2");
    LayOut(sum);
    const auto nearest = [&](Vector2 where) {
        float reach = 10;
        return sum->FindNearestCardAtPos(reach, where);
    };
    const Vector2 gap = sum->m_WG2.Center();

    EXPECT_EQ(nearest(sum->Get(1)->m_WG2.Center()), sum->Get(1));
    EXPECT_EQ(nearest(gap), sum);
    EXPECT_EQ(sum->FindCardAtPos(gap, 1), nullptr);
    EXPECT_EQ(nearest({-10, 50}), sum);
    EXPECT_EQ(nearest({-10.5f, 50}), nullptr);

    // When two children cover the same spot, the later one wins.
    sum->Get(0)->m_WG2 = sum->Get(1)->m_WG2;
    EXPECT_EQ(sum->FindCardAtPos(sum->Get(0)->m_WG2.Center(), 1), sum->Get(1));
}

TEST_F(CardTree, ACapsuleHoldsItsCardsPlaceWhileTheCardMoves) {
    auto* fraction = Cast<CardGroupMult>(MakeTerm("div(C1;C2)"));
    LayOut(fraction, {100, 100});
    Card* card = fraction->Get(1);
    const Rect place = card->m_WG2;

    // The capsule takes over the card's entry below the bar, so the fraction keeps its shape while
    // the card inside is shrunk to half size.
    auto* capsule = MakeCard<CardCapsule>(card);
    card->m_ZL2 = {0.5f, 0.5f};
    LayOut(fraction, {100, 100});
    EXPECT_EQ(fraction->GetLastNegativ(), capsule);
    EXPECT_EQ(capsule->m_WG2, place);
    EXPECT_EQ(card->m_WG2, Rect::At(place.Position(), place.Size() / 2));

    capsule->Destroy();
    // No new layout pass runs, so the card can regain its old place only if taking the capsule
    // away also undoes the local zoom of 0.5.
    fraction->ComputeGlobal({1, 1}, {100, 100});
    EXPECT_EQ(fraction->PrintAsJSON(), "div(C1;C2)");
    EXPECT_TRUE(IsWellLinked(fraction));
    EXPECT_EQ(card->m_WG2, place);
}

}  // namespace
}  // namespace equation
