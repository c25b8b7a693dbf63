/*
 * Builds the language dialog and manages its rows. The scene tree is the sole record of them: each
 * lookup searches the container's children, and no separate list is kept. A pick comes in through
 * a row's event, goes out through the menu's own, and then closes the dialog unless that is
 * switched off.
 */
#include "framework/localization/LocaleSelectionMenu.h"

#include "framework/kit/Kit.h"
#include "framework/views/ViewSwitches.h"

namespace framework {

using namespace engine;
using namespace kit;

// clang-format off
Node LocaleSelectionMenu::Tree() {
    return DialogLayer("LanguageMenu", {
        Backdrop("Overlay"),
        Sheet("Sheet", 460, Seal("Icons/Language", kOcean), {
            Text("Title", kTitle, "Corvane.Language").Into(m_TitleText),
            Column("Languages", {.gap = 8}).Into(m_Container),
            CloseButton("Close").Into(m_CloseButton),
        }),
    }).Then(HideOnOverlay);
}
// clang-format on

std::vector<LocaleSelectionMenuButton*> LocaleSelectionMenu::LocaleSelectionMenuButtons() const {
    return ButtonContainer().GetComponentsInChildren<LocaleSelectionMenuButton>();
}

void LocaleSelectionMenu::AddLocaleSelectionButton(std::string cultureName, std::string label, const Texture* flag) {
    // Refused before anything is mounted, so a duplicate culture leaves the menu unchanged.
    if (FindButton(cultureName)) throw ArgumentError("The menu already contains a button for culture " + cultureName);
    auto& button = Node::Get<LocaleSelectionMenuButton>(Mount(Prefab(), ButtonContainer()));
    // Must come before the next line, which moves the string away.
    button.Object().SetName(cultureName);
    button.SetCultureName(std::move(cultureName));
    button.SetLabel(std::move(label));
    button.SetFlag(flag);
    button.LocaleSelected().Add(*this, [this](const std::string& picked) { OnLocaleSelected(picked); });
}

void LocaleSelectionMenu::RemoveLocaleSelectionButton(std::string_view cultureName) {
    LocaleSelectionMenuButton* const button = FindButton(cultureName);
    if (!button) throw ArgumentError("The menu does not contain a button for culture " + std::string(cultureName));
    button->Object().Destroy();
}

void LocaleSelectionMenu::ClearLocaleSelectionButtons() {
    // The rows come as a separate vector, so destroying them can't upset the loop.
    for (LocaleSelectionMenuButton* button : LocaleSelectionMenuButtons()) button->Object().Destroy();
}

void LocaleSelectionMenu::OnLocaleSelected(const std::string& cultureName) {
    // Listeners run before the menu hides itself; it stays open if closeOnLocaleSelection is
    // false.
    m_OnLocaleSelected(cultureName);
    if (closeOnLocaleSelection) SetVisible(false);
}

void LocaleSelectionMenu::OnCreate() {
    // A missing container is let pass here, as Start reports it.
    if (m_Container) ClearLocaleSelectionButtons();
}

void LocaleSelectionMenu::Start() {
    View::Start();
    // What is missing is told now, not at the first tap.
    Prefab();
    TitleText();
    ButtonContainer();
    Required(m_CloseButton, "Missing close button mantadatory field").onClick.Add(*this, [this] { OnClose(); });
}

const Node& LocaleSelectionMenu::Prefab() const {
    if (m_LocaleSelectionButtonPrefab) return *m_LocaleSelectionButtonPrefab;
    throw MissingObjectError("Missing localeSelectionButtonPrefab mantadatory field");
}

Label& LocaleSelectionMenu::TitleText() const {
    return Required(m_TitleText, "Missing titleText mantadatory field");
}

SceneObject& LocaleSelectionMenu::ButtonContainer() const {
    return Required(m_Container, "Missing container mantadatory field");
}

// Compares the culture stored in the row, not the name of its object. Null means no such row,
// which adding requires and removing refuses.
LocaleSelectionMenuButton* LocaleSelectionMenu::FindButton(std::string_view cultureName) const {
    for (LocaleSelectionMenuButton* button : LocaleSelectionMenuButtons()) {
        if (button->CultureName() == cultureName) return button;
    }
    return nullptr;
}

}  // namespace framework
