#pragma once

#include "engine/canvas/Node.h"

namespace hub {

// The keyboard that a touch device slides over the screen while somebody types. A desktop has none.
class IScreenKeyboard {
public:
    virtual ~IScreenKeyboard() = default;

    virtual bool IsVisible() const = 0;
    // Whether the user has ended it with its "done" key.
    virtual bool IsDone() const = 0;
    virtual void Close() = 0;
};

// Holds the sheet of a dialog. While the "inputFieldFocused" of its Animator is true, the sheet stands at the top of
// the screen, where such a keyboard leaves it in sight.
engine::ui::Node AboveKeyboard(engine::ui::Node sheet);

}  // namespace hub
