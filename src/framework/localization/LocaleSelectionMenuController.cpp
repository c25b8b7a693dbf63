/*
 * Connects a language menu and an optional launcher to the LocaleManager. A pick goes from the
 * menu's event to SetLocaleUI, and the manager answers through OnLocaleSet, which updates the
 * launcher. Inject has to come before OnEnable, which uses the manager, and OnEnable before a
 * launcher is set, because registering delivers the locale that the launcher shows.
 */
#include "framework/localization/LocaleSelectionMenuController.h"

#include "framework/localization/LocaleManager.h"

namespace framework {

using namespace engine;
using namespace engine::ui;

// clang-format off
Node LocaleSelectionMenuController::Tree() {
    return Stack("Language", {
        Embed<LanguageLauncher>("LanguageLauncher").Into(myLocaleChoiceMenuLauncher),
        Embed<LocaleSelectionMenu>("LanguageMenu").Into(myLocaleChoiceMenu),
    }).Then([this](SceneObject& object) {
        // The activator sits on the common parent, not on the launcher that it switches on and
        // off.
        object.AddComponent<LocaleSelectionMenuActivator>().menuLauncher = myLocaleChoiceMenuLauncher;
    });
}
// clang-format on

void LocaleSelectionMenuControllerBase::SetLocaleChoiceMenu(ILocaleSelectionMenu* localeChoiceMenu) {
    if (!localeChoiceMenu) throw ArgumentError("Missing argument localeChoiceMenu");
    // A menu that is no component throws std::bad_cast here, before the earlier menu or its
    // subscription is replaced.
    m_Menu = dynamic_cast<Component&>(*localeChoiceMenu);
    m_Picks = localeChoiceMenu->LocaleSelected().Subscribe(
        WhileAlive([this](const std::string& cultureName) { OnLocaleChoice(cultureName); }));
    for (const Glocale* locale : m_LocaleManager->AvailableLocales()) {
        // Rows already there are kept, since adding one twice would throw: with en and fr
        // available and a row for en, just fr is added.
        if (localeChoiceMenu->ContainsLocaleSelectionButton(locale->cultureName)) continue;
        localeChoiceMenu->AddLocaleSelectionButton(locale->cultureName, locale->DisplayName(), locale->FlagMedium());
    }
}

void LocaleSelectionMenuControllerBase::SetLocaleChoiceMenuLauncher(
    ILocaleSelectionMenuButton* localeChoiceMenuButton) {
    if (!localeChoiceMenuButton) throw ArgumentError("Missing argument localeChoiceMenuButton");
    m_Launcher = dynamic_cast<Component&>(*localeChoiceMenuButton);
    m_LauncherClicks = localeChoiceMenuButton->LocaleSelected().Subscribe(
        WhileAlive([this](const std::string& cultureName) { OnLocaleChoiceMenuButtonClick(cultureName); }));
    ShowOnLauncher();
}

void LocaleSelectionMenuControllerBase::OnLocaleSet(const Glocale&, const Glocale& localeUI) {
    m_LocaleUI = &localeUI;
    ShowOnLauncher();
}

void LocaleSelectionMenuControllerBase::Inject(Container& container) {
    m_LocaleManager = &container.Resolve<LocaleManager>();
}

void LocaleSelectionMenuControllerBase::OnLocaleChoice(const std::string& cultureName) {
    m_LocaleManager->SetLocaleUI(cultureName);
}

void LocaleSelectionMenuControllerBase::OnLocaleChoiceMenuButtonClick(const std::string&) {
    if (auto* menu = dynamic_cast<IView*>(m_Menu.Get())) menu->SetVisible(!menu->Visible());
}

void LocaleSelectionMenuControllerBase::OnEnable() {
    // Registering calls OnLocaleSet at once, so changes missed while disabled are caught up.
    m_LocaleManager->RegisterLocaleHandler(*this);
}

void LocaleSelectionMenuControllerBase::Start() {
    if (!GetLocaleSelectionMenu()) throw MissingObjectError("Missing language choice menu field");
    SetLocaleChoiceMenu(GetLocaleSelectionMenu());
    if (auto* launcher = GetLocaleSelectionMenuLauncher()) SetLocaleChoiceMenuLauncher(launcher);
}

void LocaleSelectionMenuControllerBase::OnDisable() {
    m_LocaleManager->UnregisterLocaleHandler(*this);
}

void LocaleSelectionMenuControllerBase::ShowOnLauncher() {
    auto* const launcher = dynamic_cast<ILocaleSelectionMenuButton*>(m_Launcher.Get());
    // Leaves before the locale check, so a missing locale matters only where there is a launcher
    // to show it.
    if (!launcher) return;
    if (!m_LocaleUI) throw ArgumentError("Locale parameter is invalid");
    launcher->SetCultureName(m_LocaleUI->cultureName);
    launcher->SetFlag(m_LocaleUI->FlagMedium());
    launcher->SetLabel(m_LocaleUI->DisplayName());
}

void LocaleSelectionMenuActivator::RefreshActivation() {
    // Runs by itself at Start alone: one locale hides the launcher, two show it, and a later
    // change in their number needs another call.
    if (menuLauncher) menuLauncher->Object().SetActive(m_LocaleManager->AvailableLocales().size() > 1);
}

void LocaleSelectionMenuActivator::Inject(Container& container) {
    m_LocaleManager = &container.Resolve<LocaleManager>();
}

}  // namespace framework
