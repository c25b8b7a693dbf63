#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/core/Geometry.h"
#include "engine/tasks/Owner.h"

namespace engine {
class Texture;
}

namespace gui {

// A picture on the standard screen that answers the pointer with events.
// It lives in the `ButtonManager`, which updates and draws it; its place follows the window by itself.
// A press that begins inside ends with `InputUp` when it is released inside, else with `OnInputExit`.
class CVButton : public engine::Owner {
public:
    CVButton() = default;
    // `position` is the centre, in fractions of the standard screen; `size` is in reference units.
    explicit CVButton(std::string name, engine::Vector2 position = {}, engine::Vector2 size = {},
                      const engine::Texture* texture = nullptr, const engine::Texture* greyedTexture = nullptr,
                      const engine::Texture* clickedTexture = nullptr);
    virtual ~CVButton() = default;

    // Where the button is, in reference units.
    engine::Rect GetTrueRect2() const;
    // The same in device pixels.
    engine::Rect GetTrueRect() const;

    // Whether the player sees it and a press would do something.
    bool CanBePressed() const { return m_Activated && m_Visible && !m_Greyed; }

    void Update();
    // Raises the events of a press, without one.
    void SimulClicked();
    virtual void Draw();
    // Called when the `ButtonManager` discards the button.
    virtual void DestroyBt() {}

    engine::Event<> InputDown;
    engine::Event<CVButton&> InputDownArg;
    engine::Event<> InputUp;
    engine::Event<> Input;  // In every frame, once a press has lasted `m_ReleaseTime`.
    engine::Event<> OnInputExit;
    engine::Event<> BTUpdate;  // At the start of every update, even when greyed or hidden.

    std::string m_BtName;
    bool m_Activated = true;  // The manager updates and draws it.
    bool m_Visible = true;
    bool m_Greyed = false;
    bool m_SelfDraw = true;         // False when its owner draws it.
    bool m_HasBeenClicked = false;  // A press is under way; a handler may end it by clearing this.
    float m_ReleaseTime = 1;

    const engine::Texture* m_Texture = nullptr;
    const engine::Texture* m_GreyedTexture = nullptr;
    const engine::Texture* m_ClickedTexture = nullptr;
    int m_Layer = 0;
    float m_AngleRotDegree = 0;

    engine::Vector2 m_Position;
    engine::Vector2 m_Size;
    engine::Vector2 m_BtPixelInset;  // Added to the position, in reference units.
    engine::Vector2 m_Scale{1, 1};

private:
    const engine::Texture* CurrentTexture() const;
    void FollowPress();

    float m_Timer = 0;
};

}  // namespace gui
