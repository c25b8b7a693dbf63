#pragma once

#include <string>
#include <vector>

#include "framework/views/View.h"
#include "hub/screens/dialogs/ParentGateButton.h"

namespace hub {

class TovariFamilyManager;

// Asks for the one button that has a certain colour and a certain shape, which takes somebody who can read.
// Each time that it is shown, and after every wrong tap, it asks for another.
class ParentGateView : public framework::View {
public:
    // Both are named by a text of the hub.
    struct ColorChoice {
        engine::Color color;
        std::string label;
    };
    struct ShapeChoice {
        const engine::Texture* shape = nullptr;
        std::string label;
    };

    ParentGateView() : View(Starts::Hidden) {}

    engine::ui::Node Tree() override;
    engine::Routine SetVisibleAnimation(bool visible) override;

    void ToggleCloseButton(bool active) { closeButton->Object().SetActive(active); }
    // As the right button does.
    void Achieve();

    engine::Event<> OnInstructionAchieved;
    engine::Event<> OnClose;

private:
    void Start() override;
    void Challenge();
    void ShowInstruction();
    void OnButtonClick(const ParentGateButton& button);

    engine::Ref<engine::Button> closeButton;
    engine::Ref<engine::Label> instruction;
    std::vector<engine::Ref<ParentGateButton>> buttons;
    engine::Ref<engine::CanvasRect> centeredContent;
    std::vector<ColorChoice> colors;
    std::vector<ShapeChoice> shapes;
    ColorChoice colorChoice;
    ShapeChoice shapeChoice;
    // Wrong taps since the last right one.
    int retries = 0;
    engine::Subscriptions m_Clicks;
};

}  // namespace hub
