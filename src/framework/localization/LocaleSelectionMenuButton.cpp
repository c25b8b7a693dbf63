/*
 * Lays out a language row and its corner variant; both trees fill the same three fields, so the
 * inherited Start can check them and connect the click for either.
 */
#include "framework/localization/LocaleSelectionMenuButton.h"

#include "framework/kit/Kit.h"

namespace framework {

using namespace engine;
using namespace kit;

// clang-format off
Node LocaleSelectionMenuButton::Tree() {
    return RowButton("LanguageRow", {
        Icon("Flag").Size(44, 33).Into(m_Image),
        Text("Label", kLabel).Align(kLeft).Grow().Into(m_Text),
    }).Gap(16).Into(m_Button);
}

Node LanguageLauncher::Tree() {
    return Row("LanguageLauncher", {.padding = {0, 16, 5}, .gap = 10}, {
        Icon("Flag").Size(36, 27).Into(m_Image),
        Text("Label", kSmall).Or(Upright().Absent()).Into(m_Text),
    }).Plate({kPaperFace.normal, kPaperFace.border}).Clickable().With<Face>(kPaperFace).Into(m_Button)
      .At(kTopLeft, {16, -16}).Height(56);
}
// clang-format on

void LocaleSelectionMenuButton::Start() {
    View::Start();
    // The results are dropped: these calls are there to report an unset field at the start, not at
    // first use.
    Field(m_Image);
    Field(m_Text);
    Field(m_Button).onClick.Add(*this, [this] { OnClick(); });
}

}  // namespace framework
