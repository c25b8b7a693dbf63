#pragma once

namespace gui {

// Something that runs and draws along with whichever menu is showing, such as the debug overlay.
// A menu takes it from its container, and does without when there is none.
class IMenuOverlay {
public:
    virtual ~IMenuOverlay() = default;

    virtual void Update() = 0;
    virtual void OnGUI() = 0;
};

}  // namespace gui
