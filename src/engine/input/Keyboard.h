#pragma once

#include <string>

#include "engine/core/Geometry.h"

namespace engine {

// What typing needs of the desktop: its clipboard, and an input method that knows where the words appear.
// While somebody types, Input hides all keys but Escape and Return, so that a letter is no shortcut.
// Without a window the clipboard is the program's own.
class Keyboard {
public:
    static bool IsTyping();
    static std::string Clipboard();

    // Again whenever the place moves. It is in device pixels, y down.
    static void TypeAt(const Rect& place);
    // An input method drops its unfinished text.
    static void StopTyping();
    static void SetClipboard(const std::string& text);
};

}  // namespace engine
