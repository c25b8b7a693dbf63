#include "equation/catalogue/CardKinds.h"

#include <cmath>
#include <string>

#include "gui/app/AppStatusManager.h"
#include "gui/app/PrefMgr.h"

namespace equation {
namespace {

using Kinds = std::vector<CardPrototype>;

constexpr int kPictureCount = 13;  // a to m
constexpr int kLetterCount = 10;   // a to j
constexpr int kLargestNumber = 99;
constexpr int kSnapMarkMargin = 56;

// `sign` is the letter or digit on the card.
void AddPrinted(Kinds& kinds, const std::string& name, const std::string& text, const CardStyle& style,
                const std::string& sign) {
    kinds.emplace_back(name + std::string(style.suffix), text + std::string(style.suffix),
                       fmt::format(fmt::runtime(style.day), sign), fmt::format(fmt::runtime(style.night), sign));
}

// Beside the card's own picture, it has one in each other style.
void AddPrintedStyles(Kinds& kinds, const std::string& name, const std::string& text, const std::string& sign) {
    for (const CardStyle& style : CardStyles()) {
        if (style.type != CardType::Pokemon) AddPrinted(kinds, name, text, style, sign);
    }
}

void AddHole(Kinds& kinds) {
    // Its picture lies with the see-through ones, although its name has no suffix.
    kinds.emplace_back("HoleT", "Hole", "Hole", "Hole").m_CardType = CardType::Transparent;
}

void AddBox(Kinds& kinds) {
    if (gui::PrefMgr::m_Game == gui::PrefMgr::Game::Orvel) {
        kinds.emplace_back("Key", "x", "Squirrel", "Squirrel");
    } else {
        const CardPrototype::Animation wobble{
            .m_DirName = "animCarteCaisse", .m_NbImage = 13, .m_HowLongPerImage = 0.1f, .m_HowLong = 4};
        kinds.emplace_back("Key", "x", "caisse_", "caisseDos_", wobble);
    }
    AddPrintedStyles(kinds, "Key", "x", "X");
}

void AddTools(Kinds& kinds) {
    kinds.emplace_back("Gauffre", "Gauffre", "N_gauffre", "N_gauffre").m_IsTransparent = true;
    kinds.emplace_back("Bubble", "Bubble", "N_Bubble", "N_BubbleNeg");
    kinds.emplace_back("CreateCard", "CreateCard", "N_Bg", "Neg_Bg");
}

// `art` counts from 1: the first picture, the letter A.
void AddUnknown(Kinds& kinds, const std::string& name, char value, int art) {
    const std::string text(1, value);
    const std::string picture = "C" + std::to_string(art);
    kinds.emplace_back(name, text, picture, picture + "b").m_DecalCardX =
        static_cast<int>(std::ceil(gui::AppStatusManager::CardSize * 28.0 / 72));
    if (art > kLetterCount) return;

    AddPrintedStyles(kinds, name, text, std::string(1, static_cast<char>('A' + art - 1)));
}

void AddUnknowns(Kinds& kinds) {
    for (int art = 1; art <= kPictureCount; ++art) {
        AddUnknown(kinds, "C" + std::to_string(art), static_cast<char>('a' + art - 1), art);
    }
    // Created cards take only their size from their kind, so it borrows the first one's art.
    AddUnknown(kinds, "CZ", 'z', 1);
}

void AddZero(Kinds& kinds) {
    const CardPrototype::Animation swirl{.m_DirName = "animZero",
                                         .m_NbImage = 60,
                                         .m_NbSkippedImage = 2,
                                         .m_HowLongPerImage = 0.032f,
                                         .m_HowLong = 60 * 0.032f};
    kinds.emplace_back("N0", "0", "zero", "zero", swirl);
    kinds.emplace_back("N0L", "0L", "N_0", "N_0");
    kinds.emplace_back("N0T", "0T", "0_t", "0_t");
}

void AddNumber(Kinds& kinds, int number, const CardStyle& style) {
    const std::string digits = std::to_string(number);
    const std::string text = digits + std::string(style.suffix);
    if (number >= 10) {
        // A blank card; the number card draws the digits. No die has that many eyes, so pictures give way to letters.
        kinds.emplace_back("N" + text + (style.type == CardType::Pokemon ? "L" : ""), text, "N_Bg", "Neg_Bg");
    } else {
        AddPrinted(kinds, "N" + digits, digits, style, digits);
    }
}

void AddSnapMark(Kinds& kinds, const std::string& name, const std::string& picture) {
    CardPrototype& mark = kinds.emplace_back(name, name, picture, picture);
    mark.m_DecalCardX = mark.m_DecalCardY = kSnapMarkMargin;
}

}  // namespace

std::vector<CardPrototype> ListCardKinds() {
    Kinds kinds;
    AddHole(kinds);
    AddBox(kinds);
    AddTools(kinds);
    AddUnknowns(kinds);
    AddZero(kinds);
    for (const CardStyle& style : CardStyles()) {
        for (int number = 1; number <= kLargestNumber; ++number) AddNumber(kinds, number, style);
    }
    AddSnapMark(kinds, "SnapPossible", "carteSnap");
    AddSnapMark(kinds, "SnapPossibleL", "carteSnapL");
    AddSnapMark(kinds, "SnapPossibleU", "carteSnapU");
    AddSnapMark(kinds, "InterMult", "carteSnap");
    return kinds;
}

}  // namespace equation
