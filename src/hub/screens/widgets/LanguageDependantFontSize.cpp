/*
 * Looks up a font size under a key made from the selected locale and writes it into the label's
 * style. This happens at the start and again each time the application gains focus, so a language
 * chosen while another window was in front is picked up on return.
 */
#include "hub/screens/widgets/LanguageDependantFontSize.h"

#include "engine/app/Application.h"
#include "engine/canvas/Node.h"
#include "engine/core/Unicode.h"
#include "hub/core/LocalizationProvider.h"
#include "hub/core/TovariFamilyManager.h"

namespace hub {

using namespace engine;

LanguageDependantFontSize::LanguageDependantFontSize()
    : languageFontSize{{"English(en)", 13},
                       {"Japanese(ja)", 12},
                       {"French(fr)", 8},
                       {"German(de)", 10},
                       {"Norwegian Bokmål(nb)", 12},
                       {"Polish(pl)", 12},
                       {"Portuguese (Brazil)(pt-BR)", 9},
                       {"Spanish(es)", 9},
                       {"Turkish(tr)", 8},
                       {"Danish(da)", 13},
                       {"Dutch(nl)", 8},
                       {"Swedish(sv)", 13},
                       {"Ukrainian(uk)", 10}} {}

Label& LanguageDependantFontSize::targetText() const {
    return ui::Node::Get<Label>(Object());
}

void LanguageDependantFontSize::Start() {
    SetFontSize();
    Application::FocusChanged().Add(*this, [this](bool hasFocus) {
        if (hasFocus) SetFontSize();
    });
}

void LanguageDependantFontSize::SetFontSize() {
    const TovariFamilyManager* const manager = TovariFamilyManager::Instance();
    // Until there is a manager with a provider, the label keeps the size it has; the next gain of
    // focus tries again.
    if (!manager || !manager->LocalizationProvider) return;
    constexpr float kAnyOther = 12;
    const std::string& locale = manager->LocalizationProvider->Settings().SelectedLocale();
    // The key has to match the table to the letter: "fr" with the English name "French" gives
    // "French(fr)" and so 8.
    const auto found = languageFontSize.find(Unicode::EnglishName(locale) + "(" + locale + ")");
    TextStyle style = targetText().Style();
    // Both sizes get the same number, so the shape of the screen makes no difference here.
    style.size = style.uprightSize = found == languageFontSize.end() ? kAnyOther : found->second;
    targetText().SetStyle(style);
}

}  // namespace hub
