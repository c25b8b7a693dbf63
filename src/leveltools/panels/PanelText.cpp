/*
 * Draws one line of text, shrinking its font until it fits.
 */
#include "leveltools/panels/PanelText.h"

#include "engine/imgui/GUI.h"
#include "gui/text/FontManager.h"

namespace leveltools {

using namespace engine;

void DrawPanelText(const Rect& rect, std::string_view text, int fontSize) {
    GUIStyle style{.alignment = TextAnchor::MiddleLeft};
    // From step 2 it tries 2, 1 and 0. Step 0 is used even if the text is still too wide.
    do {
        style.font = gui::FontManager::GetFontTuto(fontSize).font;
    } while (style.CalcSize(text).x > rect.width && fontSize-- > 0);
    GUI::Label(rect, text, style);
}

}  // namespace leveltools
