#include "hub/screens/settings/LanguageSelectionView.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/core/Unicode.h"
#include "framework/kit/Kit.h"
#include "hub/core/LocalizationProvider.h"
#include "hub/core/SettingsActionManager.h"
#include "hub/core/TovariFamilyManager.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

namespace {

std::string Capitalised(std::string_view text) {
    const std::string_view first = FirstCharacters(text, 1);
    return Unicode::ToUpper(first) + std::string(text.substr(first.size()));
}

}  // namespace

// --- One language

// clang-format off
Node LanguageOption::Tree() {
    constexpr TextStyle kName = Type(FontFace::Reading, 20, 18);
    return Row("Language", {.padding = {0, 48, 0, 12}}, {
        Rule("Rule").At(kBottom).Width(kAll - 16),
        Text("Name", kName).Align(kLeft).Grow().Into(text),
        Icon("Tick", "Icons/StatusOk").At(kRight, {-8, 0}).Size(32, 32).Hidden().Into(checkmarkImage),
    }).Height(52).OnClick([this] { OnClick(); }).With<Face>(kPlainFace);
}
// clang-format on

void LanguageOption::Initialize(LanguageSelectionView& view, std::string newLocale, bool isSelected) {
    languageSelectionView = view;
    SetLocale(std::move(newLocale));
    SetSelected(isSelected);
}

void LanguageOption::SetLocale(std::string newLocale) {
    locale = std::move(newLocale);
    UpdateString();
}

// The others have the same name in every language.
void LanguageOption::OnEnable() {
    if (!isDefaultLocale) return;
    m_LocaleChanged =
        TovariFamilyManager::Instance()->OnLocaleChangedObservable().Subscribe([this](const Unit&) { UpdateString(); });
    UpdateString();
}

void LanguageOption::UpdateString() {
    if (locale.empty()) return;
    std::string name = Unicode::NativeName(locale);
    if (locale == "zh-TW") name = ReplaceAll(name, "湾", "灣");
    name = Capitalised(name);
    if (isDefaultLocale) name += " (" + TovariFamilyManager::Instance()->LocalizeText("device_language") + ")";
    text->SetText(name);
}

void LanguageOption::OnClick() {
    if (locale.empty()) return Log::Error("Trying to change Locale without having set a value first");
    languageSelectionView->OnLanguageOptionClick(this);
}

// --- The list

// clang-format off
Node LanguageSelectionView::Tree() {
    const Node options = Column("Options", {}, {
        Embed<LanguageOption>("Device", true).Into(defaultLanguageOption),
    }).Into(languageOptionHolder);
    return Column("Languages", {.gap = 8}, {
        Row("Heading", {.gap = 8, .align = kLeft}, {
            Sign("Globe", "Icons/Language", 28),
            Text("Words", kLabel, "language").Align(kLeft).Grow(),
        }).Height(32),
        List("List", options),
    });
}
// clang-format on

void LanguageSelectionView::Start() {
    tovariFamilyManager = TovariFamilyManager::Instance();
    const SettingsActionManager& settings = tovariFamilyManager->SettingsActionManager();
    const auto deviceLocale = settings.GetDeviceLocale();
    const auto& [usingDefault, currentLocale] = settings.CurrentLocaleState();
    defaultLanguageOption->Initialize(*this, deviceLocale.value_or(currentLocale), usingDefault);
    if (usingDefault) selectedLanguageOption = defaultLanguageOption;

    std::vector<std::string> locales = tovariFamilyManager->LocalizationProvider->Settings().AvailableLocales();
    std::ranges::sort(locales, {}, [](const std::string& locale) { return Unicode::EnglishName(locale); });
    for (const std::string& locale : locales) {
        const bool isSelected = !usingDefault && locale == currentLocale;
        auto& option = Node::Get<LanguageOption>(Mount(Embed<LanguageOption>(locale), *languageOptionHolder));
        option.Initialize(*this, locale, isSelected);
        if (isSelected) selectedLanguageOption = option;
    }
}

void LanguageSelectionView::OnLanguageOptionClick(LanguageOption* option) {
    if (!option || option->Locale().empty()) return;
    if (selectedLanguageOption) selectedLanguageOption->SetSelected(false);
    selectedLanguageOption = option;
    option->SetSelected(true);
    tovariFamilyManager->SettingsActionManager().ChangeLocale(option->IsDefault(), option->Locale());
}

}  // namespace hub
