/*
 * Turns the text of an equation into a level that a test can run. MakePrototype parses the text
 * and writes its terms into a level's JSON, from which the LevelPrototype is built; the
 * constructor lays that on the table, fills the deck and hooks the level to the bench. From then
 * on a frame of the bench steps the actions, places the cards and draws them, and RunActions and
 * Settle simply run such frames.
 */
#include "board/support/TestLevel.h"

#include "board/CardGroupDeck.h"
#include "board/LevelFunc.h"
#include "board/brackets/CardFuncBracket.h"
#include "engine/core/Json.h"
#include "engine/core/Strings.h"
#include "engine/imgui/GUI.h"
#include "equation/cards/CardLine.h"
#include "equation/support/Lines.h"
#include "equation/text/CardDecoder.h"
#include "gui/screen/GUIUtility.h"
#include "gui/screen/ScreenManager.h"

namespace test {

using namespace board;
using namespace engine;
using namespace equation;

namespace {

// The first term stands at x = left and the others follow in steps of 100, so a left side of three
// terms gets 60, 160 and 260.
Json Terms(const CardGroupAdd& side, int left) {
    constexpr int kStep = 100;
    constexpr int kTop = 270;
    Json terms = Json::array();
    for (const auto& entry : side.m_LEqtGroupElt) {
        terms.push_back({{"elt", CardGroupAdd::TermAsJSON(entry)}, {"position", {left, kTop}}});
        left += kStep;
    }
    return terms;
}

}  // namespace

std::shared_ptr<levels::LevelPrototype> MakePrototype(std::string_view equation, const TableSettings& settings) {
    // The parsed line is needed only until its terms are written out as JSON, so its arena ends
    // with this function. Sides must not be used beyond that.
    CardArena arena;
    const CardArena::Scope scope{arena};
    const auto [left, right] = MakeLine(equation)->Sides();
    // The right side starts at x = 560, or at 2000 when just the left side is in play, far away
    // from the left row.
    const Json config = {
        {"expressionLeft", Terms(*left, 60)},
        {"expressionRight", Terms(*right, settings.leftSideOnly ? 2000 : 560)},
        {"deck", settings.deck},
        {"rules", Json::array()},
        {"preferedCardType", ToLower(NameOf(settings.style))},
        {"displayRemainingMoves", false},
        {"formatInLine", settings.inLine},
        {"LeftSideOnly", settings.leftSideOnly},
        {"DisplayHorizontaly", settings.sideBySide},
        {"bestCount", 1},
        {"bestSolution", Json::array({"N0"})},
        {"backgroundImage", ""},
    };
    return levels::LevelPrototype::BuildFromJson(config, "Test", "00", levels::Decode::WithEquation);
}

TestLevel::TestLevel(TestBench& bench, std::string_view equation, const TableSettings& settings)
    : TestLevel(bench, MakePrototype(equation, settings)) {}

TestLevel::TestLevel(TestBench& bench, std::shared_ptr<levels::LevelPrototype> prototype)
    : m_Bench(bench), m_Actions(LevelFunc::ComputeParentHood) {
    gui::ScreenManager::DetectResolution();
    // The parameter is moved from here, so the deck below is read through levelPrototype.
    SetTable(std::move(prototype));
    for (const std::string& text : levelPrototype->m_LDeckCardStr) {
        m_CardGroupDeck->Add(CardDecoder::Decode(text).card);
    }
    CreateDeckPosition();
    PlaceCards();
    CardFuncBracket::GetInstance().Start();

    // The hooks capture this, so they first ask whether m_Lifetime still exists. It dies with the
    // level, and a hook that the bench calls later then does nothing.
    const auto whileAlive = [lifetime = std::weak_ptr(m_Lifetime)](std::function<void()> hook) {
        return [lifetime, hook] {
            if (!lifetime.expired()) {
                hook();
            }
        };
    };
    bench.AddHooks({.fixedUpdate = whileAlive([this] { m_Actions.FixedUpdate(); }),
                    .update = whileAlive([this] {
                        PlaceCards();
                        CardFuncBracket::GetInstance().Update();
                    }),
                    .onGUI = whileAlive([this] { Draw(); })});
}

CardGroupAdd& TestLevel::Left() const {
    return *GetEqtLine()->LeftSideGroupAdd();
}

CardGroupAdd& TestLevel::Right() const {
    return *GetEqtLine()->RightSideGroupAdd();
}

std::string TestLevel::Text() const {
    return LineText(GetEqtLine());
}

std::string TestLevel::DeckText() const {
    return SideText(m_CardGroupDeck);
}

bool TestLevel::RunActions(float mostSeconds) {
    return m_Bench.RunUntil([this] { return m_Actions.GetNbAction() == 0; }, mostSeconds);
}

// The cards are placed first, so that the move starts from known places. The extra frame at the
// end runs the update hook once more after the last action.
void TestLevel::Settle() {
    PlaceCards();
    ActivateDplMgr();
    RunActions();
    m_Bench.RunFrames();
}

// Stands in for the undo of the rules: the counter lets a test see how often it was asked for,
// while the deck is really undone.
void TestLevel::UndoRules() {
    ++m_RuleUndoCount;
    m_IsMoveHalfDone = false;
    m_CardGroupDeck->DoUndo();
}

// Later drawings cover earlier ones: the background comes first, independent cards lie above
// equation and deck, and what the actions draw is on top.
void TestLevel::Draw() {
    if (!m_Background.empty()) {
        GUI::DrawTexture(gui::GUIUtility::GetVisibleScreen(), Texture::Load(m_Background));
    }
    m_EqtLineList.DrawMainEqt(board);
    if (m_DeckIsVisible) {
        m_CardGroupDeck->DrawCard();
    }
    DrawIndependentCards();
    CardFuncBracket::GetInstance().OnGUI();
    m_Actions.OnGUI();
}

}  // namespace test
