/*
 * Draws debugging aids over the board: a texture on the rectangle of each term in a layout, and a
 * text list of the cursor and bracket state. The list is gathered as strings first and drawn in
 * one loop afterwards, so its length may vary with the brackets there are. Neither function
 * changes what it is given.
 */
#include "board/DebugViews.h"

#include <fmt/core.h>

#include <array>
#include <string>
#include <vector>

#include "board/brackets/CardFuncBracket.h"
#include "board/layout/SideLayout.h"
#include "engine/imgui/GUI.h"
#include "equation/cards/CardGroupAdd.h"
#include "gui/screen/GUIUtility.h"

namespace board {

using namespace engine;
using gui::GUIUtility;

namespace {

const char* NameOf(Bracket::State state) {
    return state == Bracket::State::Alone ? "Alone" : "Interacting";
}

const char* NameOf(CardFuncBracket::CursorState state) {
    // Indexed by the enum's value, so the names must stand in the enum's order and a new state
    // needs its name here. at() throws for a value beyond the four.
    constexpr std::array kNames{"StartAbsorbed", "Absorbed", "StartReleased", "Released"};
    return kNames.at(static_cast<std::size_t>(state));
}

}  // namespace

void OnGUIDebug(const SideLayout& layout) {
    for (const SideLayout::Term& term : layout.terms) {
        GUI::DrawTexture(GUIUtility::AdaptToScreenRect(term.rect), Texture::Load("Images/Fx/EffetSnap"));
    }
}

void OnGUIDisplayDebug(const CardFuncBracket& brackets) {
    const Vector2 cursor = brackets.m_cursorPos;
    std::vector<std::string> lines{
        fmt::format("x {}, y {}", cursor.x, cursor.y),
        fmt::format("m_DoComputeBracket = {}", brackets.m_DoComputeBracket),
        fmt::format("m_cursorState = {}", NameOf(brackets.m_cursorState)),
        fmt::format("m_isCursorActive = {}", brackets.m_isCursorActive),
        fmt::format("curs bracket state = {}",
                    NameOf(brackets.IsCursorInteracting() ? Bracket::State::Interacting : Bracket::State::Alone)),
    };
    for (int index = 0; const Bracket* bracket : brackets.m_BracketList) {
        lines.push_back(fmt::format("bracket state {} = {}", index, NameOf(bracket->m_currentState)));
        lines.push_back(fmt::format("bracket IsCardDrag {} = {}", index, bracket->m_Mcga->m_SrcMcga != nullptr));
        // The index goes up only in this last use, so that the three lines of one bracket share a
        // number. A line pushed after this one would carry the next bracket's.
        lines.push_back(fmt::format("bracket IsFrozen {} = {}", index++, bracket->m_FreezeBubbleAnim));
    }
    if (const Bracket* active = brackets.GetClosestBracket()) {
        lines.push_back(fmt::format("m_SqrDistToClosestBrkt = {}", active->GetMinSqrDistToPos(cursor)));
        lines.push_back(fmt::format("x {}, y {}", active->GetPos().x, active->GetPos().y));
    }

    constexpr float kLineHeight = 30;
    Rect place{10, GUIUtility::DeviceSize().y, GUIUtility::DeviceSize().x, kLineHeight};
    // The place moves up before each label. On a screen 600 high the first line is drawn at 570
    // and the next at 540, so the list reads from the bottom upwards.
    for (const std::string& line : lines) GUI::Label(place = place.Moved({0, -kLineHeight}), line);
}

}  // namespace board
