#pragma once

#include <functional>

#include "engine/core/Color.h"
#include "engine/core/Geometry.h"
#include "engine/scene/SceneObject.h"

namespace gui {

// What lies between a question and the screen behind it, so that nothing else asks for a finger.
inline constexpr engine::Color kVeil = engine::Color::FromHex(0x272a52).WithAlpha(0.6f);

// Lays a question over the game's screen, in front of the canvases there too. As long as this lives, nothing behind it
// hears a finger, the wheel or the keys that move between buttons: all presses come to the question.
class QuestionVeil {
public:
    // Device pixels, y down.
    using Handler = std::function<void(engine::Vector2 place)>;

    struct Question {
        // In the GUI pass, on the veil.
        std::function<void()> draw;
        Handler onPress = {};
        Handler onRelease = {};
    };

    explicit QuestionVeil(Question question);
    QuestionVeil(const QuestionVeil&) = delete;
    QuestionVeil& operator=(const QuestionVeil&) = delete;
    ~QuestionVeil();

private:
    engine::Ref<engine::SceneObject> m_Layer;
};

}  // namespace gui
