#include <fmt/format.h>

#include <functional>

#include "actions/ActionBase.h"
#include "engine/core/ScopeExit.h"
#include "engine/graphics/DrawList.h"
#include "engine/imgui/GUI.h"
#include "engine/support/TestBench.h"
#include "equation/cards/CardHost.h"
#include "equation/catalogue/CardMultiplicationDivisionUtility.h"
#include "equation/support/CardTest.h"

namespace equation {
namespace {

using namespace test;

using engine::DrawCommand;
using engine::Rect;
using Style = SumBracket::GraphicStyle;

class CardDrawing : public CardTest {
protected:
    CardDrawing() {
        m_Bench.AddHooks({.onGUI = [this] { m_Paint(); }});
    }

    // Draws the card in a frame of its own, and answers the names of the pictures from back to front.
    std::string Draw(Card* card) {
        LayOut(card, {100, 100});
        m_Paint = [card] { card->DrawCard(); };
        m_Bench.RunFrames();
        std::string names;
        for (const DrawCommand& picture : m_Bench.Drawn().commands) {
            names += (names.empty() ? "" : " ") + picture.texture->Name();
        }
        return names;
    }

    DrawCommand Picture(std::string_view name) const { return m_Bench.Drawn().Pictures(name).at(0); }

    TestBench m_Bench;
    std::function<void()> m_Paint = [] {};
};

TEST_F(CardDrawing, EachKindOfLeafDrawsItsLayers) {
    const std::pair<const char*, const char*> cases[]{
        {"C1", "carteOmbr1 C1"},
        {"-C1L", "carteOmbr1 Neg_A"},
        {"N9T", "9Pos_t"},
        {"N40", "carteOmbr1 N_Bg 4 0"},
        {"-N12", "carteOmbr1 Neg_Bg -1 2"},
        {"-N12T", "Neg_Bg ( -1 2 )"},
        {"Bubble", "N_Bubble"},
        {"Hole", "Hole"},
        {"-cpx(add(C2))", "carteOmbr1 CC2b carteOmbr1 C2"},
    };
    for (const auto& [token, pictures] : cases) EXPECT_EQ(Draw(MakeTerm(token)), pictures);
}

TEST_F(CardDrawing, StateShowsOnTheCard) {
    CardElementString* card = MakeLeaf("C1");
    card->SetPhantom(true);
    card->Lock(true);
    card->m_IsSnapPossible = true;
    card->m_RotationAngleDegree = 30;
    EXPECT_EQ(Draw(card), "C1 zeroSeul halo");
    EXPECT_EQ(Picture("C1").rect, (Rect{100, 100, 100, 72}));
    EXPECT_FLOAT_EQ(Picture("C1").color.a, 0.5f);
    EXPECT_NEAR(Picture("C1").Angle(), 30, 0.01);
    EXPECT_NEAR(engine::Distance(Picture("halo").Center(), card->m_WG2.Center()), 0, 0.01);

    card->m_IsSnapSelected = true;
    card->m_TexOverride = MakeLeaf("C2")->Face();
    EXPECT_EQ(Draw(card), "C2 zeroSeul halo4");
    EXPECT_EQ(Draw(card->Clone()), "carteOmbr1 C1");

    card->ShowCard(false);
    EXPECT_EQ(Draw(card), "");
}

TEST_F(CardDrawing, AnActionOnTheFaceIsDroppedWhenItEnds) {
    struct TwoFrames : actions::ActionBase {
        bool OnGUI() override { return ++frames < 2; }
        int frames = 0;
    };
    CardElementString* card = MakeLeaf("Key");
    const auto action = std::make_shared<TwoFrames>();
    card->m_ActionDraw = action;
    for (int frame = 0; frame < 3; ++frame) Draw(card);
    EXPECT_EQ(action->frames, 2);
}

TEST_F(CardDrawing, ASumShowsTheMinusOfASubtractedFirstTerm) {
    CardGroupAdd* sum = MakeSide("C2T");
    sum->Add(MakeTerm("C1T"), kSubtracted, CardGroup::At::Front);
    sum->m_SignColor = {1, 0, 0, 1};

    EXPECT_EQ(Draw(sum), "APos_t BPos_t CT05 CT06");
    EXPECT_LE(Picture("CT05").rect.XMax(), sum->Get(0)->m_WG2.x);
    EXPECT_NEAR(Picture("CT06").Center().x, sum->m_WG2.Center().x, 0.01);
    EXPECT_EQ(Picture("CT06").color, sum->m_SignColor);
}

TEST_F(CardDrawing, ABarTooShortForItsEndsHasNoMiddle) {
    CardMultiplicationDivisionUtility::ChooseMultAndDivTexture(CardType::Letter);
    const auto drawBar = [&](float width) {
        m_Paint = [width] {
            CardMultiplicationDivisionUtility::DrawDivisionBarBetween({10, 0, width, 72}, {0, 84, width, 72}, {1, 1});
        };
        m_Bench.RunFrames();
    };
    drawBar(100);
    EXPECT_EQ(Picture("BarreMiddle").rect, (Rect{12, 72, 86, 12}));
    drawBar(14);
    EXPECT_FALSE(m_Bench.Drawn().HasPicture("BarreMiddle"));
}

TEST_F(CardDrawing, ABracketIsArmouredWhileItIsAFactorAndInThePlayersHand) {
    struct Bracket : SumBracket {
        using SumBracket::SumBracket;
        void FollowSum(Style) override {}
        void Draw() override {}
    };
    struct Host : CardHost {
        std::shared_ptr<SumBracket> MakeBracket(CardGroupAdd& sum) override { return std::make_shared<Bracket>(&sum); }
    } host;
    const engine::ScopeExit restore{[&previous = CardHost::Current()] { CardHost::Install(&previous); }};
    CardHost::Install(&host);

    CardGroupAdd* side = MakeSide("mult(add(C1;C2);add(C3)); add(C1;C2)");
    Draw(side);
    const std::vector<CardGroupAdd*> sums = side->GetLGpAddRecursiv();
    EXPECT_FALSE(side->HasBracket());
    EXPECT_TRUE(sums[0]->m_Bracket->IsArmored());
    EXPECT_FALSE(sums[1]->m_Bracket->IsArmored());
    EXPECT_FALSE(sums[2]->m_Bracket->IsArmored());

    CardGroupAdd* dragged = sums[0]->CloneToCardDrag();
    Draw(dragged);
    EXPECT_TRUE(dragged->m_Bracket->IsArmored());
    EXPECT_TRUE(dragged->m_Bracket->m_FreezeBubbleAnim);

    CardGroupAdd* dropped = dragged->CloneFromCardDrag();
    Draw(dropped);
    EXPECT_FALSE(dropped->m_Bracket->IsArmored());
    EXPECT_FALSE(dropped->m_Bracket->m_FreezeBubbleAnim);
}

// Also leaves screenshots/cards.png, to look at after a change to the art.
TEST_F(CardDrawing, EveryStyleHasAllItsArt) {
    m_Paint = [] {
        engine::GUI::FillRect({0, 0, 1600, 1200}, engine::Color::FromHex(0xb9d3c2));
        float y = 0;
        for (const CardType style : {CardType::Pokemon, CardType::Letter, CardType::Transparent}) {
            CardMultiplicationDivisionUtility::ChooseMultAndDivTexture(style);
            for (const char* row :
                 {"Key{0}; -Key{0}; C1{0}; -C2{0}; N0{0}; N7{0}; -N7{0}; N48{0}; -N12{0}; -N90{0}; Hole",
                  "-mult(N2{0};Key{0}); div(mult(C3{0};C4{0});add(C5{0};N1{0})); "
                  "cpx(add(C1{0};C2{0})); cpx(div(C1{0};N3{0})); Bubble"}) {
                CardGroupAdd* sum = MakeSide(fmt::format(fmt::runtime(row), SuffixOf(style)));
                if (const auto created = sum->GetLGpCpx(); !created.empty()) created.back()->Turn();
                LayOut(sum, {10, y - 20}, sum->ContainDeno() ? 0.65f : 0.85f);
                sum->DrawCard();
                y += sum->ContainDeno() ? 180 : 76;
            }
        }
    };
    m_Bench.Resize(1600, 1200);
    m_Bench.RunFrames();
    m_Bench.Screenshot("cards");
    for (const engine::LogEntry& entry : m_Bench.Logs())
        EXPECT_NE(entry.type, engine::LogType::Warning) << entry.message;
}

}  // namespace
}  // namespace equation
