/*
 * Notes the picture's size at the start, then rewrites the inset only in frames where the window
 * differs from the one last fitted.
 */
#include "gui/menu/GuiTextureRatioFitter.h"

#include <algorithm>
#include <cmath>

#include "engine/graphics/GUITexture.h"
#include "gui/screen/GUIUtility.h"

namespace gui {

using namespace engine;

GuiTextureRatioFitter::GuiTextureRatioFitter(GUITexture& background) : m_Background(background) {}

void GuiTextureRatioFitter::Start() {
    if (m_Background) m_Shape = m_Background->pixelInset.Size();
}

void GuiTextureRatioFitter::Update() {
    const Vector2 window = GUIUtility::DeviceSize();
    if (!m_Background || m_Shape.x <= 0 || m_Shape.y <= 0 || window == m_FittedWindow) return;
    m_FittedWindow = window;

    // The greater zoom leaves no gap: a 100 by 50 picture in a 400 by 300 window takes 6, not 4,
    // and becomes 600 by 300.
    const float zoom = std::max(window.x / m_Shape.x, window.y / m_Shape.y);
    const Vector2 size{std::ceil(m_Shape.x * zoom), std::ceil(m_Shape.y * zoom)};
    m_Background->pixelInset = Rect::At({-std::trunc(size.x / 2), -std::trunc(size.y / 2)}, size);
}

}  // namespace gui
