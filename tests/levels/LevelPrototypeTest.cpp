/*
 * Checks how a level's JSON is read into rules, flags and a linked equation, and how it is written
 * back. Most tests start from one sound level, change a few keys of it and read the result,
 * looking either at the fields or at the error. Two wider tests follow: one copies all levels
 * found in the resources, the other damages the sound level at random and accepts only a whole
 * level or an error that names it.
 */
#include "levels/LevelPrototype.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <random>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Resources.h"
#include "engine/support/TestBench.h"
#include "equation/cards/CardLine.h"
#include "equation/support/Lines.h"

namespace levels {
namespace {

using engine::Json;
using ::test::LineText;
using ::test::SideText;
using testing::HasSubstr;

// The timer is hidden because the remaining moves are displayed, and a level that shows both is
// refused.
constexpr const char* kLevel = R"json({
    "expressionLeft": [{"elt": "Key", "position": [100, 20]}, {"elt": "-mult(C1;N2)", "position": [300, -40]}],
    "expressionRight": [{"elt": "div(add(C2;-C1);N3)", "position": [600, 200]}],
    "deck": ["C1", "-Bubble"],
    "rules": [{"name": "Kill0", "config": "auto"}, {"name": "Kill1", "config": "manual"},
              {"name": "XDivX", "config": ""}],
    "timer": {"duration": 55, "visible": false},
    "displayRemainingMoves": true,
    "preferedCardType": "letter",
    "formatInLine": true,
    "bestCount": 3,
    "bestSolution": ["C2", "-mult(C1;C1)"],
    "backgroundImage": "Fond1"
})json";

class LevelPrototypeTest : public testing::Test {
protected:
    // The level above with some keys replaced and one removed.
    static Json Changed(const char* changes, const char* without = "") {
        Json config = engine::ParseJson(kLevel);
        // A changed key replaces its whole value and nothing is merged inside it, so a new timer
        // has to bring both its duration and its visibility.
        config.update(engine::ParseJson(changes));
        // No key is empty, so the default removes nothing.
        config.erase(without);
        return config;
    }

    static std::shared_ptr<LevelPrototype> Read(const Json& config, Decode decode = Decode::WithEquation) {
        return LevelPrototype::BuildFromJson(config, "Chapter03", "21", decode);
    }

    // Catches nothing but FormatError, so an error of another type fails the test. A level that
    // loads gives "no error", which matches none of the expected messages.
    static std::string ErrorOf(const Json& config, Decode decode = Decode::WithEquation) {
        try {
            Read(config, decode);
        } catch (const engine::FormatError& error) {
            return error.what();
        }
        return "no error";
    }

    ::test::TestBench bench;
};

TEST_F(LevelPrototypeTest, BuildsTheEquationWithSignsAndPlaces) {
    const auto level = Read(Changed("{}"));

    EXPECT_EQ(LineText(level->m_EqtLine), "Key; -mult(C1;N2) = div(add(C2;-C1);N3)");
    EXPECT_TRUE(::test::IsWellLinked(level->m_EqtLine));
    // The second card on the left carries its minus inside its text, and it must keep its place
    // and show its bracket.
    const equation::Card* product = level->m_EqtLine->LeftSideGroupAdd()->Get(1);
    EXPECT_EQ(product->m_WL2.Position(), (engine::Vector2{300, -40}));
    EXPECT_TRUE(product->m_ShowBracket);
    EXPECT_EQ(SideText(level->m_BestSolution), "C2; -mult(C1;C1)");
    EXPECT_EQ(level->m_PreferedCardType, equation::CardType::Letter);
    // "auto" sets both flags, "manual" only the first, and an empty config neither, but the rule
    // stays in the list.
    EXPECT_EQ(level->m_LRule,
              (std::vector<RuleInfo>{{"Kill0", true, true}, {"Kill1", true, false}, {"XDivX", false, false}}));
    // An empty solution is read as null and not as a side without cards. The key itself may not be
    // missing, as the error cases show.
    EXPECT_EQ(Read(Changed(R"({"bestSolution": []})"))->m_BestSolution, nullptr);
}

TEST_F(LevelPrototypeTest, OwnsItsCardsWhateverArenaIsOpen) {
    // While this scope is open, new cards would go into the running level's arena. A prototype has
    // to open its own, or its cards would depend on the life of a level it has nothing to do with.
    equation::CardArena runningLevel;
    const equation::CardArena::Scope scope{runningLevel};

    const auto level = Read(Changed("{}"));
    const auto blank = LevelPrototype::CreateEmptyLvlPto();

    EXPECT_EQ(runningLevel.CardCount(), 0u);
    // Even the blank level has a card on each side, so code that walks the equation needs no
    // special case for it.
    EXPECT_EQ(LineText(blank->m_EqtLine), "N0 = N0");
    EXPECT_TRUE(::test::IsWellLinked(blank->m_EqtLine));
}

TEST_F(LevelPrototypeTest, WritesBackWhatItUnderstood) {
    // Only the keys listed as written are compared. Unknown modes such as "Automatic" or "all"
    // quietly fall back to the defaults, and "manual" comes back as "notauto". Keys that are
    // absent get a default, and for drawXParticles, radar and drawFxBox that default depends on
    // formatInLine.
    const struct {
        const char* changes;
        const char* written;
    } cases[] = {
        {"{}", R"({"introTuto": null, "guidance": true, "historyMode": "No", "deckMode": "Selected", "newpower": "",
                   "ShowStarYum": true, "ShowStarNbCoup": true, "DisplayHorizontaly": true, "LeftSideOnly": false})"},
        {R"({"formatInLine": true})", R"({"drawXParticles": true, "radar": true, "drawFxBox": false})"},
        {R"({"formatInLine": false})", R"({"drawXParticles": false, "radar": false, "drawFxBox": true})"},
        {R"({"historyMode": "Automatic", "deckMode": "all"})", R"({"historyMode": "No", "deckMode": "Selected"})"},
        {R"({"historyMode": "NoHelp", "deckMode": "All"})", R"({"historyMode": "NoHelp", "deckMode": "All"})"},
        {R"({"DelayBeforeCardApparition": 251})", R"({"DelayBeforeCardApparition": 251})"},
        {R"({"rules": [{"name": "A", "config": "manual"}]})", R"({"rules": [{"name": "A", "config": "notauto"}]})"},
    };
    // The delay is held in seconds, as the next test shows with 1500 and 1.5. So 251 passes
    // through a fraction that a float can't hold exactly, and still has to come back as 251.
    for (const auto& [changes, written] : cases) {
        const Json config = Read(Changed(changes))->DataToJson().at("config");
        const Json expected = engine::ParseJson(written);
        for (const auto& [key, value] : expected.items()) {
            EXPECT_EQ(config.at(key), value) << key << " after " << changes;
        }
    }
}

TEST_F(LevelPrototypeTest, NoTimerNoTutorialAndFractionsOfUnitsAreNotWritten) {
    const auto level = Read(Changed(R"({"timer": null, "introTuto": "", "DelayBeforeCardApparition": 1500})"));
    // Positions are rounded down and not towards zero: 99.7 becomes 99, and -0.5 becomes -1 where
    // cutting off the fraction would give 0.
    level->m_LLeftEqt[0].m_Pos = {99.7f, -0.5f};

    // A duration of -1 stands for no timer, and DataToJson then leaves the key out.
    EXPECT_EQ(level->m_Timer.m_TimeMax, -1);
    EXPECT_EQ(level->m_DelayBeforeCardApparition, 1.5f);
    const Json config = level->DataToJson().at("config");
    EXPECT_FALSE(config.contains("timer"));
    EXPECT_FALSE(config.contains("introTuto"));
    EXPECT_EQ(config["expressionLeft"][0]["position"], Json::array({99, -1}));
}

TEST_F(LevelPrototypeTest, ErrorsNameTheLevelAndTheFault) {
    // The numbers lie at the edges. 4294967297 is 2 to the power of 32 plus 1 and would turn into
    // 1 if it were cut to 32 bits. The two ends of the int range do fit the type, but are refused
    // by the narrower range of the field. 3.0 is refused although it is whole, because JSON reads
    // it as a fraction.
    const struct {
        Json config;
        const char* message;
    } cases[] = {
        {Json(), "Expected config of type object"},
        {Changed("{}", "deck"), "Missing deck"},
        {Changed("{}", "bestSolution"), "Missing bestSolution"},
        {Changed(R"({"rules": null})"), "Missing rules"},
        {Changed(R"({"rules": [{"name": "Kill0"}]})"), "Missing config"},
        {Changed(R"({"rules": {}})"), "Expected rules of type List<object> but was object"},
        {Changed(R"({"bestCount": 3.0})"), "Expected bestCount of type int"},
        {Changed(R"({"bestCount": 4294967297})"), "Expected bestCount of type int"},
        {Changed(R"({"bestCount": -2147483648})"), "Expected bestCount from 0 to"},
        {Changed(R"({"bestCount": 2147483647})"), "Expected bestCount from 0 to"},
        {Changed(R"({"expressionLeft": [{"elt": "Key", "position": [2147483647, 0]}]})"), "Expected position from"},
        {Changed(R"({"expressionLeft": [{"elt": "Key", "position": [0, -2147483648]}]})"), "Expected position from"},
        {Changed(R"({"radar": null})"), "Expected radar of type bool but was null"},
        {Changed(R"({"newpower": 1})"), "Expected newpower of type String but was number"},
        {Changed(R"({"preferedCardType": "Letter"})"), "Unknown preferedCardType: Letter"},
        {Changed(R"({"bestSolution": [1]})"), "Expected BestSolution of type array of string"},
        {Changed(R"({"expressionLeft": [{"elt": "Key", "position": [100.5, 20]}]})"), "position of type int"},
        {Changed(R"({"expressionLeft": [{"elt": "Key", "position": [100]}]})"), "position of two integers"},
        {Changed(R"({"expressionLeft": [{"elt": "C99", "position": [0, 0]}]})"), "C99"},
        {Changed(R"({"deck": ["Dog"]})"), "Dog"},
        {Changed(R"({"timer": {"duration": 5, "visible": true}})"), "can't have both visible Timer"},
    };
    // The last case works only because the sound level already displays the remaining moves.
    for (const auto& [config, message] : cases) {
        EXPECT_THAT(ErrorOf(config), testing::AllOf(HasSubstr("Chapter03/21"), HasSubstr(message)));
    }
}

TEST_F(LevelPrototypeTest, MenusNeedNoEquation) {
    // Each of these would be an error with the equation: a side that is a number, a side that is
    // missing, and rules that are null. FlagsOnly must not look at them, but it still asks for the
    // other required keys, as the missing background below shows.
    Json config = Changed(R"({"expressionRight": 7, "rules": null, "NbrStarsRequired": 4})", "expressionLeft");
    EXPECT_EQ(Read(config, Decode::FlagsOnly)->m_NbrStarsRequired, 4);

    config.erase("backgroundImage");
    EXPECT_THAT(ErrorOf(config, Decode::FlagsOnly), HasSubstr("Missing backgroundImage"));
}

TEST_F(LevelPrototypeTest, EveryShippedLevelLoadsAndSurvivesBeingCopied) {
    int count = 0;
    for (const std::string& path : engine::Resources::List("")) {
        // The path of the chapter list also contains "/Chapter". Its text is an array, for which
        // contains gives false, so the next check passes over it.
        if (path.find("/Chapter") == std::string::npos || !engine::Resources::HasText(path)) {
            continue;
        }
        const Json chapter = engine::ParseJson(*engine::Resources::LoadText(path));
        if (!chapter.contains("levels")) {
            continue;
        }
        for (const Json& entry : chapter["levels"]) {
            const auto level = LevelPrototype::BuildFromJson(entry["config"], path, entry["levelId"].get<std::string>(),
                                                             Decode::WithEquation);
            const auto copy = level->CopyTo();
            // The written form covers the flags and texts, but not how the cards hang together, so
            // the equations are compared as well.
            EXPECT_EQ(copy->DataToJson()["config"], level->DataToJson()["config"]) << level->m_FullName;
            EXPECT_TRUE(copy->m_EqtLine->IsIdentic(level->m_EqtLine)) << level->m_FullName;
            ++count;
        }
    }
    // If the search found no files, the loops would check nothing and the test would still pass.
    // This bound prevents that.
    EXPECT_GT(count, 150);
}

// Puts another kind of value somewhere in the level, or damages a text there.
void Mutate(Json& config, std::mt19937& random) {
    // Values of the wrong type, integers at the edge of 32 bits and one below it, and card texts
    // without operands.
    static const Json oddValues = engine::ParseJson(
        R"json([null, true, 0, -1, 2147483647, -2147483649, 1.5, "", "-", "auto", "cpx(Key)", "div(;)", [], {}, [[]]])json");
    constexpr std::string_view kLetters = "();-NCTL019 Keycpx";

    Json* value = &config;
    // Walks down to a random place. The first step is always taken, so the level as a whole is
    // never replaced. After that the walk stops with a chance of one in eight, which puts an odd
    // value in place of a whole object or array, and otherwise it ends at a plain value or an
    // empty container.
    while (value->is_structured() && !value->empty() && (value == &config || random() % 8 != 0)) {
        value = &*std::next(value->begin(), static_cast<std::ptrdiff_t>(random() % value->size()));
    }
    // Three texts in four are edited, the fourth is replaced like any other value.
    if (value->is_string() && random() % 4 != 0) {
        auto& text = value->get_ref<std::string&>();
        const std::size_t at = random() % (text.size() + 1);
        const std::size_t removed = random() % 3;
        // The place may be the end of the text, and replace cuts a removal that reaches past it.
        // One letter goes in for none, one or two: "Key" with two removed at 1 and an N put in
        // becomes "KN".
        text.replace(at, removed, 1, kLetters[random() % kLetters.size()]);
    } else {
        *value = oddValues[random() % oddValues.size()];
    }
}

TEST_F(LevelPrototypeTest, ADamagedLevelLoadsWholeOrFailsByName) {
    const Json sound = Changed("{}");
    // With a fixed seed each run of the test sees the same damage, so a failure can be repeated.
    std::mt19937 random{1};
    int refused = 0;
    constexpr int kRuns = 10'000;
    for (int run = 0; run < kRuns; ++run) {
        Json config = sound;
        // Even runs get one damage and odd runs two, so faults are also met in pairs.
        for (int damage = 0; damage <= run % 2; ++damage) {
            Mutate(config, random);
        }
        try {
            const auto level = Read(config);
            // A level that was accepted in spite of the damage must be complete: linked
            // throughout, and the same after a copy.
            ASSERT_TRUE(::test::IsWellLinked(level->m_EqtLine)) << config;
            ASSERT_EQ(level->CopyTo()->DataToJson()["config"], level->DataToJson()["config"]) << config;
        } catch (const engine::FormatError& error) {
            ASSERT_THAT(error.what(), HasSubstr("Chapter03/21")) << config;
            ++refused;
        }
    }
    // More than 1000 and fewer than 9000 of the 10000 levels must be refused. Outside these bounds
    // the damage would be too mild or too harsh to try both outcomes.
    EXPECT_GT(refused, kRuns / 10);
    EXPECT_LT(refused, kRuns * 9 / 10);
}

}  // namespace
}  // namespace levels
