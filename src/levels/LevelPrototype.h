#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/JsonFwd.h"
#include "equation/cards/CardArena.h"
#include "equation/cards/StringPos.h"
#include "equation/catalogue/CardType.h"

namespace levels {

// A move that a level lists.
struct RuleInfo {
    std::string m_Txt;  // the rule's class name without "RlRule"
    bool m_Used = false;
    bool m_Auto = false;

    bool operator==(const RuleInfo&) const = default;
};

// Menus need only a level's flags and scores, and are spared the making of its cards.
enum class Decode { FlagsOnly, WithEquation };

// One level as its file describes it: the equation, the deck, the moves allowed, the look and the scoring.
// It owns the cards of its equation and of its solution, so it needs no running level; play goes on with clones.
// A level that cannot be read raises an engine::FormatError that names it.
class LevelPrototype {
public:
    using StringPos = equation::StringPos;

    enum class DeckMode {
        All,       // the whole catalogue
        Board,     // one card of each kind in the equation
        Selected,  // m_LDeckCardStr
    };

    enum class HistoryMode {
        No,
        NextLineAutomatic,
        NextLineHighlighted,
        NextLineCorrection,
        NextLineNoCorrection,
        NoHelp,
    };

    struct TimerData {
        bool m_InUse = false;
        int m_TimeMax = 0;  // seconds
        bool m_IsVisible = false;
    };

    // `levelData` is the "config" object of a chapter file's entry.
    static std::shared_ptr<LevelPrototype> BuildFromJson(const engine::Json& levelData, std::string_view fileName,
                                                         std::string_view levelId, Decode decode);
    // 0 = 0, for a level designer to start from.
    static std::shared_ptr<LevelPrototype> CreateEmptyLvlPto();
    // A level with the same configuration, but without id and name.
    std::shared_ptr<LevelPrototype> CopyTo() const;
    LevelPrototype();

    // The entry for a chapter file: "levelId" and "config".
    engine::Json DataToJson() const;
    std::string ToPrettyJson() const;
    void EnsureValid() const;
    // Whether play keeps both sides equal for the player. Without any help it doesn't, whatever `m_Guidance` says.
    bool IsGuided() const { return m_Guidance && m_HistoryMode != HistoryMode::NoHelp; }

    void SetDataFromJson(const engine::Json& levelData, Decode decode);
    // Also has the catalogue deal its letter and number cards in this style.
    void SetPreferedCardType(equation::CardType style);
    // Appends the terms' cards to `side`, each with its sign and at its place.
    static void EquationFromLStringPos(equation::CardGroupAdd& side, const std::vector<StringPos>& terms);

    std::string m_LevelId;
    std::string m_FullName;  // chapter file, "/", id

    std::vector<StringPos> m_LLeftEqt;
    std::vector<StringPos> m_LRightEqt;
    equation::CardLine* m_EqtLine = nullptr;  // never none
    std::vector<RuleInfo> m_LRule;
    std::optional<std::string> m_IntroTuto;
    std::string m_NewPowerKey;  // of the text that announces a new move
    bool m_Guidance = false;
    bool m_CardHoleMode = false;  // the player fills in the results of sums and products
    HistoryMode m_HistoryMode = HistoryMode::No;

    DeckMode m_DeckMode = DeckMode::Selected;
    std::vector<std::string> m_LDeckCardStr;
    bool m_OneCardInDeck = false;  // each deck card works once

    equation::CardType m_PreferedCardType = equation::CardType::Pokemon;
    std::string m_BackgroundImage;
    float m_DelayBeforeCardApparition = 0;  // seconds
    bool m_FormatInLine = false;
    bool m_DisplayLeftSideOnly = false;
    bool m_DisplayHorizontaly = false;
    bool m_FxShowChains = false;
    bool m_FxDrawXParticles = false;
    bool m_FxDrawBox = false;
    bool m_FxRadar = false;
    bool m_FxCrack = false;
    bool m_SoundCrack = false;

    std::vector<StringPos> m_LBestSolution;
    equation::CardGroupAdd* m_BestSolution = nullptr;  // what the box is worth; none if the level doesn't say
    int m_BestCountPossible = 0;
    int m_NbrStarsRequired = 0;
    bool m_ShowStarYum = true;     // a star for a tidy result
    bool m_ShowStarNbCoup = true;  // a star for few moves
    bool m_DisplayRemainingMoves = false;
    TimerData m_Timer;

private:
    void BuildEquation();

    equation::CardArena m_Arena;
};

}  // namespace levels
