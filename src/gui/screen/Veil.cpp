/*
 * Puts a full-window layer on a canvas of its own, which draws the question and passes finger
 * presses and releases to its handlers. The veil object owns that layer: the constructor builds it
 * and captures the fingers already down, and the destructor removes it. Between the two, the layer
 * follows each finger by its id.
 */
#include "gui/screen/Veil.h"

#include <set>
#include <utility>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasPen.h"
#include "engine/canvas/Widget.h"
#include "engine/imgui/GUI.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "gui/screen/GUIUtility.h"

namespace gui {

using namespace engine;

namespace {

// No control, which has one finger at a time: a palm that rests beside the question must not silence its answers.
class QuestionLayer final : public Widget {
public:
    explicit QuestionLayer(QuestionVeil::Question question) : m_Question(std::move(question)) {}

    bool StopsPointer() const override { return true; }

    void Draw(const CanvasPen&) override {
        const GUIScope scope;
        // The veil is filled first, so that the question is drawn on top of it.
        GUI::FillRect(Rect::At({}, GUIUtility::DeviceSize()), kVeil);
        m_Question.draw();
    }

private:
    void Update() override {
        for (const Touch& finger : Input::Fingers()) {
            // A finger is taken on only if its press hits this layer's own rectangle.
            if (finger.phase == TouchPhase::Began && Canvas::HitTest(finger.position) == &GetRect()) {
                m_Fingers.insert(finger.fingerId);
                Tell(m_Question.onPress, finger);
            }
            // The id is erased for a cancelled finger too, though only `Ended` reaches
            // `onRelease`; otherwise a later finger with the same id could pass for one pressed
            // here.
            const bool isOver = finger.HasEnded() && m_Fingers.erase(finger.fingerId) > 0;
            if (isOver && finger.phase == TouchPhase::Ended) Tell(m_Question.onRelease, finger);
        }
    }

    static void Tell(const QuestionVeil::Handler& handler, const Touch& finger) {
        if (handler) handler(FlipY(finger.position));
    }

    QuestionVeil::Question m_Question;
    // Ids of fingers that were pressed on this layer and have not yet ended.
    std::set<int> m_Fingers;
};

}  // namespace

QuestionVeil::QuestionVeil(Question question) {
    SceneObject& layer = Scenes::Kept().CreateObject("Question");
    m_Layer = layer;
    layer.AddComponent<Canvas>(depth::kGameCanvas - 1);
    layer.AddComponent<QuestionLayer>(std::move(question));
    // A finger that rests on a button already would press it by letting go.
    for (const Touch& finger : std::vector(Input::Fingers().begin(), Input::Fingers().end())) {
        // The loop walks a copy, so capturing a finger can't disturb the iteration.
        Input::Capture(finger.fingerId);
    }
}

QuestionVeil::~QuestionVeil() {
    if (m_Layer) m_Layer->Destroy();
}

}  // namespace gui
