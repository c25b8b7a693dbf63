#include "framework/kit/Face.h"

#include "engine/canvas/Node.h"

namespace framework::kit {

using namespace engine;

void Face::OnCreate() {
    if (!Object().GetComponent<Picture>()) Object().AddComponent<Picture>();
    auto* const control = Object().GetComponentInParent<Pressable>();
    if (!control) throw MissingObjectError(ui::PathOf(Object()) + " is no button and stands on none");
    control->onStateShown.Add(*this, [this](ControlState state) { Show(state); });
    Show({});
}

void Face::SetPictures(const FacePictures& pictures) {
    m_Pictures = pictures;
    Show(m_State);
}

void Face::Show(ControlState state) {
    m_State = state;
    for (const auto& undo : std::exchange(m_Undo, {})) undo();
    Picture& plate = *Object().GetComponent<Picture>();
    std::string_view picture = m_Pictures.normal;
    float sunk = 0;
    if (!state.interactable) {
        picture = m_Pictures.off;
        sunk = m_Pictures.depth / 2;
        Recolour(plate, Color::White());
        RecolourWords(Object().GetComponentInChildren<Label>() ? kQuiet : kRim);
    } else if (state.on && !m_Pictures.on.empty()) {
        picture = m_Pictures.on;
        if (m_Pictures.wordsWhenOn) RecolourWords(*m_Pictures.wordsWhenOn);
    } else if (state.pressed) {
        picture = m_Pictures.pressed;
        sunk = m_Pictures.depth;
    }
    plate.SetSlices({picture, m_Pictures.border});
    plate.GetRect().SetChildShift({0, -sunk});
}

void Face::RecolourWords(Color color) {
    for (const Ref<Label> label : Object().GetComponentsInChildren<Label>()) {
        m_Undo.emplace_back([label, own = label->Style().color] {
            if (label) label->SetColor(own);
        });
        label->SetColor(color);
    }
    const SceneObject* const sign = Object().FindChild("Sign");
    if (Picture* const picture = sign ? sign->GetComponent<Picture>() : nullptr) Recolour(*picture, color);
}

void Face::Recolour(Picture& picture, Color color) {
    m_Undo.emplace_back([kept = Ref(picture), own = std::exchange(picture.color, color)] {
        if (kept) kept->color = own;
    });
}

}  // namespace framework::kit
