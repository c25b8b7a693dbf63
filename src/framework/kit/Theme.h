#pragma once

#include "engine/canvas/Label.h"
#include "engine/canvas/Picture.h"

// The colours, the type and the plates of every canvas screen. tools/art/kit.py draws with the same.
namespace framework::kit {

using engine::Color;
using engine::FontFace;
using engine::PictureStyle;
using engine::TextStyle;

// For words. Each can be read on paper; on coral only ink can.
inline constexpr Color kInk = Color::FromHex(0x272a52);
inline constexpr Color kQuiet = Color::FromHex(0x535785);  // What matters less, and what is off.
inline constexpr Color kCalm = Color::FromHex(0x3f4a8f);   // Links, tools.
inline constexpr Color kStop = Color::FromHex(0xc03d55);   // Errors, and what destroys.
inline constexpr Color kMoss = Color::FromHex(0x2f7d5f);   // Yes.
// For grounds, and for words on the colours above.
inline constexpr Color kPaper = Color::FromHex(0xfff6e2);
inline constexpr Color kChosen = Color::FromHex(0xd0e4e6);
// For signs, never for words.
inline constexpr Color kRim = Color::FromHex(0x7d809e);
inline constexpr Color kOcean = Color::FromHex(0x3a76c4);
inline constexpr Color kLagoon = Color::FromHex(0x2ea39d);
inline constexpr Color kPlum = Color::FromHex(0x8b5cb8);
inline constexpr Color kPink = Color::FromHex(0xee6d92);

constexpr TextStyle Type(FontFace face, float wide, float upright) {
    return {.face = face,
            .size = wide,
            .uprightSize = upright,
            .color = kInk,
            .lineSpacing = 1.3f,
            .shrinksTo = 0.75f,
            .leastSize = 14};
}

inline constexpr TextStyle kBanner = Type(FontFace::Title, 48, 32);      // A welcome; a number that is typed.
inline constexpr TextStyle kHero = Type(FontFace::Title, 36, 26);        // The one sentence of a screen; keys.
inline constexpr TextStyle kTitle = Type(FontFace::Title, 28, 24);       // Dialog titles, name plates, high buttons.
inline constexpr TextStyle kLabel = Type(FontFace::Title, 22, 20);       // Buttons, names in rows.
inline constexpr TextStyle kSmall = Type(FontFace::Title, 18, 16);       // Tiles, tabs, links.
inline constexpr TextStyle kBody = Type(FontFace::Reading, 24, 20);      // Messages.
inline constexpr TextStyle kProse = Type(FontFace::Reading, 20, 17);     // Paragraphs for parents.
inline constexpr TextStyle kNote = Type(FontFace::Reading, 16, 15);      // Badges, hints, licences.
inline constexpr TextStyle kCode = Type(FontFace::ReadingBold, 56, 42);  // Class codes: its I, l and 1 differ.

// The part of a stretched picture that keeps its size, for the families that have several.
namespace border {
inline constexpr engine::Insets kButton{22, 24, 26};
inline constexpr engine::Insets kRow{22, 22, 26};
inline constexpr engine::Insets kTile{28, 28, 32};
inline constexpr engine::Insets kPanel{32, 32, 40};
inline constexpr engine::Insets kField{20};
inline constexpr engine::Insets kCodeBox{18, 18, 22};
}  // namespace border

// Words stand on paper. Of a sheet, 12 on each side and 20 below are shadow.
inline constexpr PictureStyle kSheet{"Kit/Sheet", {52, 56, 64}};
inline constexpr PictureStyle kPanel{"Kit/Panel", border::kPanel};
inline constexpr PictureStyle kNightPanel{"Kit/PanelNight", border::kPanel};
inline constexpr PictureStyle kBubble{"Kit/Bubble", {32, 32, 36}};
inline constexpr PictureStyle kNamePlate{"Kit/Plate", {18, 20, 22}};
inline constexpr PictureStyle kBlackboard{"Kit/Blackboard", {40, 40, 52}};
inline constexpr PictureStyle kBadge{"Kit/Badge", 13, kChosen};
// What takes something in is sunk, and the rows in it are flat.
inline constexpr PictureStyle kWell{"Kit/Well", 24};
inline constexpr PictureStyle kCard{"Kit/RowFlat", border::kRow};
inline constexpr PictureStyle kChosenCard{"Kit/RowFlatSelected", border::kRow};
inline constexpr PictureStyle kOffCard{"Kit/RowFlatOff", border::kRow};
inline constexpr PictureStyle kChosenTile{"Kit/TileSelected", border::kTile};
// White, to be tinted.
inline constexpr PictureStyle kWhitePlate{"Kit/FieldWhite", border::kField};
// The box of one letter of a code: empty on paper, empty on the blackboard, with the cursor, filled.
inline constexpr PictureStyle kCodeBox{"Kit/CodeBox", border::kCodeBox};
inline constexpr PictureStyle kChalkCodeBox{"Kit/CodeBoxChalk", border::kCodeBox};
inline constexpr PictureStyle kSelectedCodeBox{"Kit/CodeBoxSelected", border::kCodeBox};
inline constexpr PictureStyle kFilledCodeBox{"Kit/CodeBoxFilled", border::kCodeBox};

}  // namespace framework::kit
