/*
 * Adds an open state to a button and runs the panel that belongs to it. Clicked is the one place
 * where that state changes, whether the press fell on the button or beside the panel. While open,
 * each update either closes the panel or goes to UpdatePanel, and Draw puts the panel's contents
 * over its background.
 */
#include "leveltools/panels/PanelButton.h"

#include <fmt/format.h>

#include <utility>

#include "engine/graphics/Texture.h"
#include "engine/imgui/GUI.h"
#include "gui/input/MouseFinger.h"
#include "gui/screen/GUIUtility.h"
#include "leveltools/panels/ReferenceScreen.h"

namespace leveltools {

using namespace engine;
using gui::GUIUtility;

PanelButton::PanelButton(std::string name, std::string_view picture, Vector2 centre, std::string_view panelPicture,
                         const Rect& panel)
    : CVButton(std::move(name)),
      m_CloseTxt(Texture::Load(fmt::format("Images/Editor/{}", picture))),
      m_OpenTxt(Texture::Load(fmt::format("Images/Editor/{}HOVER", picture))),
      m_PanneauTxt(Texture::Load(fmt::format("Images/Editor/{}", panelPicture))),
      m_Panel(panel) {
    m_Texture = m_ClickedTexture = m_CloseTxt;
    m_Size = SizeOf(m_CloseTxt);
    m_BtPixelInset = centre;
    InputDown.Add(*this, [this] { Clicked(); });
    BTUpdate.Add(*this, [this] {
        if (m_Open) UpdateWhileOpen();
    });
}

void PanelButton::Clicked() {
    m_Open = !m_Open;
    m_Texture = m_ClickedTexture = m_Open ? m_OpenTxt : m_CloseTxt;
    // The state and picture are already new when the hooks run.
    m_Open ? OnOpened() : OnClosed();
}

bool PanelButton::IsPressed(const Rect& area) {
    // Converts to device pixels itself, so areas are passed in reference units.
    return gui::MouseFinger::TestButtonDown(OnScreen(area));
}

void PanelButton::UpdateWhileOpen() {
    const bool isPressedBeside =
        IsPressed(Rect::At({}, GUIUtility::IpadScreen())) && !IsPressed(GetTrueRect2()) && !IsPressedInPanel();
    isPressedBeside ? Clicked() : UpdatePanel();
}

void PanelButton::Draw() {
    CVButton::Draw();
    if (!m_Open) return;
    GUI::DrawTexture(OnScreen(m_Panel), m_PanneauTxt);
    DrawPanel();
}

}  // namespace leveltools
