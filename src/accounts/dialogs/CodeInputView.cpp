/*
 * Takes a class code through one hidden text field and mirrors it in a row of boxes; a second view
 * only displays a code. Each change of the field goes through OnCodeChanged, which updates the
 * code, the boxes and the button. Update watches the focus, and OnValidate hands the finished code
 * to the listeners.
 */
#include "accounts/dialogs/CodeInputView.h"

#include "engine/core/Strings.h"
#include "engine/core/Unicode.h"
#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

namespace {

// It is held up to a class.
constexpr float kShownScale = 1.6f;

// Splits by characters, not bytes, so a letter of several bytes stays whole in one box. Each round
// removes what it has just taken, which ends the loop.
std::vector<std::string> LettersOf(std::string_view text) {
    std::vector<std::string> letters;
    while (!text.empty()) {
        letters.emplace_back(FirstCharacters(text, 1));
        text.remove_prefix(letters.back().size());
    }
    return letters;
}

void DestroyChildren(const SceneObject& object) {
    for (SceneObject* child : object.Children()) child->Destroy();
}

}  // namespace

// clang-format off
Node Blackboard(std::string name, Node heading, Nodes below) {
    const Nodes teacher{Icon("Picture", "School/Teacher").Fill(5)};
    return Column(std::move(name), {.padding = {64, 32, 76}, .gap = 16}, {std::move(heading)}).Add(std::move(below))
        .Add({Stack("Teacher", teacher).Plate({"Kit/Seal"})
                  .At(kTop, {0, 84}).Size(144, 144).Or(Upright().Size(104, 104).Offset({0, 60}))})
        .Plate(kBlackboard);
}

Node CodeInputView::Tree() {
    const Node wait = Stack("Spinner", {Wheel("Wheel")}).Plate({"Kit/Seal"}).At(kBottom, {0, -40}).Size(88, 88)
        .With<framework::View>(framework::View::Starts::Hidden).Into(m_Spinner);
    const Node heading = Text("Heading", kHero, "Corvane.ClassCodeMenu.ClassCodeMessage").Tint(kPaper).Ellipsis();
    // The focus area fills the board and comes before the button, which therefore lies in front of
    // it and gets its own taps.
    return Blackboard("Blackboard", heading, {
        Row("Code", {.gap = 12}).Or(Upright().Gap(6)).Into(m_CodeItemContainer),
        UnseenField("Input", {.limit = codeSize, .accepts = IsAsciiLetterOrDigit}).Into(m_CodeInput)
            .Set<TextField>([](TextField& field) { field.holdsFocus = true; }),
        Stack("FocusArea").Fill().Clickable().Surface().Into(m_FocusArea),
        RoundButton("Validate", Tone::Primary, "Icons/Launch", 104).With<SpokenName>("Corvane.Ok").At(kBottom, {0, -48})
            .Or(Upright().Size(88, 88).Offset({0, -40})).Into(m_ValidateButton),
        wait,
    });
}
// clang-format on

void CodeInputView::SetCode(const std::string& code) {
    // The text goes through the field, whose change event then updates the code and the boxes.
    // Start must have subscribed by then.
    m_CodeInput->SetText(code);
}

void CodeInputView::Reinitialize() {
    // The field is cleared silently, so the next line does by hand what its event would have done.
    m_CodeInput->SetTextWithoutNotify({});
    OnCodeChanged({});
    m_Spinner->SetVisible(false);
    m_ValidateButton->Object().SetActive(true);
    // This comes after OnCodeChanged, which selects the first box. If the field still has the
    // focus, the next Update notices the difference and announces it anew.
    OnFocusChanged(false);
}

void CodeInputView::OnCreate() {
    DestroyChildren(*m_CodeItemContainer);
    // Set codeSize before the tree is built: the field's limit and the number of boxes are fixed
    // from it, while the cursor and the button read it each time.
    for (int place = 0; place < codeSize; ++place) {
        m_Items.emplace_back(
            Node::Get<CodeInputItemView>(Mount(Embed<CodeInputItemView>("Box"), *m_CodeItemContainer)));
    }
}

void CodeInputView::Start() {
    m_CodeInput->onValueChanged.Add(*this, [this](const std::string& text) { OnCodeChanged(text); });
    // Submitting from the keyboard goes by way of the button, so there is one path to OnValidate.
    m_CodeInput->onSubmit.Add(*this, [this](const std::string&) { m_ValidateButton->Activate(); });
    m_ValidateButton->onClick.Add(*this, [this] { OnValidate(); });
    m_ValidateButton->SetInteractable(false);
    m_FocusArea->onClick.Add(*this, [this] { Focus(); });
}

void CodeInputView::Update() {
    if (m_CodeInput->IsFocused() != m_IsFocused) OnFocusChanged(!m_IsFocused);
}

CodeInputItemView& CodeInputView::CursorBox() const {
    // The cursor stands behind the last letter, but stays within the row. Of five boxes, "AB"
    // gives index 2, and a full code gives 4 instead of 5.
    return *m_Items[std::min(CountCharacters(m_Code), codeSize - 1)];
}

void CodeInputView::OnCodeChanged(const std::string& text) {
    // Only the copy is raised, not the field's text: typing "ab3" shows and delivers "AB3" unless
    // case counts.
    m_Code = isCodeCaseSensitive ? text : Unicode::ToUpper(text);
    const std::vector<std::string> letters = LettersOf(m_Code);
    for (std::size_t place = 0; place < m_Items.size(); ++place) {
        CodeInputItemView& box = *m_Items[place];
        if (place >= letters.size()) {
            // A box that keeps its letter is left alone, so going from "AB" to "ABC" makes only
            // the third one pop.
            box.Empty();
        } else if (box.Content() != letters[place]) {
            box.Fulfill(letters[place]);
        }
    }
    // The old cursor box needs no Deselect: a longer text has filled it and a shorter one has
    // emptied it, and either resets its state.
    CursorBox().Select();
    m_ValidateButton->SetInteractable(std::ssize(letters) == codeSize);
}

void CodeInputView::OnValidate() {
    // The wheel comes before the event, so a listener that calls Reinitialize at once can still
    // take it away.
    if (useSpinner) {
        m_Spinner->SetVisible(true);
        m_ValidateButton->Object().SetActive(false);
    }
    OnValidateInputCode(m_Code);
}

void CodeInputView::OnFocusChanged(bool focused) {
    m_IsFocused = focused;
    if (focused) {
        OnFocusIn();
        CursorBox().Select();
    } else {
        OnFocusOut();
        CursorBox().Deselect();
    }
}

Node CodeDisplayerView::Tree() {
    return Row("Code", {.gap = 16}).Or(Upright().Gap(6)).Into(m_CodeItemContainer);
}

void CodeDisplayerView::Initialize(const std::string& code) {
    // A further call replaces the earlier code, and an empty one leaves no boxes.
    DestroyChildren(*m_CodeItemContainer);
    for (std::string& letter : LettersOf(code)) {
        SceneObject& box = Mount(Embed<CodeInputItemView>("Box", kShownScale), *m_CodeItemContainer);
        Node::Get<CodeInputItemView>(box).Fulfill(std::move(letter));
    }
}

}  // namespace accounts
