/*
 * Reads the solved levels from solutions.json into chapters, and writes cards as text that doesn't
 * depend on the order in which a group holds its parts. LoadSolutions cuts the chapter from the
 * key of each entry and leaves the rest to ReadSolution. SortedText and its helpers call each
 * other down through nested groups, so two boards that differ only in the order of terms or
 * factors give the same text.
 */
#include "shell/support/Solutions.h"

#include <algorithm>

#include "engine/core/Json.h"
#include "engine/core/Resources.h"
#include "engine/core/Strings.h"
#include "engine/files/Files.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "equation/text/Notation.h"

namespace test {
namespace {

using namespace engine;
using namespace equation;

Solution ReadSolution(const std::string& place, const Json& entry) {
    Solution solution{place, entry.at("name"), entry.at("start"), entry.at("end"), {}};
    for (const Json& step : entry.at("steps")) {
        solution.steps.push_back({
            .move = step.at("move"),
            .cards = step.value("cards", std::vector<std::string>{}),
            .side = step.value("side", ""),
            .group = step.value("in", ""),
            .moves = step.value("moves", 0),
            .line = step.value("line", ""),
        });
    }
    return solution;
}

// Sorts the finished texts, not the cards, so the groups within are already in order when their
// parent is sorted.
std::string RowText(const CardGroup& group, bool row, std::string_view sign) {
    std::vector<std::string> texts;
    for (const auto& [isInRow, card] : group.m_LEqtGroupElt) {
        if (isInRow == row) texts.push_back(SortedText(card));
    }
    std::ranges::sort(texts);
    return Join(texts, sign);
}

// The checker knows no subtracted terms, but one that the game makes must show in a comparison.
std::string TermsText(const CardGroup& sum) {
    // An x with a and b subtracted becomes "x" and "a - b", joined to "x - a - b".
    const std::string subtracted = RowText(sum, kSubtracted, " - ");
    return RowText(sum, kAdded, " + ") + (subtracted.empty() ? "" : " - " + subtracted);
}

}  // namespace

std::string SolvedChapter::Name() const {
    return ReplaceAll(place, "/", "_");
}

std::vector<SolvedChapter> LoadSolutions() {
    const Json entries = ParseJson(Files::Read(Resources::Root() / "../tools/levels/solutions.json"));
    std::vector<SolvedChapter> chapters;
    for (const auto& [place, entry] : entries.items()) {
        const std::string chapter = Split(place, '-').front();
        // Looks only at the last chapter, so the levels of one must follow each other:
        // "AppCV2/5-7" joins "AppCV2/5".
        if (chapters.empty() || chapters.back().place != chapter) chapters.push_back({chapter, {}});
        chapters.back().levels.push_back(ReadSolution(place, entry));
    }
    return chapters;
}

std::string SortedText(const Card* card) {
    if (const auto* line = As<CardLine>(card)) {
        return TermsText(*line->LeftSideGroupAdd()) + " = " + TermsText(*line->RightSideGroupAdd());
    }
    // Only a nested sum gets brackets, since the sides of a line go straight to TermsText.
    if (const auto* sum = As<CardGroupAdd>(card)) return "(" + TermsText(*sum) + ")";
    if (const auto* product = As<CardGroupMult>(card)) {
        const std::string below = RowText(*product, kDenominator, "*");
        return RowText(*product, kNumerator, "*") + (below.empty() ? "" : "/" + below);
    }
    if (const auto* created = As<CardElementComplex>(card)) {
        return (created->m_IsRecto ? "[" : "-[") + SortedText(created->m_CardValue) + "]";
    }
    return Write(card);
}

}  // namespace test
