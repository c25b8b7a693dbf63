#include <gmock/gmock.h>

#include "engine/core/Errors.h"
#include "engine/graphics/Texture.h"
#include "equation/algebra/CardFunc.h"
#include "equation/algebra/CardGroupTool.h"
#include "equation/cards/CardAddress.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/CardQueries.h"
#include "equation/cards/Cards.h"
#include "equation/support/CardTest.h"
#include "equation/support/Lines.h"

namespace equation {
namespace {

using namespace ::test;
using testing::ElementsAre;

using CardTools = CardTest;

TEST_F(CardTools, BuildFromCopies) {
    using namespace CardGroupTool;
    Card* a = MakeTerm("C1");
    Card* b = MakeTerm("C2");
    const Card* sum = MakeTerm("add(C3;C4)");
    const std::pair<const Card*, const char*> cases[] = {
        {Add(sum, a), "add(C3;C4;C1)"},
        {Add(a, sum), "add(C1;add(C3;C4))"},
        {Div(a, b), "div(C1;C2)"},
        {Mult(Mult(a, b), sum), "mult(C1;C2;add(C3;C4))"},
        {sum, "add(C3;C4)"},
    };
    for (const auto& [built, text] : cases) {
        EXPECT_EQ(built->PrintAsJSON(), text);
        EXPECT_TRUE(IsWellLinked(built)) << text;
    }
    EXPECT_FALSE(Sub(a, b)->IsPositiv(1));
    EXPECT_EQ(a->parent, nullptr);
}

TEST_F(CardTools, ShedGroupsOfOneAndFoldNumbers) {
    using namespace CardGroupTool;
    const auto negativeIn = [](CardGroup* group, const char* term) { return group->Add(MakeTerm(term), false), group; };
    Card* reciprocal = negativeIn(MakeCard<CardGroupMult>(), "N3");
    EXPECT_EQ(SimplifyStructure(reciprocal), reciprocal);
    EXPECT_EQ(SimplifyStructure(negativeIn(MakeCard<CardGroupAdd>(), "N3"))->PrintAsJSON(), "-N3");
    EXPECT_EQ(SimplifyStructure(MakeTerm("add(add(add(C1));C2)"))->PrintAsJSON(), "add(C1;C2)");
    EXPECT_EQ(CheckNull(MakeSide(""))->PrintAsJSON(), "N0");

    CardGroup* sum = negativeIn(MakeSide("N7; Key; N2"), "N4");
    EXPECT_TRUE(CardFunc::SimplifyAddNum(sum));
    EXPECT_FALSE(CardFunc::SimplifyAddNum(sum));
    EXPECT_EQ(SideText(sum), "N5; Key");
}

TEST_F(CardTools, AnAddressFindsTheCardInACopy) {
    using namespace CardAddress;
    const CardLine* line = MakeLine("Key = C1; mult(C2;C3)");
    const Card* factor = Cast<CardGroup>(line->Sides()[1]->Get(1))->Get(0);
    EXPECT_EQ(AddressToString(ComputeCardAddress(factor)), "1;0");

    const std::pair<const char*, const char*> cases[] = {
        {"1;1;0", "C2"}, {"0;0", "Key"}, {"-1", ""}, {"2;0", ""}, {"0;0;0", ""}};
    for (const auto& [address, text] : cases) {
        const Card* found = GetCardFromAddress(line->Clone()->m_LeftSide, StringToAddress(address));
        EXPECT_EQ(found ? found->PrintAsJSON() : "", text) << address;
    }
    EXPECT_THROW(StringToAddress("1;a"), engine::FormatError);
}

TEST_F(CardTools, AnswerForProductsAndTheirPlaces) {
    CardLine* line = MakeLine("C1; div(mult(C2;C3);C4) = Key");
    CardFunc::DoAllSimplificationRecursiv(line);
    line->ComputeEqtPosZoom({1, 1}, {});
    const CardGroupMult& product = *FindGroupMultOnLeftSide(*line);
    const auto [above, below] = ComputeLNumDen(product);
    ASSERT_EQ(above.size(), 2u);
    EXPECT_TRUE(CardIsOnTheLeft(product, above[0]) && CardIsOnTheLeft(product, below.at(0)));
    EXPECT_FALSE(CardIsOnTheLeft(product, above[1]));
    EXPECT_THAT(GetLRectVisible2(*line->Sides()[0]),
                ElementsAre(testing::_, above[0]->m_WG2, above[1]->m_WG2, below[0]->m_WG2, product.m_WG2));
    EXPECT_EQ(FindGroupMultOnLeftSide(*MakeLine("C1 = mult(C1;C2)")), nullptr);
    EXPECT_FALSE(IsSameCardType(*MakeTerm("C1"), *MakeTerm("C1T")));

    Card card;
    card.m_WL2 = {0, 0, 156, 106};
    card.m_ZL2 = {0.5f, 2};
    EXPECT_EQ((engine::Vector2{GetLocalWidth(card), GetLocalHeight(card)}), (engine::Vector2{50, 100}));
}

TEST_F(CardTools, UnseenPixelsTurnBlack) {
    engine::Image pixels(2, 1);
    pixels.SetPixel(0, 0, engine::Color::White().WithAlpha(0));
    pixels.SetPixel(1, 0, GetLineTexture()->Pixels().GetPixel(1, 1));
    const engine::Texture* picture = engine::Texture::FromPixels(pixels);
    AvoidWhiteAlpha(picture);
    const engine::Image after = picture->Pixels();
    EXPECT_THAT(std::vector(after.Pixels().begin(), after.Pixels().end()), ElementsAre(0u, 0xffffffffu));
}

}  // namespace
}  // namespace equation
