/*
 * Holds an on/off state and keeps the picture in step with it, since both change together in
 * SetToggle. The constructor adds the flipping listener before an owner can add one, so owners
 * read the new state.
 */
#include "leveltools/panels/BtToggle.h"

#include <utility>

#include "engine/graphics/Texture.h"
#include "gui/screen/GUIUtility.h"
#include "leveltools/panels/PanelText.h"

namespace leveltools {

using namespace engine;

namespace {

// In reference units.
constexpr float kLabelWidth = 188;

}  // namespace

BtToggle::BtToggle(std::string label, bool isOn)
    : CVButton("BtToggle" + std::to_string(m_NbrBtToggle++)), m_Info(std::move(label)) {
    SetToggle(isOn);
    // Needs the picture that SetToggle has just loaded.
    m_Size = SizeOf(m_Texture);
    InputDown.Add(*this, [this] { Clicked(); });
}

void BtToggle::Clicked() {
    if (m_Activated) SetToggle(!m_Toggle);
}

void BtToggle::SetToggle(bool isOn) {
    m_Toggle = isOn;
    m_Texture = m_ClickedTexture = Texture::Load(isOn ? "Images/Editor/tick" : "Images/Editor/cross");
}

void BtToggle::Draw() {
    CVButton::Draw();
    const Rect button = GetTrueRect();
    // The button's rectangle is in device pixels, so the label's width in reference units is
    // scaled to match.
    const float labelWidth = kLabelWidth * gui::GUIUtility::AdaptScreenWidthFactor();
    DrawPanelText({button.XMax(), button.y, labelWidth, button.height}, m_Info, m_FontSize);
}

}  // namespace leveltools
