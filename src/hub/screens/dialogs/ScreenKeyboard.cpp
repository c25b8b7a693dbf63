/*
 * Wraps a dialog's sheet in a holder that can slide it to the top.
 */
#include "hub/screens/dialogs/ScreenKeyboard.h"

namespace hub {

using namespace engine;
using namespace engine::ui;

Node AboveKeyboard(Node sheet) {
    constexpr float kMargin = 8;
    // The name is copied here, before the sheet is moved into the Stack.
    const auto lift = [name = sheet.Name()](SceneObject& holder, float t) {
        CanvasRect& room = CanvasRect::Of(holder);
        const Rect place = Node::Get<CanvasRect>(holder, name).RectIn(room);
        // In a room 800 high, a sheet whose top is at 600 moves by 800 - 8 - 600 = 192 when t is
        // 1, and not at all when t is 0.
        room.SetChildShift({0, t * (room.Height() - kMargin - place.YMax())});
    };
    return Stack("Room", {std::move(sheet)})
        .Animate("inputFieldFocused", {.seconds = 0.2f, .pose = lift, .easing = Easing::QuadEaseOut});
}

}  // namespace hub
