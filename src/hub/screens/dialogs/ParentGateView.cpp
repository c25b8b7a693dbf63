/*
 * Draws the gate and plays its rounds. Start fills the lists of colours and shapes, Challenge
 * deals them out to the buttons and picks one button as the answer, and ShowInstruction puts that
 * answer into words. OnButtonClick compares a tap with it, then either reports success or deals
 * again. m_Clicks holds the listeners of the current round and is emptied by the first tap on a
 * choice, so each round takes a single answer.
 */
#include "hub/screens/dialogs/ParentGateView.h"

#include <fmt/core.h>

#include <algorithm>

#include "engine/core/Unicode.h"
#include "engine/graphics/Texture.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/kit/Kit.h"
#include "hub/core/Extensions.h"
#include "hub/core/LocalizationProvider.h"
#include "hub/core/Scenery.h"
#include "hub/core/TovariFamilyManager.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

namespace {

// Sums the squared differences of all four components, without a root, so rounding does not
// matter. With components from 0 to 1, one step of 1/255 in a single one already gives about
// 0.000015, far above the limit.
bool AreAlike(Color a, Color b) {
    const float difference =
        (a.r - b.r) * (a.r - b.r) + (a.g - b.g) * (a.g - b.g) + (a.b - b.b) * (a.b - b.b) + (a.a - b.a) * (a.a - b.a);
    return difference < 1e-10f;
}

}  // namespace

// --- One button

// clang-format off
Node ParentGateButton::Tree() {
    return Stack("GateButton", {
        Icon("Shadow", "Hub/Gate/Shadow").Into(embossShadow),
        Icon("Highlight", "Hub/Gate/Highlight").Into(embossHighlight),
        Icon("Face", "Hub/Gate/Face").Into(background),
        Icon("Shape", "Hub/Gate/Circle").At(kCenter, {0, 4}).Size(Percent(72), Percent(72)).Into(shape),
    }).OnClick([this] { OnClick(*this); })
      .Look([](SceneObject& button, ControlState state) {
          CanvasRect::Of(button).SetChildShift({0, state.pressed ? -4.0f : 0.0f});
      });
}
// clang-format on

void ParentGateButton::SetColor(engine::Color color) {
    // The braces copy the references, not the pictures, so the button's own parts are coloured.
    // The shape is left out, or it would vanish into its background.
    for (const auto& part : {background, embossHighlight, embossShadow}) part->color = color;
}

// --- The gate

// clang-format off
Node ParentGateView::Tree() {
    Nodes choices;
    for (int i = 0; i < 4; ++i) {
        choices.push_back(Embed<ParentGateButton>(fmt::format("Button{}", i + 1)).Into(buttons));
    }
    return ScreenLayer("ParentGate", {
        Seascape({.wide = 60, .upright = 40}, {}),
        Safe({Stack("Content", {
            Sheet("Panel", 840, {
                Icon("Owl", "Hub/Gate/Owl").At(kTop, {0, 118}).Size(144, 144),
                Text("Title", kTitle, "parents_gate_parents_only"),
                Text("Instruction", Type(FontFace::Reading, 24, 18)).Rich().Into(instruction),
                Grid("Buttons", {.gap = 24, .cell = {160, 160}}, choices)
                    .Or(Upright().AsGrid({.gap = 16, .columns = 2, .cell = {128, 128}})),
                RoundButton("Close", Tone::Paper, "Icons/Close").At(kTopRight).Into(closeButton),
            }).Padding({56, 48, 60}).Offset({0, -40}).Or(Upright().Padding({52, 32}).Offset({0, -48}).Width(367)),
        }).At(kCenter).Size(kAll, 450).Into(centeredContent)}),
    });
}
// clang-format on

void ParentGateView::Start() {
    // The names are text keys, which ShowInstruction translates. Neither list may stay empty,
    // because Challenge takes an index modulo its size.
    for (const auto& [name, color] : {std::pair{"color_blue", 0x2f5cc4},
                                      {"color_red", 0xf03c46},
                                      {"color_green", 0x4fc060},
                                      {"color_yellow", 0xffd83a}}) {
        colors.push_back({Color::FromHex(color), name});
    }
    for (const auto& [name, picture] : {std::pair{"shape_circle", "Circle"},
                                        {"shape_square", "Square"},
                                        {"shape_triangle", "Triangle"},
                                        {"shape_star", "Star"}}) {
        shapes.push_back({Texture::Load(std::string("Hub/Gate/") + picture), name});
    }
    if (centeredContent->GetShape() == Shape::Upright) centeredContent->SetHeight(900 - centeredContent->Height());
    // A new language rewrites the sentence for the same answer; the buttons stay as they are.
    TovariFamilyManager::Instance()->OnLocaleChangedObservable().Add(*this, [this](const Unit&) { ShowInstruction(); });
    View::Start();
    // A gate that is already visible when it starts gets its first round here; otherwise
    // SetVisibleAnimation deals it.
    if (Visible()) Challenge();
}

Routine ParentGateView::SetVisibleAnimation(bool visible) {
    // Without a new round nothing listens any more, so taps during the hiding animation have no
    // effect, not even on the close button.
    m_Clicks.Clear();
    if (visible) Challenge();
    co_yield View::SetVisibleAnimation(visible);
}

// With as many colours and shapes as buttons, each button has its own.
void ParentGateView::Challenge() {
    m_Clicks.Clear();
    m_Clicks.Add(closeButton->onClick.Subscribe(WhileAlive([this] { OnClose(); })));
    // The lists are shuffled separately, so colour and shape pair up anew in each round.
    ListExtensions::Shuffle(colors);
    ListExtensions::Shuffle(shapes);
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        // With four of each, the indices 0 to 3 are all different. A fifth button would get 4 % 4
        // = 0 and look like the first, and then two buttons would be right.
        buttons[i]->SetColor(colors[i % colors.size()].color);
        buttons[i]->SetShape(shapes[i % shapes.size()].shape);
        m_Clicks.Add(buttons[i]->OnClick.Subscribe(
            WhileAlive([this](const ParentGateButton& button) { OnButtonClick(button); })));
    }
    // The answer is drawn from the buttons and not from the lists, so the pair asked for is really
    // on the screen. Both searches are dereferenced without a check for the end, which holds
    // because every button was given its colour and shape from these lists just above.
    const ParentGateButton& target = *ListExtensions::GetRandomElement(buttons);
    colorChoice = *std::ranges::find_if(colors, [&](const auto& each) { return AreAlike(each.color, target.Color()); });
    shapeChoice = *std::ranges::find(shapes, target.Shape(), &ShapeChoice::shape);
    ShowInstruction();
}

void ParentGateView::ShowInstruction() {
    // The language may change before the first round, when there is no answer to describe yet.
    if (colorChoice.label.empty()) return;
    const TovariFamilyManager& manager = *TovariFamilyManager::Instance();
    // The two words stand out by being a fifth larger than the text around them: 24 becomes 28.8.
    const float size = instruction->Style().SizeIn(instruction->GetRect().GetShape()) * 1.2f;
    const auto emphasised = [&](const std::string& label) {
        const std::string language = LocalizationUtility::GetApplicationLanguageCode();
        // Capitals depend on the language, as with the Turkish i, so its code is passed along.
        return fmt::format("<size={}><b>{}</b></size>", size, Unicode::ToUpper(manager.LocalizeText(label), language));
    };
    instruction->SetText(
        manager.LocalizeText("parents_gate_tap_shape", {emphasised(colorChoice.label), emphasised(shapeChoice.label)}));
}

void ParentGateView::OnButtonClick(const ParentGateButton& button) {
    // Comes first, so that a second tap cannot be judged against the same answer.
    m_Clicks.Clear();
    if (button.Shape() == shapeChoice.shape && AreAlike(button.Color(), colorChoice.color)) return Achieve();
    ++retries;
    // The count already includes this tap, so the first mistake is logged as 1. This has to come
    // before Challenge, which replaces both the answer and the shape on the tapped button.
    TovariFamilyManager::Instance()->Analytics->LogEvent("Parental Gate Retry",
                                                         {{"retries:", std::to_string(retries)},
                                                          {"requested_shape", shapeChoice.shape->Name()},
                                                          {"wrongly_chosen_shape", button.Shape()->Name()}});
    Challenge();
}

void ParentGateView::Achieve() {
    OnInstructionAchieved();
    // Only success resets the count; closing the gate keeps it for the next showing.
    retries = 0;
}

}  // namespace hub
