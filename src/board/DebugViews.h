#pragma once

// What a developer can have drawn over the board, in the GUI pass. Whoever looks for a fault calls them for a while;
// the game never does.
namespace board {

class CardFuncBracket;
struct SideLayout;

// Fills the place that the layout has found for each term.
void OnGUIDebug(const SideLayout& layout);
// Lists what the brackets know of the dragged card and of each other.
void OnGUIDisplayDebug(const CardFuncBracket& brackets);

}  // namespace board
