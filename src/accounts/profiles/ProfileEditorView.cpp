/*
 * Edits the name and avatar in a local copy of a profile. Refresh pushes the copy into the text
 * field and the avatar editor, and their change events write back into it. The button and the
 * Return key lead to OnValidate, the cross to OnClose and a tap on the overlay to OnHide. Inject
 * must come before an opening with a random avatar, which needs the bundle.
 */
#include "accounts/profiles/ProfileEditorView.h"

#include "accounts/profiles/ViewHelpers.h"
#include "engine/canvas/Focus.h"
#include "engine/core/Unicode.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"

namespace accounts {

using namespace engine;
using namespace framework;
using namespace framework::kit;

namespace {

constexpr int kMostLetters = 24;

bool IsBlank(std::string_view name) {
    return Unicode::Trim(name).empty();
}

// Without white space at the ends or a run of spaces inside.
std::string Cleaned(std::string_view name) {
    std::string cleaned = Unicode::Trim(name);
    // Keeps the first space of each run and moves the rest of the text forward, so the left-over
    // tail is then erased. Two spaces between "Ada" and "B" become one; other white space inside
    // stays.
    const auto rest = std::ranges::unique(cleaned, [](char a, char b) { return a == ' ' && b == ' '; });
    cleaned.erase(rest.begin(), rest.end());
    return cleaned;
}

}  // namespace

// clang-format off
Node ProfileEditorView::Tree() {
    return DialogLayer("ProfileEditor", {
        Backdrop("Overlay").Into(m_Overlay),
        Sheet("Sheet", 520, {
            Text("Title", kTitle, m_TitleKey).Size(kAll - 96, 48),
            // Above the rest, so that no keyboard covers it.
            Field("Name", "Corvane.Profiles.NamePlaceholder", {.limit = kMostLetters}).Into(m_ProfileName),
            Embed<ProfileAvatarEditorView>("AvatarEditor").Into(m_AvatarEditor),
            YesButton("Validate", "Corvane.Ok").Size(220, 64).Into(m_Validate),
            CloseButton("Close").With<SpokenName>("Corvane.Spoken.Close").Into(m_Close),
            Wheel("Spinner").With<View>(View::Starts::Hidden).Into(m_Spinner)
                .At(kBottomRight, {-56, 56}).Size(48, 48).Or(Upright().Offset({-32, 52})),
        }),
    }).With<ViewAudioHandler>();
}
// clang-format on

bool ProfileEditorView::NameInputEnabled() const {
    return m_ProfileName->IsInteractable();
}

bool ProfileEditorView::Waiting() const {
    return m_Spinner->Visible();
}

void ProfileEditorView::SetProfile(ProfileViewData profile) {
    m_Profile = std::move(profile);
    Refresh();
}

void ProfileEditorView::Refresh() {
    // A name that the school has given may be longer, and another picture must not cut it.
    TextRules rules = m_ProfileName->Rules();
    // A name of 30 UTF-16 units raises the limit to 30, one of 10 leaves it at 24. It is worked
    // out anew for each profile, so a long name does not widen the field for the next. A field
    // without a positive limit keeps its own rule.
    if (rules.limit > 0) rules.limit = std::max(kMostLetters, Unicode::Utf16Length(m_Profile.name));
    m_ProfileName->SetRules(std::move(rules));
    m_ProfileName->SetText(m_Profile.name);
    // If the profile has an avatar, this raises onAvatarChange, and once Start has added the
    // handler the avatar comes back into the copy here.
    m_AvatarEditor->SetProfile(m_Profile);
}

void ProfileEditorView::SetNameInputEnabled(bool enabled) {
    m_ProfileName->SetInteractable(enabled);
}

void ProfileEditorView::SetWaiting(bool waiting) {
    m_Spinner->SetVisible(waiting);
}

void ProfileEditorView::SetVisible(bool visible) {
    if (visible && randomizeAvatarOnOpen) {
        // Replaces the avatar that the profile came with. Refresh must follow, or the avatar
        // editor would still show the old one.
        m_Profile.avatar = m_AvatarBundle->GetRandomAvatar();
        Refresh();
    }
    View::SetVisible(visible);
    // A new child needs a name first.
    if (visible && m_Profile.name.empty()) m_ProfileName->Focus();
}

void ProfileEditorView::OnValidate() {
    // The button is greyed out for a blank name, but the Return key gets here without it.
    if (IsBlank(m_Profile.name)) return;
    m_Profile.name = Cleaned(m_Profile.name);
    onValidate(*this);
}

void ProfileEditorView::OnClose() {
    SetVisible(false);
    // The view is already hidden when the listeners hear of it, and onValidate comes before
    // onClose.
    if (validateOnClose && !IsBlank(m_Profile.name)) onValidate(*this);
    onClose(*this);
}

// Unlike the cross, this does not validate, whatever validateOnClose says.
void ProfileEditorView::OnHide() {
    SetVisible(false);
    onClose(*this);
}

void ProfileEditorView::Inject(Container& container) {
    m_AvatarBundle = &container.Resolve<ProfileAvatarBundle>();
}

void ProfileEditorView::Start() {
    View::Start();
    // Comes before the handlers are added, so that this first filling does not call them.
    Refresh();
    m_Overlay->onClick.Add(*this, [this] { OnHide(); });
    m_Validate->onClick.Add(*this, [this] { OnValidate(); });
    m_Close->onClick.Add(*this, [this] { OnClose(); });
    m_ProfileName->onValueChanged.Add(*this, [this](const std::string& text) { OnProfileNameChanged(text); });
    m_AvatarEditor->onAvatarChange.Add(*this, [this](const IProfileView& view) { OnAvatarChange(view); });
}

void ProfileEditorView::Update() {
    // Checked at each update, so the button follows the name whether it was typed or set by
    // SetProfile.
    m_Validate->SetInteractable(!IsBlank(m_Profile.name));
    if (m_Inline && m_Inline->SiblingIndex() != 0) m_Inline->SetSiblingIndex(0);
    if (Visible() && Input::KeyUp(Key::Return) && IsReturnMeant()) OnValidate();
}

// Not for a button that the key has just pressed, nor for a dialog in front.
bool ProfileEditorView::IsReturnMeant() const {
    const auto* const ring = Scenes::FindComponent<FocusRing>();
    // Without a focus ring, or with its target on something that can't be pressed, such as no
    // target at all, the next check decides.
    if (ring && dynamic_cast<Pressable*>(ring->Target())) return false;
    return std::ranges::count(ControlsInReach(), m_Validate.Get()) > 0;
}

void ProfileEditorView::OnProfileNameChanged(const std::string& text) {
    m_Profile.name = text;
}

void ProfileEditorView::OnAvatarChange(const IProfileView& view) {
    m_Profile.avatar = view.Profile().avatar;
}

}  // namespace accounts
