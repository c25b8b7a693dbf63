#include "shell/title/ExtrasPopup.h"

#include "framework/kit/Kit.h"
#include "gui/app/IAppContextServiceLayer.h"
#include "shell/menus/SceneArt.h"

namespace shell {
namespace {

using namespace engine;
using framework::kit::RoundButton;
using framework::kit::Tone;

constexpr TextStyle kTitle{.face = FontFace::Title, .size = 44, .color = kPaper};
constexpr TextStyle kCardTitle{.face = FontFace::Title, .size = 26, .color = kInk};
constexpr TextStyle kGiftTitle{.face = FontFace::Title, .size = 18, .color = kInk};

}  // namespace

ui::Node BT_OpenPopupExtras::Tree() {
    const gui::IAppContextServiceLayer* const host = gui::AppContextLayerHelper::implementation;
    const bool holdsOnlyPractice = host && !host->CanUseDiplomaFeature();
    return PictureButton("Extras", "Scenes/Intro/ExtrasButton")
        .OnClick(m_OpenPopupClicked)
        .Add({Caption("Title", holdsOnlyPractice ? "Intro.SideB" : "Intro.Extras", kGiftTitle, {0, -36}, 96),
              ui::Icon("Badge", "Scenes/Intro/ExtrasBadge").At(kCenter, {34, 42}).Into(m_NotifRenderer).Hidden()});
}

std::string ExtrasPopup::ReComputeText(std::string_view text, int maxChar) {
    std::string broken;
    int count = 0;
    for (const char byte : text) {
        broken += byte;
        const bool continuesACharacter = (byte & 0xc0) == 0x80;
        if (!continuesACharacter) ++count;
        if (byte == ' ' && count >= maxChar) broken += '\n';
        if (broken.back() == '\n') count = 0;
    }
    return broken;
}

ui::Node ExtrasPopup::Tree() {
    ui::Nodes cards;
    for (const BT_PopupExtras& button : m_AButtons) cards.push_back(Card(button));
    return GameLayer(
        "ExtrasPopup",
        {Veil(), ui::Icon("Panel", "Scenes/Intro/ExtrasPanel").At(kCenter),
         Caption("Title", "Intro.Extras", kTitle, {0, 146}, 500),
         ui::Row("Cards", {.gap = 20}, std::move(cards)).At(kCenter, {0, -44}),
         RoundButton("Close", Tone::Danger, "Icons/Close", 72).At(kCenter, {356, 200}).OnClick(onCloseClicked)});
}

ui::Node ExtrasPopup::Card(const BT_PopupExtras& button) {
    const char* const face =
        button.m_IsUnlocked ? "Images/MenuExtras/ExtrasPopUpBt" : "Images/MenuExtras/ExtrasPopUpBtLocked";
    return PictureButton(button.name, face)
        .OnClick([this, &button] { Choose(button); })
        .Add({ui::Icon("Icon", button.icon).At(kCenter, {0, 29}),
              Caption("Title", button.titleKey, kCardTitle, {0, -78}, 184)});
}

void ExtrasPopup::Choose(const BT_PopupExtras& button) {
    if (!button.m_IsUnlocked) return;
    switch (button.m_SelectedAction) {
    case BT_PopupExtras::PopupAction::LoadScene: return onSceneChosen(button.m_ScName);
    case BT_PopupExtras::PopupAction::ChangeSide: return onPracticeChosen();
    case BT_PopupExtras::PopupAction::None: return;
    }
}

}  // namespace shell
