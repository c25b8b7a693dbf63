#include "leveltools/panels/ReferenceScreen.h"

#include "engine/graphics/Screen.h"
#include "gui/screen/GUIUtility.h"
#include "gui/screen/ScreenManager.h"

namespace leveltools {
namespace {

// Also the standard screen, which would follow only in the next frame.
void Keep(std::optional<float> aspect) {
    engine::Screen::KeepAspect(aspect);
    gui::ScreenManager::DetectResolution();
}

}  // namespace

ReferenceScreen::ReferenceScreen() {
    Keep(gui::GUIUtility::RefScreen.x / gui::GUIUtility::RefScreen.y);
}

ReferenceScreen::~ReferenceScreen() {
    Keep(std::nullopt);
}

engine::Rect OnScreen(const engine::Rect& rect) {
    return gui::GUIUtility::AdaptToScreenRect(rect);
}

}  // namespace leveltools
