#pragma once

#include <string>

#include "engine/canvas/Node.h"

namespace accounts {

enum class CodeElementState { Empty, Selected, Fulfilled, SelectedAndFulfilled };

// The box of one letter of a class code, on the blackboard. Left alone it is empty. A letter that arrives pops.
class CodeInputItemView final : public engine::Component {
public:
    // The scale is that of a wide screen.
    explicit CodeInputItemView(float scale = 1) : m_Scale(scale) {}

    engine::ui::Node Tree();

    // One letter or none.
    const std::string& Content() const { return m_Content; }
    CodeElementState State() const { return m_State; }

    void SetState(CodeElementState state);
    void Fulfill(std::string letter);
    void Empty();
    // The box in which the cursor stands.
    void Select();
    void Deselect();
    void Refresh();

private:
    void OnCreate() override { Refresh(); }

    float m_Scale;
    std::string m_Content;
    CodeElementState m_State = CodeElementState::Empty;
    engine::Ref<engine::Label> m_ItemContent;
    engine::Ref<engine::SceneObject> m_PlaceHolder;
    engine::Ref<engine::SceneObject> m_SelectedAnimation;
    engine::Ref<engine::SceneObject> m_ItemBackground;
};

}  // namespace accounts
