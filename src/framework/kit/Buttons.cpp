#include "framework/kit/Kit.h"

namespace framework::kit {

using namespace engine;

namespace {

constexpr float kLeastTarget = 48;
constexpr float kHighButton = 72;
constexpr float kHighestButton = 88;
// Beside words of the usual size.
constexpr float kSign = 28;

struct ToneLook {
    std::string_view button, buttonPressed, round, roundPressed;
    Color words, signAlone;
};

// In the order of Tone. Round coral is the deeper one, and carries a pale sign.
// clang-format off
constexpr ToneLook kTones[] = {
    {"Kit/ButtonPrimary",   "Kit/ButtonPrimaryPressed",   "Kit/RoundPrimary",   "Kit/RoundPrimaryPressed",   kInk,   kPaper},
    {"Kit/ButtonSecondary", "Kit/ButtonSecondaryPressed", "Kit/RoundSecondary", "Kit/RoundSecondaryPressed", kPaper, kPaper},
    {"Kit/ButtonYes",       "Kit/ButtonYesPressed",       "Kit/RoundYes",       "Kit/RoundYesPressed",       kPaper, kPaper},
    {"Kit/ButtonDanger",    "Kit/ButtonDangerPressed",    "Kit/RoundDanger",    "Kit/RoundDangerPressed",    kPaper, kPaper},
    {"Kit/ButtonPaper",     "Kit/ButtonPaperPressed",     "Kit/RoundPaper",     "Kit/RoundPaperPressed",     kInk,   kCalm},
    {"Kit/ButtonWhite",     "Kit/ButtonWhitePressed",     "Kit/RoundWhite",     "Kit/RoundWhitePressed",     kPaper, kPaper},
};
// clang-format on

const ToneLook& LookOf(Tone tone) {
    return kTones[static_cast<std::size_t>(tone)];
}

// A screen gives a button its height afterwards, and perhaps another for each shape.
void SizeWordsToHeight(SceneObject& button, Shape shape) {
    const Length height = CanvasRect::Of(button).GetPlacement().height.length;
    const float units = height.IsFixed() ? height.units : 0;
    const TextStyle& type = units >= kHighestButton ? kHero : units >= kHighButton ? kTitle : kLabel;
    Label& label = Node::Get<Label>(button, "Label");
    TextStyle style = label.Style();
    if (std::exchange(style.size, type.size) == type.size) return;
    style.uprightSize = type.uprightSize;
    label.SetStyle(style);
    if (SceneObject* const sign = button.FindChild("Sign")) {
        const float size = kSign * type.SizeIn(shape) / kLabel.SizeIn(shape);
        CanvasRect::Of(*sign).SetSize(size, size);
    }
}

Node Wearing(const FacePictures& face, Node node) {
    return node.Plate({face.normal, face.border}).With<Face>(face);
}

Nodes SignAndWords(std::string icon, float iconSize, const TextStyle& style, std::string key, Color color) {
    Nodes nodes;
    if (!icon.empty()) nodes.push_back(Sign("Sign", std::move(icon), iconSize, color));
    nodes.push_back(Text("Label", style, std::move(key)).Tint(color));
    return nodes;
}

// For a toggle that shows its state in its child "State".
auto ShowsStateAs(std::string_view off, std::string_view on) {
    return [=](SceneObject& toggle, ControlState state) {
        Picture& picture = Node::Get<Picture>(toggle, "State");
        picture.SetPicture(state.on ? on : off);
        picture.color.a = state.interactable ? 1 : 0.45f;
    };
}

}  // namespace

Node WordFace(std::string name, Tone tone, std::string key, std::string icon) {
    const ToneLook& look = LookOf(tone);
    // The padding keeps words that have to wrap off the rim.
    Node face = Row(std::move(name), {.padding = {4, 24, 9}, .gap = 8},
                    SignAndWords(std::move(icon), kSign, kLabel, std::move(key), look.words));
    face.Height(56).MinWidth(144).Or(Upright().Padding({4, 16, 9})).OnShape(SizeWordsToHeight);
    return Wearing({look.button, look.buttonPressed, kPaperFace.off, {}, border::kButton}, std::move(face));
}

Node WordButton(std::string name, Tone tone, std::string key, std::string icon) {
    Node button = WordFace(std::move(name), tone, std::move(key), std::move(icon)).Clickable();
    return tone == Tone::Primary ? button.With<FirstFocus>() : button;
}

Node PrimaryButton(std::string name, std::string key, std::string icon) {
    return WordButton(std::move(name), Tone::Primary, std::move(key), std::move(icon));
}

Node SecondaryButton(std::string name, std::string key, std::string icon) {
    return WordButton(std::move(name), Tone::Secondary, std::move(key), std::move(icon));
}

Node DangerButton(std::string name, std::string key, std::string icon) {
    return WordButton(std::move(name), Tone::Danger, std::move(key), std::move(icon));
}

Node PaperButton(std::string name, std::string key, std::string icon) {
    return WordButton(std::move(name), Tone::Paper, std::move(key), std::move(icon));
}

Node YesButton(std::string name, std::string key) {
    return WordButton(std::move(name), Tone::Yes, std::move(key), "Icons/Tick");
}

Node NoButton(std::string name, std::string key) {
    return PaperButton(std::move(name), std::move(key), "Icons/Close").With<FirstFocus>();
}

Node RoundFace(std::string name, Tone tone, std::string icon, float size) {
    const ToneLook& look = LookOf(tone);
    Node sign = Icon("Sign", std::move(icon)).At(kCenter, {0, 2}).Size(Percent(62), Percent(62));
    return Wearing({look.round, look.roundPressed, kRoundPaperFace.off},
                   Stack(std::move(name), {sign.Tint(look.signAlone)}).Size(size, size));
}

Node RoundButton(std::string name, Tone tone, std::string icon, float size) {
    Node button = RoundFace(std::move(name), tone, std::move(icon), size).Clickable();
    return tone == Tone::Primary ? button.With<FirstFocus>() : button;
}

Node CloseButton(std::string name) {
    return RoundButton(std::move(name), Tone::Paper, "Icons/Close", kLeastTarget)
        .At(kTopRight, {-28, -28})
        .Or(Upright().Offset({-24, -24}));
}

Node Link(std::string name, std::string key, std::string icon) {
    // Words alone need a colour that says so.
    const Color color = icon.empty() ? kCalm : kInk;
    const Nodes content = SignAndWords(std::move(icon), 20, kSmall, std::move(key), color);
    Node link = Row(std::move(name), {.padding = {0, 8}, .gap = 6}, content);
    return Wearing(kPlainFace, link.Height(kLeastTarget).MinWidth(kLeastTarget).Clickable());
}

Node SignButton(std::string name, std::string icon, Color color) {
    Node button = Stack(std::move(name), {Sign("Sign", std::move(icon), 30, color)});
    return Wearing(kPlainFace, button.Size(kLeastTarget, kLeastTarget).Clickable());
}

Node KeyButton(std::string name, std::string letter) {
    Node key = Stack(std::move(name), {Text("Label", kHero).Says(std::move(letter))});
    return Wearing({"Kit/Key", "Kit/KeyPressed", "Kit/KeyOff", {}, border::kRow},
                   key.Padding({0, 0, 4}).Size(90, 72).Clickable());
}

Node RowButton(std::string name, Nodes children) {
    Node row = Row(std::move(name), {.padding = {0, 16, 4}, .gap = 12}, std::move(children));
    return Wearing(kRowFace, row.Height(64).Clickable());
}

Node Entry(std::string name, std::string key, std::string icon, std::string endIcon) {
    const Nodes content{Sign("Sign", std::move(icon), 28), Text("Label", kLabel, std::move(key)).Align(kLeft).Grow(),
                        Sign("End", std::move(endIcon), 20, kRim)};
    return RowButton(std::move(name), content).Height(56);
}

Node MenuTile(std::string name, std::string key, std::string icon, Color color) {
    const auto setWords = [](SceneObject& words, Shape shape) {
        Label& label = Node::Get<Label>(words);
        TextStyle style = shape == Shape::Wide ? kSmall : kLabel;
        style.align = shape == Shape::Wide ? kCenter : kLeft;
        style.color = label.Style().color;
        label.SetStyle(style);
    };
    const Nodes content{Disc("Disc", std::move(icon), color).Or(Upright().Size(36, 36)),
                        Text("Label", kSmall, std::move(key)).Grow().OnShape(setWords)};
    Node tile = Column(std::move(name), {.padding = {16, 8, 10}, .gap = 4}, content).Height(132).Clickable();
    tile.Or(Upright().AsRow({.padding = {0, 10, 4}, .gap = 12}).Height(52));
    return Wearing(kTileFace, tile).OnShape([](SceneObject& object, Shape shape) {
        Node::Get<Face>(object).SetPictures(shape == Shape::Wide ? kTileFace : kRowFace);
    });
}

Node CheckBox(std::string name) {
    return Stack(std::move(name), {Icon("State").Size(36, 36)})
        .Size(kLeastTarget, kLeastTarget)
        .With<Toggle>()
        .Look(ShowsStateAs("Kit/CheckOff", "Kit/CheckOn"));
}

Node Switch(std::string name, std::string key, std::string icon) {
    FacePictures face = kRowFace;
    face.on = {};
    Node row = Row(std::move(name), {.padding = {0, 16, 4}, .gap = 12}).Height(72).With<Toggle>();
    if (!icon.empty()) row.Add({Sign("Sign", std::move(icon), 32)});
    row.Add({Text("Label", kLabel, std::move(key)).Align(kLeft).Grow(), Icon("State").Size(72, 40)});
    return Wearing(face, row.Look(ShowsStateAs("Kit/ToggleOff", "Kit/ToggleOn")));
}

Node Tab(std::string name, std::string key, std::string icon) {
    const Nodes content = SignAndWords(std::move(icon), 24, kSmall, std::move(key), kInk);
    Node tab = Row(std::move(name), {.padding = {0, 28, 4}, .gap = 8}, content).Or(Upright().Padding({0, 16, 4}));
    return Wearing({"Kit/Tab", kRowFace.pressed, kRowFace.off, "Kit/TabSelected", border::kRow, 4, kPaper},
                   tab.Height(kLeastTarget).MinWidth(kLeastTarget).With<Toggle>());
}

}  // namespace framework::kit
