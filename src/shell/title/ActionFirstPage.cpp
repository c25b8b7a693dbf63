#include "shell/title/ActionFirstPage.h"

#include "engine/graphics/GUITexture.h"
#include "engine/imgui/GUI.h"
#include "gui/app/IAppContextServiceLayer.h"
#include "gui/app/PrefMgr.h"
#include "gui/app/ProfileContext.h"
#include "gui/input/MouseFinger.h"
#include "gui/screen/GUIUtility.h"
#include "gui/text/TextManager.h"

namespace shell {
namespace {

using namespace engine;
using namespace gui;

constexpr Color kCaptionColor = Color::FromHex(0x392014);

GUITexture& PictureOf(const SceneObject& object) {
    return *object.GetComponent<GUITexture>();
}

bool IsPressed(const SceneObject& button) {
    const GUITexture& picture = PictureOf(button);
    return picture.IsRunning() && MouseFinger::TestButtonDown(GUIUtility::ExpandRectAtBottom(picture.GetScreenRect()));
}

}  // namespace

ActionFirstPage::ActionFirstPage()
    : TheFond(SceneObject::Find("Fond")),
      quitButton(SceneObject::Find("ButQuit")),
      editorButton(SceneObject::Find("ButEditor")),
      webButton(SceneObject::Find("ButWeb")),
      hallOfFameButton(SceneObject::Find("ButHallOfFame")) {
    PictureOf(*quitButton).SetEnabled(CanShowQuit());
    webButton->SetActive(false);
    editorButton->SetActive(false);
    if (PrefMgr::m_Game != PrefMgr::Game::Orvel) ChangeSide();
}

bool ActionFirstPage::CanShowQuit() {
    const IAppContextServiceLayer* const host = AppContextLayerHelper::implementation;
    return !host || host->CanShowQuitButton();
}

Vector2 ActionFirstPage::PrepareSkinForSize(int fontSize, std::string_view text, FontManager::Type fontType) {
    FontManager::UseFont(fontType, fontSize);
    return GUIUtility::MeasureString(text);
}

void ActionFirstPage::DrawButtonText(const Rect& rect, std::string_view text, const CaptionStyle& style) {
    const std::string shown =
        style.translate == FontManager::Localise::Yes ? TextManager::Instance().Get(text) : std::string(text);
    Vector2 size = PrepareSkinForSize(style.fontSize, shown, style.fontType);
    if (!style.fixedSize && (size.x >= rect.width / 2 || size.y >= rect.height * 5 / 6)) {
        size = PrepareSkinForSize(style.fontSize - 1, shown, FontManager::Type::Title);
    }
    const float top = style.alignment == TextAlignment::Below ? rect.y : rect.Center().y + size.y / 2;
    const Vector2 corner = GUIUtility::FlipY({rect.Center().x - size.x / 2, top - style.yOffset});

    GUIStyle label = GUI::Skin().label;
    label.wordWrap = false;
    if (style.middleCenter) label.alignment = TextAnchor::MiddleCenter;
    const GUIScope scope;
    GUI::RotateAroundPivot(style.rotation, corner);
    GUI::Label(Rect::At(corner, size), shown, label);
}

void ActionFirstPage::DrawButtonText(const SceneObject& button, std::string_view text, const CaptionStyle& style) {
    if (button.IsActiveInHierarchy()) DrawButtonText(PictureOf(button).GetScreenRect(), text, style);
}

bool ActionFirstPage::IsQuitPressed() const {
    return IsPressed(*quitButton);
}

bool ActionFirstPage::IsWebPressed() const {
    return IsPressed(*webButton);
}

void ActionFirstPage::ChangeSide() {
    PictureOf(*TheFond).texture =
        Texture::Load(ProfileContext::m_IsSideA ? "Images/IntroCV2/fondA" : "Images/IntroCV2/fondB");
    UpdateSideButtons();
}

void ActionFirstPage::UpdateSideButtons() {
    editorButton->SetActive(false);
    onUpdateSideButtons();
}

void ActionFirstPage::OnGUI() const {
    FontManager::UseFont(FontManager::Type::Title, 3);
    GUI::SetColor(kCaptionColor);
}

}  // namespace shell
