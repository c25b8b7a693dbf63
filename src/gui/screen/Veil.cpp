#include "gui/screen/Veil.h"

#include "engine/imgui/GUI.h"
#include "gui/screen/GUIUtility.h"

namespace gui {

void DrawVeil() {
    engine::GUI::FillRect(engine::Rect::At({}, GUIUtility::DeviceSize()), kVeil);
}

}  // namespace gui
