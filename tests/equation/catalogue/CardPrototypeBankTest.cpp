/*
 * Covers the catalogue of card kinds: finding a kind by text and style, the pictures of both
 * faces, animation, and the palettes set up for a level. A lookup returns a pointer to a shared
 * kind, and its picture is worked out when GetTexture is called, so time and game edition can
 * change the picture while the pointer stays the same. Kinds are compared by name and textures by
 * pointer.
 */
#include "equation/catalogue/CardPrototypeBank.h"

#include <algorithm>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/graphics/Texture.h"
#include "engine/support/TestBench.h"
#include "equation/support/CardTest.h"
#include "gui/app/PrefMgr.h"

namespace equation {
namespace {

using namespace test;

using enum CardType;

// The minus is dropped before the lookup, so "-3" finds N3. The style is a wish rather than a
// promise: "12" asked for as Pokemon comes back as the Letter kind N12L, and Hole is transparent
// in any case.
TEST(Catalogue, FindsTheKindForATextAndAStyle) {
    const std::tuple<const char*, CardType, const char*, const char*> cases[]{
        {"a", Pokemon, "C1", "Images/Cartes/C1b"},
        {"-j", Letter, "C10L", "Images/Cartes/Neg_J"},
        {"x", Transparent, "KeyT", "Images/CartesT/XNeg_t"},
        {"z", Pokemon, "CZ", "Images/Cartes/C1b"},
        {"-3", Pokemon, "N3", "Images/Cartes/-3"},
        {"-12", Pokemon, "N12L", "Images/Cartes/Neg_Bg"},
        {"99", Transparent, "N99T", "Images/CartesT/Neg_Bg"},
        {"Hole", Pokemon, "HoleT", "Images/CartesT/Hole"},
        {"Hole", Transparent, "HoleT", "Images/CartesT/Hole"},
    };
    for (const auto& [text, style, name, turnedPicture] : cases) {
        const CardPrototype* kind = CardPrototypeBank::FindCardPto(text, style);
        EXPECT_EQ(kind->m_CardName, name);
        // Comparing pointers works because loading a path again yields the same texture object.
        EXPECT_EQ(kind->GetTexture(false), engine::Texture::Load(turnedPicture)) << name;
    }
    EXPECT_EQ(CardPrototypeBank::FindCardPto("12", Pokemon)->m_CardType, Letter);
    // Letters end at j apart from x and z, and numbers at 99. A second minus is not stripped, so
    // "--a" is unknown as well.
    for (const char* text : {"k", "100", "", "-", "--a"}) {
        EXPECT_THROW(CardPrototypeBank::FindCardPto(text, Letter), engine::InvalidOperationError) << text;
    }
}

TEST(Catalogue, AComposedCardIsListedWithItsDefinition) {
    TestBench bench;
    const ComplexCardPrototype pair{"Pair", "add(C1;C2)"};
    bench.AddHooks({.onGUI = [&] { pair.OnGUI(2, 100); }});
    bench.RunFrames();
    EXPECT_TRUE(bench.Drawn().HasText("Pair = add(C1;C2)"));
}

TEST(Catalogue, EveryCardThatCanLieOnTheBoardHasBothFacesAndTheSameSize) {
    for (const CardPrototype& kind : CardPrototypeBank::Prototypes()) {
        if (kind.m_DecalCardY != 0) continue;  // the snap marks are no cards
        for (const bool isRecto : {true, false}) {
            const engine::Texture* face = kind.GetTexture(isRecto);
            // An assertion rather than an expectation, since the lines below dereference the face.
            ASSERT_NE(face, nullptr) << kind.m_CardName;
            // Some pictures are wider than the card; m_DecalCardX holds the surplus, and the rest
            // must be 72.
            EXPECT_EQ(face->Width() - kind.m_DecalCardX, 72) << face->Path();
            EXPECT_EQ(face->Height(), 72) << face->Path();
        }
    }
}

TEST(Catalogue, NamesTheFaceThatAKindLacksOnce) {
    const TestBench bench;
    const CardPrototype kind{"Ghost", "ghost", "1", "Nowhere"};
    // The second look returns null again but must not log again, or a card drawn every frame would
    // flood the log.
    for (int look = 0; look < 2; ++look) {
        EXPECT_NE(kind.GetTexture(true), nullptr);
        EXPECT_EQ(kind.GetTexture(false), nullptr);
    }
    EXPECT_EQ(std::ranges::count_if(bench.Logs(),
                                    [](const engine::LogEntry& entry) {
                                        return entry.message.ends_with(
                                            "ERROR:\tCardPrototype: m_TexInv Null Images/Cartes/Nowhere");
                                    }),
              1);
}

TEST(Catalogue, AnimationsFollowTheFrameClock) {
    TestBench bench{{.framesPerSecond = 100}};
    const auto frameAt = [&](float time, const char* text, bool isRecto) {
        // Time just moves forward, so calls must come in ascending order. At 100 frames per second
        // the clock overshoots the wanted time by at most about a hundredth of a second, which is
        // why the times keep clear of a picture change.
        bench.RunUntil([&] { return engine::Time::Now() >= time; });
        return CardPrototypeBank::FindCardPto(text, Pokemon)->GetTexture(isRecto)->Name();
    };
    EXPECT_EQ(frameAt(0.05f, "x", true), "caisse_0001");
    EXPECT_EQ(frameAt(0.1f, "0", true), "zero0003");
    EXPECT_EQ(frameAt(1.25f, "x", false), "caisseDos_0013");
    EXPECT_EQ(frameAt(3.9f, "x", true), "caisse_0013");
    // By now the animation has wrapped round to its first picture.
    EXPECT_EQ(frameAt(4.05f, "x", true), "caisse_0001");
}

TEST(Catalogue, TheBoxIsThatOfThePresentEditionWhicheverCameFirst) {
    using Game = gui::PrefMgr::Game;
    const TestBench bench;
    const CardPrototype* box = CardPrototypeBank::FindCardPto("x", Pokemon);
    for (const auto& [edition, picture] : {std::pair{Game::Orvel, "Squirrel"}, {Game::CV, "caisse_0001"}}) {
        gui::PrefMgr::SetGame(edition);
        // Changing the edition must not replace the kind, because cards already made hold this
        // pointer.
        ASSERT_EQ(CardPrototypeBank::FindCardPto("x", Pokemon), box) << "cards keep pointing at their kind";
        ASSERT_NE(box->GetTexture(true), nullptr) << picture;
        EXPECT_EQ(box->GetTexture(true)->Name(), picture);
    }
}

TEST(Catalogue, EachLevelGetsUnusedPalettesWithoutNewMemory) {
    // The first call makes sure that palettes exist before the cards are counted. The second must
    // then hand out an unturned C1L without raising the count, so cards of an earlier palette
    // should not be held across the call.
    CardPrototypeBank::CreateLCardNumLetter(Letter);
    const std::size_t cardCount = CardArena::OfCatalogue().CardCount();
    CardPrototypeBank::letterCards.front()->Turn();

    CardPrototypeBank::CreateLCardNumLetter(Letter);
    EXPECT_EQ(CardPrototypeBank::letterCards.front()->PrintAsJSON(), "C1L");
    EXPECT_EQ(CardPrototypeBank::letterCards.back(), CardPrototypeBank::m_CardBubble);
    EXPECT_EQ(CardPrototypeBank::numberCards.back()->PrintAsJSON(), "N9L");
    EXPECT_EQ(CardArena::OfCatalogue().CardCount(), cardCount);
}

}  // namespace
}  // namespace equation
