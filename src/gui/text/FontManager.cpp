/*
 * Chooses a font from the language, the wanted size and the window, and measures or draws texts
 * with it. A request goes through `FaceFor` and `PixelsFor` to the engine's font, and the skin for
 * that font is made once and kept. Fitting works on `GUI::Skin()`, which is shared state: each try
 * puts its font there before the text is measured, and the last one stays for whatever is drawn
 * next.
 */
#include "gui/text/FontManager.h"

#include <algorithm>
#include <array>
#include <map>
#include <string>

#include "engine/core/Math.h"
#include "engine/imgui/GUI.h"
#include "framework/kit/Theme.h"
#include "gui/screen/GUIUtility.h"
#include "gui/text/TextManager.h"

namespace gui {

using namespace engine;

namespace {

constexpr std::array kPixelsOfStep{14, 18, 24, 32, 44};
constexpr int kLastStep = static_cast<int>(kPixelsOfStep.size()) - 1;
// In a higher window the last step grows along, or texts would dwindle on a large screen.
constexpr float kHeightOfLastStep = 1000;

// The step is scaled by the window's height and then looked up. With the reference height of 768,
// size 2 in a window 1152 high becomes step 3, so 32 pixels; at a height of 1536 it becomes step
// 4, and 44 grows by 1.536 to 68 pixels.
int PixelsFor(int size) {
    const float height = GUIUtility::DeviceSize().y;
    // Clamped before scaling, so a negative size cannot become a negative index. The upper end
    // needs no second clamp, because every step from the last one on leaves through the final
    // return.
    const auto wanted = static_cast<float>(std::clamp(size, 0, kLastStep));
    const int step = RoundToInt(wanted * height / GUIUtility::RefScreen.y);
    if (step < kLastStep) return kPixelsOfStep[static_cast<std::size_t>(step)];
    return RoundToInt(static_cast<float>(kPixelsOfStep.back()) * std::max(1.0f, height / kHeightOfLastStep));
}

// The script outweighs the type: in a language that is not Latin, titles and plain texts get the
// same face.
FontFace FaceFor(FontManager::Type type) {
    if (!TextManager::IsLatinLanguage(TextManager::Instance().CurrentLanguage())) return FontFace::NonLatin;
    return type == FontManager::Type::Title ? FontFace::Title : FontFace::Reading;
}

constexpr Color kSky = Color::FromHex(0x8ccbe8);

// Its texts grow with the panels, which are as wide as the screen makes them.
GUISkin& ToolSkin(GUISkin& skin) {
    // Set again at every request, because the skin is static while the factor follows the screen.
    // A reference kept from an earlier call sees the new font too.
    skin.font = Font::Default()->Zoomed(GUIUtility::AdaptScreenWidthFactor());
    return skin;
}

std::string TextToShow(std::string_view text, FontManager::Localise localise) {
    return localise == FontManager::Localise::Yes ? TextManager::Instance().Get(text) : std::string(text);
}

}  // namespace

const GUISkin& FontManager::GetFont(Type type, int size) {
    // Like the fonts themselves, the skins stay until the process ends: callers keep them.
    static std::map<const Font*, GUISkin> skins;
    const Font* font = Font::Get(FaceFor(type), PixelsFor(size));
    // Keyed by the font's address, so sizes that lead to the same font share one skin. Later
    // insertions into a `std::map` leave references to its entries valid.
    const auto [entry, isNew] = skins.try_emplace(font);
    if (isNew) entry->second.font = entry->second.label.font = font;
    return entry->second;
}

GUISkin& FontManager::SkinCBOGreen() {
    static GUISkin skin = [] {
        GUISkin green;
        green.button.backgroundColor = framework::kit::kMoss;
        return green;
    }();
    return ToolSkin(skin);
}

GUISkin& FontManager::SkinCBOBlue() {
    static GUISkin skin = [] {
        GUISkin blue;
        blue.button.backgroundColor = kSky;
        blue.button.textColor = framework::kit::kInk;
        return blue;
    }();
    return ToolSkin(skin);
}

void FontManager::UseFont(Type type, int size) {
    GUI::Skin().font = GetFont(type, size).font;
}

// The search ends at size 0 even if the text is still too large, so the result does not promise a
// fit. A start below 0 is returned unchanged after one try.
int FontManager::GetFontAdaptedForRect(const Rect& rect, std::string_view text, Type type, int startSize,
                                       Localise localise) {
    const std::string shown = TextToShow(text, localise);
    for (int size = startSize;; --size) {
        UseFont(type, size);
        const Vector2 needed = GUIUtility::MeasureString(shown);
        if (size <= 0 || (needed.x < rect.width && needed.y < rect.height)) return size;
    }
}

void FontManager::GUILabelCenteredInRect(const Rect& rect, std::string_view text, Type type, int size,
                                         Localise localise) {
    const std::string shown = TextToShow(text, localise);
    // Called for the font it leaves in use. The text is already translated, so `Localise::No`
    // keeps it from being looked up again as a key.
    GetFontAdaptedForRect(rect, shown, type, size, Localise::No);
    // Each line of a longer text is centred too.
    GUIStyle centred = GUI::Skin().label;
    centred.alignment = TextAnchor::MiddleCenter;
    centred.wordWrap = false;
    GUI::Label(Rect::Around(rect.Center(), centred.CalcSize(shown)), shown, centred);
}

}  // namespace gui
