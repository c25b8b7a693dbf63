#pragma once

#include <string>
#include <utility>

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

namespace gui {

// A short message in the middle of the screen that goes by itself, or at a click.
// The game takes no input while it shows. Its text is the first `TextMeshLocalizer` on or below its object,
// and that object is scaled so that a local unit across is half the height of the screen. For scenes to come; none of
// today shows one.
class Popup : public engine::Component {
public:
    enum class Message { Key, Text };

    explicit Popup(std::string key) : m_MyMessage(std::move(key)) {}

    void SetMessage(std::string message, Message kind);
    void Kill();

    float m_Timer = 1;                  // Seconds until it goes.
    engine::Vector2 m_ClickArea{1, 1};  // Around its object, in local units.

private:
    void Start() override;
    void Update() override;
    void OnDestroy() override;

    void ShowMessage() const;
    bool IsPointerOver() const;

    std::string m_MyMessage;
    Message m_Kind = Message::Key;
    float m_TimeStamp = 0;
    bool m_IsPressed = false;
};

}  // namespace gui
