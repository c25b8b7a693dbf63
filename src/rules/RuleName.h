#pragma once

#include <string_view>

namespace rules {

// The names by which level files, tutorials and the tools' lists know the moves.
// Each is the move's class name without "RlRule".
struct RuleName {
    // Simplifying
    static constexpr std::string_view kKill0 = "Kill0";
    static constexpr std::string_view kKill1 = "Kill1";
    static constexpr std::string_view kXMinusX = "XMinusX";
    static constexpr std::string_view kXDivX = "XDivX";
    static constexpr std::string_view kNAddN = "NAddN";
    static constexpr std::string_view kNMultN = "NMultN";
    static constexpr std::string_view kNXAddNX = "NXAddNX";

    // Rewriting one card
    static constexpr std::string_view kSplitN = "SplitN";
    static constexpr std::string_view kTurnInMult = "TurnInMult";
    static constexpr std::string_view kTurnOnlyCard = "TurnOnlyCard";
    static constexpr std::string_view kAppears1 = "Appears1";
    static constexpr std::string_view kCreateAOnA = "CreateAOnA";
    static constexpr std::string_view kCardDestruction = "CardDestruction";

    // From the deck
    static constexpr std::string_view kTurnInDeck = "TurnInDeck";
    static constexpr std::string_view kDeckToAdd = "DeckToAdd";
    static constexpr std::string_view kDeckToMult = "DeckToMult";
    static constexpr std::string_view kDeckToDiv = "DeckToDiv";
    static constexpr std::string_view kDeckToBubble = "DeckToBubble";

    // Moving
    static constexpr std::string_view kChangeSide = "ChangeSide";
    static constexpr std::string_view kMoveInMult = "MoveInMult";
    static constexpr std::string_view kMoveInAdd = "MoveInAdd";
    static constexpr std::string_view kMoveToBubble = "MoveToBubble";
    static constexpr std::string_view kMoveInBoard = "MoveInBoard";

    // Brackets
    static constexpr std::string_view kKillBubble = "KillBubble";
    static constexpr std::string_view kDistribute3 = "Distribute3";
    static constexpr std::string_view kFactorize3 = "Factorize3";

    // Created cards
    static constexpr std::string_view kCreateCard = "CreateCard";
    static constexpr std::string_view kAntiCreateCard = "AntiCreateCard";

    // In no tool
    static constexpr std::string_view kNinja = "Ninja";
    static constexpr std::string_view kNinja2Sides = "Ninja2Sides";

    // Only in a spare tool
    static constexpr std::string_view kKillBubble2 = "KillBubble2";

    // In no tool
    static constexpr std::string_view kDistribute = "Distribute";
    static constexpr std::string_view kDistribute2 = "Distribute2";
    static constexpr std::string_view kFactorize = "Factorize";
    static constexpr std::string_view kFactorize2 = "Factorize2";
    static constexpr std::string_view kDeckToHole = "DeckToHole";
    static constexpr std::string_view kDenoToCardHole = "DenoToCardHole";
};

}  // namespace rules
