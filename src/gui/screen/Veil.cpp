#include "gui/screen/Veil.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasPen.h"
#include "engine/canvas/Control.h"
#include "engine/imgui/GUI.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "gui/screen/GUIUtility.h"

namespace gui {

using namespace engine;

namespace {

class QuestionLayer final : public Control {
public:
    explicit QuestionLayer(QuestionVeil::Question question) : m_Question(std::move(question)) { MarkAsSurface(); }

    void Draw(const CanvasPen&) override {
        const GUIScope scope;
        GUI::FillRect(Rect::At({}, GUIUtility::DeviceSize()), kVeil);
        m_Question.draw();
    }
    void OnPointerDown(const PointerData& pointer) override { Tell(m_Question.onPress, pointer); }
    void OnPointerClick(const PointerData& pointer) override { Tell(m_Question.onRelease, pointer); }

private:
    static void Tell(const QuestionVeil::Handler& handler, const PointerData& pointer) {
        if (handler) handler(FlipY(pointer.position));
    }

    QuestionVeil::Question m_Question;
};

}  // namespace

QuestionVeil::QuestionVeil(Question question) {
    SceneObject& layer = Scenes::Kept().CreateObject("Question");
    m_Layer = layer;
    layer.AddComponent<Canvas>(depth::kGameCanvas - 1);
    layer.AddComponent<QuestionLayer>(std::move(question));
    // A finger that rests on a button already would press it by letting go.
    for (const Touch& finger : std::vector(Input::Fingers().begin(), Input::Fingers().end())) {
        Input::Capture(finger.fingerId);
    }
}

QuestionVeil::~QuestionVeil() {
    if (m_Layer) m_Layer->Destroy();
}

}  // namespace gui
