#pragma once

#include <string>
#include <vector>

#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Picture.h"

namespace engine {

// The look of a drop-down's open list.
struct DropdownStyle {
    PictureStyle sheet{};
    Insets padding = 8;
    PictureStyle chosenRow{.tint = Color::Gray(0.85f)};
    TextStyle text{.align = kLeft};
    float rowHeight = 48;
};

// One of several texts, shown in the first label at or below its object. A tap opens the list of all, "Options",
// whose rows are named for their texts. Setting it from code raises its event as a choice does.
class Dropdown : public Pressable {
public:
    explicit Dropdown(const DropdownStyle& style = {}) : m_Style(style) {}

    const std::vector<std::string>& Options() const { return m_Options; }
    // The index of the chosen one; 0 also while there is none.
    int Value() const { return m_Value; }
    bool IsOpen() const { return static_cast<bool>(m_List); }

    void SetOptions(std::vector<std::string> options);
    void SetValue(int index);
    void SetValueWithoutNotify(int index);
    void Close();

    void OnLaidOut() override;

    // Only for a real change.
    Event<int> onValueChanged;

protected:
    void OnActivated() override;
    void Update() override;
    void OnDisable() override { Close(); }

private:
    DropdownStyle m_Style;
    std::vector<std::string> m_Options;
    int m_Value = 0;
    Ref<SceneObject> m_List;
    Ref<CanvasRect> m_Sheet;
};

}  // namespace engine
