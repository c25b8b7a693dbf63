/*
 * Turns command line options into a level to play and prepares the services that the play scene
 * reads. FromCommandLine parses the place and, if an equation was typed, its text; Start hands the
 * result to StartGame, which receives InstallBindings as a callback for the container. There the
 * bundle is chosen first, then the chapter, then the level, since each is looked up in the one
 * before. Input that names nothing is refused with an ArgumentError.
 */
#include "shell/developer/LevelShortcut.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "board/SkelkTextureUtility.h"
#include "engine/app/CommandLine.h"
#include "engine/container/Container.h"
#include "engine/core/Errors.h"
#include "engine/core/Strings.h"
#include "gui/app/ProfileContext.h"
#include "gui/menu/Menu.h"
#include "levels/ChapterManager.h"
#include "levels/LevelBank.h"
#include "levels/LevelBundleManager2.h"
#include "play/screen/ScPlayableSelection.h"
#include "play/screen/TrialLevel.h"
#include "shell/practice/Practice.h"
#include "shell/root/StartGame.h"

namespace shell {

using namespace engine;
using namespace levels;
using equation::CardStyle;
using equation::CardStyles;
using HistoryMode = LevelPrototype::HistoryMode;

namespace {

const Option level{"--level", "[BUNDLE/]CHAPTER-LEVEL", "plays that level, such as 3-12 or Practice/1-4"};
const Option typedEquation{"--equation", "TEXT",
                           "plays that equation, such as \"x + -a = 2*(b + 1)/3\", in the scenery of --level"};
const Option deck{"--deck", "CARDS", "its deck, such as \"a -b 3\""};
const Option moves{"--rules", "NAMES", "its moves, such as \"XMinusX DeckToAdd:manual\"; all of them otherwise"};
const Option solution{"--solution", "TEXT", "what its box is worth; its right side otherwise"};
const Option style{"--style", "NAME", "its cards: pictures, letters or plain"};
const Option history{"--history", "NAME",
                     "its history panel: automatic, highlighted, corrected, uncorrected or nohelp"};
const Option inLine{"--inline", "", "lays it out in a row, as a history panel does too"};

struct NamedMode {
    std::string_view name;
    HistoryMode mode;
};

// "no" must stay first, because Chosen takes the first entry when --history isn't given.
constexpr std::array<NamedMode, 6> kHistoryModes{{
    {"no", HistoryMode::No},
    {"automatic", HistoryMode::NextLineAutomatic},
    {"highlighted", HistoryMode::NextLineHighlighted},
    {"corrected", HistoryMode::NextLineCorrection},
    {"uncorrected", HistoryMode::NextLineNoCorrection},
    {"nohelp", HistoryMode::NoHelp},
}};

// The first, unless the option names another.
template <class Choices>
const auto& Chosen(const Option& option, const Choices& choices, auto nameOf) {
    // The result refers into `choices`, so copy what you need within the same expression, as both
    // callers do.
    if (!option.IsSet()) return choices.front();
    for (const auto& choice : choices) {
        if (choice.*nameOf == option.Value()) return choice;
    }
    throw ArgumentError(fmt::format("\"{}\" is none of the names that --help lists", *option.Value()));
}

// Practice lies over the main bundle, as when a child opens it: the title screen must find a main bundle to return to.
void SwitchToBundle(Container& services, const std::string& key) {
    ILevelBundleManager& bundles = services.Resolve<ILevelBundleManager>();
    // An unknown key is refused here, with the known ones listed, so that SetLevelBundleOrDefault
    // is never left to pick another bundle.
    if (const std::vector<std::string> keys = bundles.GetLevelBundleKeys(); std::ranges::count(keys, key) == 0) {
        throw ArgumentError(fmt::format("There is no bundle {}, only {}", key, Join(keys, ", ")));
    }
    bundles.SetLevelBundleOrDefault(key);
    key == LevelBundleManager2::kPracticeKey ? EnterPractice(services) : LeavePractice(services);
}

// Call it only when --equation is set, as its value is read unchecked.
play::LevelText TypedLevelFromCommandLine() {
    const std::string text = *typedEquation.Value();
    const HistoryMode mode = Chosen(history, kHistoryModes, &NamedMode::name).mode;
    // Without --solution the text after the last '=' counts: "x + -a = 2*(b + 1)/3" gives "2*(b +
    // 1)/3". A history mode other than "no" forces the row layout, and guidance stays on only for
    // "no" and "automatic". So "highlighted" means in a row and without guidance.
    return {
        .equation = text,
        .rules = moves.Value().value_or("*"),
        .deck = deck.Value().value_or(""),
        .bestSolution = solution.Value().value_or(std::string(Trim(Split(text, '=').back()))),
        .inLine = inLine.IsSet() || mode != HistoryMode::No,
        .guidance = mode == HistoryMode::No || mode == HistoryMode::NextLineAutomatic,
        .style = Chosen(style, CardStyles(), &CardStyle::option).type,
        .adjust =
            [mode](LevelPrototype& prototype) {
                prototype.m_HistoryMode = mode;
                prototype.m_ShowStarNbCoup = false;
            },
    };
}

}  // namespace

// "3-12" gives an empty bundle key, chapter 2 and level 11, as indices count from zero;
// "Practice/1-4" gives "Practice", 0 and 3.
LevelShortcut LevelShortcut::Parse(std::string_view place) {
    const std::vector<std::string> path = Split(place, '/');
    const std::vector<std::string> numbers = Split(path.back(), '-');
    // A part that isn't a number becomes 0 - 1 = -1, as does a typed 0, so the test below catches
    // both. It also needs the count of numbers: a lone "3" would otherwise be read as chapter and
    // level at once.
    const LevelShortcut shortcut{
        .bundleKey = path.size() > 1 ? path.front() : "",
        .chapterIndex = ParseInt(numbers.front()).value_or(0) - 1,
        .levelIndex = ParseInt(numbers.back()).value_or(0) - 1,
    };
    if (path.size() > 2 || numbers.size() != 2 || shortcut.chapterIndex < 0 || shortcut.levelIndex < 0) {
        throw ArgumentError(fmt::format("\"{}\" is no level such as 3-12 or Practice/1-4", place));
    }
    return shortcut;
}

std::optional<LevelShortcut> LevelShortcut::FromCommandLine() {
    if (!level.IsSet() && !typedEquation.IsSet()) return std::nullopt;
    // An equation alone borrows the scenery of 1-1.
    LevelShortcut shortcut = Parse(level.Value().value_or("1-1"));
    shortcut.player = {kDeveloperProfile, ""};
    if (typedEquation.IsSet()) {
        shortcut.typed = TypedLevelFromCommandLine();
        // Checked here, before the game starts, rather than when the play scene makes the level.
        play::RequireReadable(*shortcut.typed);
    }
    return shortcut;
}

// The callback holds `this`, so the shortcut must live until StartGame has no more use for it.
void LevelShortcut::Start() const {
    StartGame(
        std::string(play::kPlayScene), [this](Container& container) { InstallBindings(container); }, player);
}

void LevelShortcut::InstallBindings(Container& container) const {
    const std::string key = bundleKey.empty() ? LevelBundleManager2::GetDefaultBundleKey() : bundleKey;
    SwitchToBundle(container, key);

    ChapterManager& chapters = container.Resolve<ChapterManager>();
    chapters.StartChapter(chapterIndex);
    // The chapter that is current afterwards tells whether the index existed. The message adds 1
    // to give the number as it was typed.
    if (chapters.currentChapterId != chapterIndex) {
        throw ArgumentError(fmt::format("{} has no chapter {}", key, chapterIndex + 1));
    }
    chapters.SetCurrentIsland(chapterIndex, key);
    board::SkelkTextureUtility::SetChapter(chapterIndex);
    LevelBank& bank = container.Resolve<LevelBank>();
    // Must precede FindLevelId, which looks the index up in the bank's loaded chapter.
    bank.LoadChapter(chapters.currentChapter->prototype);

    container.Resolve<gui::ProfileContext>().SetLevelToLoad(bank.FindLevelId(levelIndex));
    gui::Menu::sceneToLoadBackOnReturn = gui::ProfileContext::m_IsSideA ? "ScMenuLevel" : "ScMenuLevelPractice";
    // The shipped level is set above even for a typed one, which needs its scenery. The text is
    // copied into the lambda, so the level can be made after this shortcut is gone.
    if (typed) {
        container.BindInstance(std::make_shared<play::TrialLevel>([text = *typed] { return play::MakeLevel(text); }));
    }
}

}  // namespace shell
