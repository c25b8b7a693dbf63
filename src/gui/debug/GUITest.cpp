/*
 * Draws the sample controls in two passes, one for each skin. The slider and the scroll view
 * return their new positions, which members keep for the next call.
 */
#include "gui/debug/GUITest.h"

#include "engine/core/Log.h"
#include "engine/imgui/GUI.h"

namespace gui {

using namespace engine;

namespace {

void SampleButton(float x, std::string_view caption) {
    if (GUI::Button({x, 10, 120, 34}, caption)) Log::Info("You clicked the button!");
}

}  // namespace

GUITest::GUITest() {
    m_Green.button.backgroundColor = m_Green.accentColor = Color::FromHex(0x2f7d5f);
    m_Blue.button.backgroundColor = m_Blue.accentColor = Color::FromHex(0x3a76c4);
}

void GUITest::OnGUI() {
    const GUIScope scope;
    GUI::SetSkin(&m_Green);
    SampleButton(30, "Sauvegarder");
    vSliderValue = GUI::VerticalSlider({30, 60, 30, 200}, vSliderValue, 10, 0);
    V2 = GUI::BeginScrollView({300, 300, 300, 300}, V2, {300, 0, 300, 600});
    // The content is 600 high in a window of 300, so this label shows only after scrolling.
    GUI::Label({400, 450, 100, 100}, "YOYOYO");
    GUI::EndScrollView();

    GUI::SetSkin(&m_Blue);
    SampleButton(200, "Supprimer");
}

}  // namespace gui
