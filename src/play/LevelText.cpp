#include "play/LevelText.h"

#include <algorithm>

#include "engine/core/Strings.h"
#include "equation/cards/CardGroupAdd.h"
#include "equation/cards/CardLine.h"
#include "equation/text/Notation.h"
#include "rules/RlRuleMgr.h"

namespace play {
namespace {

using namespace engine;
using namespace equation;

constexpr Rect kLeftArea{70, 110, 390, 400};
constexpr Rect kRightArea{572, 110, 390, 400};
constexpr Vector2 kGap{80, 100};

// A level whose cards don't come from a file.
struct TypedLevel : levels::LevelPrototype {
    CardArena cards;
};

std::vector<std::string> Words(std::string_view text) {
    std::vector<std::string> words = Split(text, ' ');
    std::erase(words, "");
    return words;
}

void SpreadOut(const CardGroupAdd& side, const Rect& area) {
    Vector2 place = area.Position();
    float rowHeight = 0;
    for (Card* term : side.GetLCardInGroup()) {
        const Vector2 size = term->ComputeLocal();
        if (place.x > area.x && place.x + size.x > area.XMax()) {
            place = {area.x, place.y + std::exchange(rowHeight, 0) + kGap.y};
        }
        term->m_WL2.SetPosition(place);
        place.x += size.x + kGap.x;
        rowHeight = std::max(rowHeight, size.y);
    }
}

std::vector<levels::RuleInfo> ReadRules(std::string_view text) {
    std::vector<levels::RuleInfo> infos;
    for (const std::string& word : Words(text)) {
        const std::string name = Split(word, ':').front();
        const bool isAutomatic = !word.ends_with(":manual");
        if (name != "*") {
            infos.push_back({name, true, isAutomatic});
            continue;
        }
        for (const rules::RlRuleBase* rule : rules::RlRuleMgr::Instance().m_ToolMgr.m_ToolNormal.GetAllRules()) {
            infos.push_back({rule->m_Name, true, isAutomatic});
        }
    }
    return infos;
}

}  // namespace

void RequireReadable(LevelText text) {
    // The moves are known only once the game runs.
    text.rules = "";
    MakeLevel(text);
}

void SpreadOut(const CardLine& line) {
    const auto [left, right] = line.Sides();
    SpreadOut(*left, kLeftArea);
    SpreadOut(*right, kRightArea);
}

std::shared_ptr<levels::LevelPrototype> MakeLevel(const LevelText& text) {
    const auto level = std::make_shared<TypedLevel>();
    const CardArena::Scope scope{level->cards};

    level->SetPreferedCardType(text.style);
    level->m_EqtLine = ReadEquation(text.equation, text.style);
    SpreadOut(*level->m_EqtLine);
    for (const std::string& card : Words(text.deck)) {
        level->m_LDeckCardStr.push_back(ReadTerm(card, text.style)->PrintAsJSON());
    }
    if (!text.bestSolution.empty()) level->m_BestSolution = ReadSide(text.bestSolution, text.style);

    level->m_LRule = ReadRules(text.rules);
    level->m_BestCountPossible = text.bestCount;
    level->m_FormatInLine = text.inLine;
    level->m_Guidance = text.guidance;
    level->m_DisplayHorizontaly = true;
    if (text.adjust) text.adjust(*level);
    return level;
}

}  // namespace play
