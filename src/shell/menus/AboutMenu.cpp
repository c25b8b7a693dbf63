/*
 * Shows the game's about screen, with signs to click and a sheet that gives way to rolling
 * credits. Build sets up the cameras, the pictures and the menu, whose Start then adds the signs.
 * From there Update handles clicks and moves the credits, and OnGUI draws the texts. The two share
 * the switch between sheet and credits, the scroll position, and the length of the credits, which
 * drawing measures and scrolling needs in order to begin again.
 */
#include <string>
#include <vector>

#include "engine/app/Application.h"
#include "engine/core/Strings.h"
#include "engine/core/Time.h"
#include "engine/graphics/Camera.h"
#include "engine/imgui/GUI.h"
#include "engine/scene/Scenes.h"
#include "framework/settings/SettingsAsset.h"
#include "gui/app/AppStatusManager.h"
#include "gui/input/MouseFinger.h"
#include "gui/menu/Menu.h"
#include "gui/screen/GUIUtility.h"
#include "gui/text/TextManager.h"
#include "shell/menus/SceneArt.h"
#include "shell/title/ActionFirstPage.h"

namespace shell {
namespace {

using namespace engine;
using namespace gui;

struct AboutSettings {
    std::string privacyPolicyUrl = "https://corvane.invalid/privacy";
    std::string licenceUrl = "https://corvane.invalid/eula";
    std::string productUrl = "https://duzavur.invalid";
    std::string studioUrl = "https://corvane.invalid";
    ENGINE_FIELDS(privacyPolicyUrl, licenceUrl, productUrl, studioUrl)
};
const framework::SettingsAsset<AboutSettings> aboutSettings{"AboutSettings"};

struct CreditCategory {
    const char* titleKey;
    std::vector<const char*> names;
};
const CreditCategory kCredits[] = {{"Credits.Typefaces", {"Quicksand", "Andika"}}};

// What lies in this layer is left out by the main camera and drawn by the popup camera alone.
constexpr int kPrivacyLayer = 1;
// From the middle of the screen, with y up. WriteOnSheet turns y round, since its rectangles count
// downwards.
constexpr Vector2 kSheet{226, 14};

constexpr Color m_CreditsLabelOnColor = Color::FromHex(0x834c4a);
constexpr Color m_CreditsLabelOffColor = Color::FromHex(0x834c33);
constexpr Color m_CreditsBtOnColor = GUITexture::kPlainColor;
constexpr Color m_CreditsBtOffColor = GUITexture::kPlainColor.WithAlpha(0.2f);

// In reference units.
constexpr float m_ScrollSpeed = 50;
constexpr float m_CatSpacing = 100;
// From a category's title to its first name. The names after that follow at the smaller distance
// below.
constexpr float m_FirstNameSpacing = 60;
constexpr float m_NameSpacing = 40;

// Turns units into whole pixels: where a unit is 1.5 pixels, a size of 22 asks for a font of 33.
const Font* FontOfSize(FontManager::Type type, float units) {
    return FontManager::GetFont(type, 0).font->WithSize(RoundToInt(units * Unit()));
}

// Wraps, and shrinks until it fits. The room is in units from the middle of the sheet, y down.
void WriteOnSheet(std::string_view key, FontManager::Type type, float size, const Rect& room) {
    const Vector2 middle = GUIUtility::DeviceSize() / 2 + Vector2{kSheet.x, -kSheet.y} * Unit();
    const Rect rect = Rect::At(middle + room.Position() * Unit(), room.Size() * Unit());
    const TextManager& texts = TextManager::Instance();
    const std::string_view code = TextManager::GetExtension(texts.CurrentLanguage());
    // Japanese and Chinese put no spaces between words, so there a line break is dropped.
    // Elsewhere it becomes a space, or two words would run together.
    const bool writesSpaces = !code.starts_with("ja") && !code.starts_with("zh");
    const std::string text = ReplaceAll(texts.Get(key), "\n", writesSpaces ? " " : "");
    GUIStyle style{
        .font = FontOfSize(type, size), .textColor = kInk, .alignment = TextAnchor::MiddleCenter, .wordWrap = true};
    // Goes down one unit at a time to the first size that fits, but not below half: 32 stops at 16
    // and 22 at 11. A text that is still too tall then is drawn all the same.
    for (const float least = size / 2; size > least && style.CalcHeight(text, rect.width) > rect.height;) {
        style.font = FontOfSize(type, --size);
    }
    GUI::Label(rect, text, style);
}

// Sets the credits one below the other, in a column right of the window's middle. `y` is in reference units.
struct CreditsPen {
    float y = 0;

    Rect Place(Vector2 size) const {
        // Centres the width in the right half of the reference screen. If that half were 500 units
        // wide, a logo of 300 would begin 100 units right of the middle, and a width of 0 would
        // give 250, the centre of the column.
        const float left = GUIUtility::DeviceSize().x / 2 + (GUIUtility::RefScreen.x / 2 - size.x) / 2 * Unit();
        return Rect::At({left, std::round(y * GUIUtility::AdaptScreenHeightFactor())}, size * Unit());
    }
    void Draw(const Texture* logo) const { GUI::DrawTexture(Place(SizeOf(logo)), logo); }
    void Write(std::string_view text, const Font* font) const {
        // With no width the rectangle is just the column's centre line, and the centred text
        // spreads evenly to both sides of it.
        GUI::Label(Place({0, 100}), text, {.font = font, .alignment = TextAnchor::MiddleCenter});
    }
};

// For grown-ups: a signpost with links that open in the browser, and beside it a sheet on privacy or the credits.
// The credits roll until a finger holds them, and begin again when they are through.
class AboutMenu final : public Menu {
private:
    // The tilt turns the caption and also picks the picture. The credits' sign has an empty url,
    // since a click on it opens no page.
    struct Sign {
        Ref<SceneObject> object;
        const char* captionKey;
        float tilt;
        std::string url;
    };

    void InternalAwake() override { CreateBackButton("Intro"); }
    void Start() override;
    void Update() override;
    void OnGUI() override;

    void AddSign(const char* name, const char* captionKey, Vector2 offset, float tilt, std::string url);
    void ShowCredits(bool show);
    void ScrollCredits();
    void DrawCredits();

    std::vector<Sign> m_Signs;
    Ref<SceneObject> m_Privacy;
    Ref<SceneObject> m_Credits;
    bool m_DisplayCredits = false;
    float m_CreditsScrollY = 0;
    float m_CreditsPosMax = 0;  // Known once they have been drawn.
};

void AboutMenu::Start() {
    const AboutSettings links = aboutSettings.Load();
    AddSign("CVA", "About.cvacom", {-256, 174}, -2, links.productUrl);
    AddSign("OZRA", "About.ozracom", {-256, 70}, 2, links.studioUrl);
    AddSign("Credits", "About.Credits", {-256, -34}, -2, "");
    AddSign("EULA", "About.EULA", {-256, -138}, 2, links.licenceUrl);
    AddSign("Privacy", "About.Privacy", {kSheet.x, -150}, 0, links.privacyPolicyUrl);
    // Finds the signs by the names given to AddSign, so it has to follow those calls.
    m_Credits = Object().FindChild("Credits");
    m_Privacy = Object().FindChild("Privacy");
    // Moves this sign into the sheet's layer, so that it is drawn by the same camera as the sheet
    // that it belongs to.
    m_Privacy->m_Layer = kPrivacyLayer;
    // Uses both references, so it can't come before they are set.
    ShowCredits(false);
}

void AboutMenu::AddSign(const char* name, const char* captionKey, Vector2 offset, float tilt, std::string url) {
    const char* const picture = tilt < 0   ? "Scenes/ScAbout/SignRising"
                                : tilt > 0 ? "Scenes/ScAbout/SignFalling"
                                           : "Scenes/ScAbout/Sign";
    SceneObject& sign = Object().CreateChild(name);
    PlacePicture(sign, picture, {.offset = offset, .z = 2});
    m_Signs.push_back({sign, captionKey, tilt, std::move(url)});
}

// Leaves the scroll position alone, so credits that were hidden halfway go on from there when they
// are shown again.
void AboutMenu::ShowCredits(bool show) {
    m_DisplayCredits = show;
    m_Privacy->SetActive(!show);
    m_Credits->GetComponent<GUITexture>()->color = show ? m_CreditsBtOnColor : m_CreditsBtOffColor;
}

void AboutMenu::Update() {
    // When the base class returns true, neither the credits nor the signs get their turn in this
    // frame.
    if (InternalUpdate()) return;
    if (m_DisplayCredits) ScrollCredits();
    for (const Sign& sign : m_Signs) {
        if (!MouseFinger::TestButtonDown(sign.object.Get())) continue;
        PlayClickButtonSound();
        // Returns before the url is opened, because this sign only switches between the sheet and
        // the credits.
        if (sign.object.Get() == m_Credits.Get()) return ShowCredits(!m_DisplayCredits);
        Application::OpenUrl(sign.url);
    }
}

void AboutMenu::ScrollCredits() {
    if (MouseFinger::TestButton(Rect::At({}, GUIUtility::DeviceSize()))) return;
    m_CreditsScrollY -= m_ScrollSpeed * Time::DeltaTime();
    // A length of 0 means that nothing has been drawn yet, and without this check the credits
    // would jump at once. The restart adds half the reference height to the half that DrawCredits
    // starts from, so the first logo comes in at the full height, from the bottom, and not from
    // the middle as at first.
    if (m_CreditsPosMax != 0 && m_CreditsScrollY <= -m_CreditsPosMax) m_CreditsScrollY = GUIUtility::IpadScreen().y / 2;
}

// All but the back button stays while the screen fades out: the signs would be left blank.
void AboutMenu::OnGUI() {
    Menu::OnGUI();
    if (m_DisplayCredits) {
        DrawCredits();
    } else {
        // Has to come before the texts, or the sheet would be drawn over them.
        RenderPopupCamera();
        WriteOnSheet("About.PrivacyTitle", FontManager::Type::Title, 32, Rect::Around({0, -46}, {420, 44}));
        WriteOnSheet("About.PrivacyText", FontManager::Type::Tuto, 22, Rect::Around({0, 52}, {410, 144}));
    }
    for (const Sign& sign : m_Signs) {
        const bool isLit = m_DisplayCredits && sign.object.Get() == m_Credits.Get();
        const GUIScope ink(isLit ? m_CreditsLabelOnColor : m_CreditsLabelOffColor);
        ActionFirstPage::DrawButtonText(*sign.object, sign.captionKey, {.rotation = sign.tilt});
    }
    if (!IsLeavingScene()) ButtonManager::Instance().OnGUI();
}

void AboutMenu::DrawCredits() {
    CreditsPen pen{GUIUtility::IpadScreen().y / 2 + m_CreditsScrollY};
    const Texture* const productLogo = Texture::Load("Images/MenuAbout/cv2");
    const Font* const smallPrint = FontOfSize(FontManager::Type::Tuto, 20);
    pen.Draw(productLogo);
    pen.y += SizeOf(productLogo).y + 30;
    pen.Write("version: " + AppStatusManager::GetFullDisplayVersionNumber(), smallPrint);
    pen.y += 30;
    pen.Write("created by", smallPrint);
    pen.y += m_CatSpacing;
    pen.Draw(Texture::Load("Images/MenuAbout/ozra"));
    pen.y += 50;
    for (const CreditCategory& category : kCredits) {
        pen.y += m_CatSpacing;
        pen.Write(TextManager::Instance().Get(category.titleKey), FontManager::GetFontTuto(3).font);
        // The exchange hands out 60 once and 40 from then on, so the second name stands 100 units
        // below the title.
        for (float gap = m_FirstNameSpacing; const char* const name : category.names) {
            pen.y += std::exchange(gap, m_NameSpacing);
            pen.Write(name, FontManager::GetFontTuto(2).font);
        }
    }
    // Takes the scroll out again, so the length stays the same from frame to frame. Once the
    // scroll has reached its negative, the last name's y is at -50.
    m_CreditsPosMax = pen.y - m_CreditsScrollY + 50;
}

void Build(Scene& scene) {
    // The two masks complement each other: with the layer at 1 the popup camera's mask is 2, and
    // this one has every bit but that.
    scene.CreateObject("Camera").AddComponent<Camera>().m_CullingMask = ~(1U << kPrivacyLayer);
    Camera& popupCamera = scene.CreateObject("PopupCamera").AddComponent<Camera>();
    popupCamera.m_CullingMask = 1U << kPrivacyLayer;
    PlacePanorama(scene.CreateObject("Background"), "Scenes/ScAbout/Background");
    PlacePicture(scene.CreateObject("Signpost"), "Scenes/ScAbout/Signpost", {.offset = {-256, -56}, .z = 1});
    SceneObject& sheet = scene.CreateObject("Sheet");
    sheet.m_Layer = kPrivacyLayer;
    PlacePicture(sheet, "Scenes/ScAbout/Sheet", {.offset = kSheet, .z = 1});
    scene.CreateObject("Menu").AddComponent<AboutMenu>().popupCamera = popupCamera;
}

// Ties the scene's name to Build, which is how the menu is reached, as all else here is local to
// this file.
const SceneEntry entry{"ScAbout", Build};

}  // namespace
}  // namespace shell
