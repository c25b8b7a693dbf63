/*
 * Keeps a table that pairs tutorial names with small levels, and turns its rows into levels that a
 * test can start. The table is built at the first call and lives as long as the program, so
 * references into it stay valid. LessonOf looks a row up by name, and SmallLevel wraps its level
 * so that the prototype names the tutorial. ShippedLevels goes the other way and searches the
 * bundles for levels that name it.
 */
#include "shell/support/Lessons.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/support/TestBench.h"
#include "equation/cards/CardLine.h"
#include "levels/ChapterBank.h"
#include "levels/LevelBank.h"
#include "levels/LevelBundleManager2.h"

namespace test {
namespace {

// The best solution is set to "0" here because the play screen refuses a level without one.
play::LevelText Free(std::string equation, std::string rules, std::string deck = {}) {
    return {.equation = std::move(equation), .rules = std::move(rules), .deck = std::move(deck), .bestSolution = "0"};
}

// The same level as Free makes, except that `inLine` is set.
play::LevelText InRows(std::string equation, std::string rules, std::string deck = {}) {
    play::LevelText level = Free(std::move(equation), std::move(rules), std::move(deck));
    level.inLine = true;
    return level;
}

// For the tutorials whose words and arrows have fixed places: the corners of the terms, in reading order.
play::LevelText LaidOut(play::LevelText level, std::vector<engine::Vector2> places) {
    // The places are used up along the left side first and then the right, so the list needs one
    // for each term: "a = x + 0 + b" has four terms and gets four places. The iterator starts anew
    // in each call, so one level can be prepared several times.
    level.adjust = [places = std::move(places)](levels::LevelPrototype& prototype) {
        auto place = places.begin();
        for (const equation::CardGroupAdd* side : prototype.m_EqtLine->Sides()) {
            for (equation::Card* term : side->GetLCardInGroup()) term->m_WL2.SetPosition(*place++);
        }
    };
    return level;
}

}  // namespace

const std::vector<Lesson>& Lessons() {
    // Rows with moves also give the end that the hand reaches. In the first row it takes both 0s
    // from the left of x + 0 + a + 0 = b + 0 and leaves the right one alone. SortedText then gives
    // a + x = 0 + b, with the terms in its own order and not in that of the board. The rows after
    // the empty line have neither moves nor an end.
    static const std::vector<Lesson> lessons{
        {"MthTutoKill0s", "Kill0", Free("x + 0 + a + 0 = b + 0", "Kill0:manual"), "a + x = 0 + b"},
        {"MthTutoXmXTo0", "XMinusX", Free("a + x + -a = b", "XMinusX:manual"), "0 + x = b"},
        {"MthTutoDeckToAdd", "DeckToAdd", Free("x + a = b", "DeckToAdd:manual", "-a"), "-a + a + x = -a + b"},
        {"MthTutoTurn", "TurnInDeck", Free("x + a = b", "TurnInDeck DeckToAdd:manual", "a"), "a + x = b"},
        {"MthTutoKill1", "Kill1", Free("1*x + a = b*1", "Kill1:manual"), "a + x = b"},
        {"MthTutoADivA", "XDivX", Free("x*a/a = b", "XDivX:manual"), "1*x = b"},
        {"MthTutoDeckToDiv", "DeckToDiv", Free("a*x = b + c", "DeckToDiv:manual DeckToAdd:manual", "b a"),
         "a*x/a = b/a + c/a"},
        {"MthTutoDeckToMult", "DeckToMult", Free("x/a = b", "DeckToMult:manual DeckToAdd:manual", "b a"),
         "a*x/a = a*b"},
        {"MthTutoChangeSide", "ChangeSide", InRows("x + a = b + c/a", "ChangeSide:manual"), "-b + a = -x + c/a"},
        {"MthTutoTurnInMult", "TurnInMult", InRows("x + b = -1*a", "TurnInMult:manual"), "b + x = -a*1"},
        {"MthTutoNAddN", "NAddN", InRows("x + a = 0 + 2 + 3", "NAddN:manual"), "a + x = 0 + 5"},
        {"MthTutoNMultN", "NMultN", InRows("x*2*3 = a", "NMultN:manual"), "6*x = a"},
        {"MthTutoNAAddNA", "NXAddNX", InRows("2*x + 3*x = a", "NXAddNX:manual"), "5*x = a"},
        {"MthTutoSplitN", "SplitN", InRows("6*x = 6", "SplitN:manual"), "2*3*x = 6"},
        {"MthTutoKillBubble", "KillBubble", InRows("(x + a) = b", "KillBubble:manual"), "a + x = b"},
        {"MthTutoDistribute", "Distribute3", InRows("a*(x + b) = c", "Distribute3:manual"), "(a*b + a*x) = c"},
        {"MthTutoDistribute2", "Distribute3", InRows("(x + b)/a = c", "Distribute3:manual"), "(b/a + x/a) = c"},
        {"MthTutoFactorize", "Factorize3", InRows("(a*x + b*x) = c", "Factorize3:manual"), "(a + b)*x = c"},
        {"MthTutoFactorizeDiv", "Factorize3", InRows("(x/3 + b/3) = c", "Factorize3:manual"), "(b + x)/3 = c"},
        // The tool's button shows only where there is an ordinary move to switch back to.
        {"MthTutoCreateCard", "CreateCard", InRows("(a + b)*x = c", "CreateCard:manual Kill0"), "[(a + b)]*x = c"},
        {"MthTutoCreateCard2", "CreateCard", InRows("x/a*b = c", "CreateCard:manual Kill0"), "x/[a*b] = c"},
        {"MthTutoAntiCreateCard", "AntiCreateCard", InRows("x + [a + b] = c", "AntiCreateCard:manual", "a"),
         "(a + b) + x = c"},
        // A product is lifted by one of its cards, which some move must let go first.
        {"MthTutoMoveToBubble", "MoveToBubble", InRows("(a*x) + b*x = c", "MoveToBubble:manual MoveInMult"),
         "(a*x + b*x) = c"},
        {"MthTutoDeckToBubble", "DeckToBubble MoveToBubble",
         InRows("a*x + b*x = c", "DeckToBubble:manual MoveToBubble:manual MoveInMult"), "(a*x + b*x) = c"},
        {"MthTutoAppears1", "Appears1", InRows("a = 2*x + x", "Appears1:manual"), "a = 1*x + 2*x"},
        {"MthTutoCreateAOnA", "CreateAOnA", InRows("x/2 + 1*x = a", "CreateAOnA:manual"), "2*x/2 + x/2 = a"},

        {"MthTutoNinja2Sides", "", Free("x + a = a + b", "MoveInBoard")},
        {"MthTutoCleanBothSides", "",
         LaidOut(Free("x + 0 + 0 + a = 0 + b", "Kill0:manual"),
                 {{100, 120}, {320, 160}, {300, 400}, {110, 380}, {760, 330}, {600, 460}})},
        {"MthTutoGoal2", "", Free("x + 0 + a = b", "Kill0:manual")},
        {"MthTuto2SeeBothSide", "", Free("x + 0 + a = b", "Kill0:manual")},
        {"MthTutoXTransformation", "", InRows("x + 0 + a = b + -x", "Kill0:manual")},
        {"MthTutoOnlyBox", "",
         LaidOut(Free("a = x + 0 + b", "Kill0:manual"), {{200, 300}, {760, 350}, {590, 330}, {860, 470}})},
        {"MthTutoTooManyBoxes", "",
         LaidOut(Free("x + -x + 0 = x + a", "XMinusX:manual Kill0:manual"),
                 {{260, 170}, {260, 350}, {90, 260}, {700, 430}, {820, 130}})},
        {"MthTutoTurnOnlyCard", "",
         LaidOut(Free("-a + x + 0 = b", "TurnOnlyCard:manual Kill0:manual"),
                 {{160, 420}, {370, 340}, {370, 480}, {720, 300}})},
        {"MthTutoNaddNToN", "",
         LaidOut(Free("x + 2 + 3 = a", "NAddN:manual"), {{130, 300}, {370, 200}, {400, 450}, {760, 130}})},
        {"MthTutoNAaddNAToNA", "",
         LaidOut(Free("2*x + 3*x = a", "NXAddNX:manual"), {{170, 350}, {280, 490}, {760, 130}})},
        {"MthTutoXdivXTo1", "",
         LaidOut(Free("x + 1 + a/a = b", "XDivX:manual"), {{100, 440}, {100, 310}, {330, 290}, {720, 300}})},
        {"MthTutoAddOnWrongSide", "",
         LaidOut(Free("a = x + b", "DeckToAdd", "a -b"), {{150, 300}, {620, 330}, {860, 110}})},
    };
    return lessons;
}

const Lesson& LessonOf(std::string_view tutorial) {
    const auto found = std::ranges::find(Lessons(), tutorial, &Lesson::tutorial);
    // With a throw as its other arm the conditional still yields the table's own entry and no
    // copy, so the returned reference stays valid. An unknown name raises an ArgumentError and
    // doesn't fall back to some other lesson.
    return found != Lessons().end() ? *found : throw engine::ArgumentError(fmt::format("No lesson {}", tutorial));
}

shell::LevelShortcut Lesson::SmallLevel() const {
    shell::LevelShortcut shortcut{.typed = level};
    // The name and the lesson's own adjustment are captured as copies, so the shortcut may outlive
    // the lesson. The new function takes the place of the old one and therefore has to call it, or
    // the terms of a LaidOut level would lose their places. Levels from Free and InRows have none,
    // hence the test before the call.
    shortcut.typed->adjust = [name = tutorial, adjust = level.adjust](levels::LevelPrototype& prototype) {
        prototype.m_IntroTuto = name;
        if (adjust) adjust(prototype);
    };
    return shortcut;
}

std::vector<std::string> Lesson::ShippedLevels() const {
    // Declared before the bundle manager and thus destroyed after it, so the bench is there for as
    // long as the bundles are read.
    const TestBench bench;
    std::vector<std::string> places;
    levels::LevelBundleManager2 bundles;
    for (const std::string& key : bundles.GetLevelBundleKeys()) {
        // The banks below are built from the manager, so the bundle has to be chosen before they
        // load anything.
        bundles.SetLevelBundle(key);
        levels::ChapterBank chapters{bundles};
        chapters.Initialize();
        for (int chapter = 0; chapter < std::ssize(chapters.chapters); ++chapter) {
            levels::LevelBank bank{bundles};
            bank.LoadChapter(chapters.chapters[chapter]);
            for (int index = 0; index < bank.NbLevels(); ++index) {
                // A level without the key gives an empty Json value, which equals no tutorial's
                // name, and is skipped.
                if (bank.GetLevelsData()[index].at("config").value("introTuto", engine::Json()) != tutorial) continue;
                // Addresses count chapters and levels from 1, the loops from 0: chapter 1 and
                // index 2 of the bundle "Practice" become "Practice/2-3".
                places.push_back(fmt::format("{}/{}-{}", key, chapter + 1, index + 1));
            }
        }
    }
    return places;
}

}  // namespace test
