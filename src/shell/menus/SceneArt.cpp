/*
 * Builds screen pictures and popup nodes whose lengths are given in design units. Pictures pass
 * through Place, which attaches a rule that InsetKeeper applies again at each LateUpdate, so they
 * follow the window. Captions get a Translator, which does the same for the language. The node
 * functions return descriptions for the caller to put into a tree.
 */
#include "shell/menus/SceneArt.h"

#include <algorithm>

#include "engine/canvas/Canvas.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/SceneObject.h"
#include "gui/screen/GUIUtility.h"
#include "gui/screen/Veil.h"
#include "gui/text/FontUtility.h"
#include "gui/text/TextManager.h"

namespace shell {
namespace {

using namespace engine;
using namespace gui;

// Keeps the inset of its object's screen picture right for the window.
class InsetKeeper final : public Component {
public:
    using Rule = std::function<Rect(Vector2 pictureSize)>;

    explicit InsetKeeper(Rule rule) : m_Rule(std::move(rule)) {}

private:
    // Sets the inset at once, so the picture does not wait for its first LateUpdate.
    void OnCreate() override { LateUpdate(); }
    void LateUpdate() override {
        GUITexture& picture = *Object().GetComponent<GUITexture>();
        picture.pixelInset = m_Rule(SizeOf(picture.texture));
    }

    Rule m_Rule;
};

// Keeps the label of its object in the player's language.
class Translator final : public Component {
public:
    explicit Translator(std::string key) : m_Key(std::move(key)) {}

private:
    void OnEnable() override { LateUpdate(); }
    void LateUpdate() override {
        const TextManager& texts = TextManager::Instance();
        // The exchange yields the language of the last text. Max at the start differs from a real
        // language, so the first call sets the text; later ones do so after a change.
        if (std::exchange(m_Language, texts.CurrentLanguage()) == texts.CurrentLanguage()) return;
        Object().GetComponent<Label>()->SetText(texts.Get(m_Key));
    }

    std::string m_Key;
    Language m_Language = Language::Max;
};

GUITexture& Place(SceneObject& object, std::string_view path, Vector3 position, InsetKeeper::Rule rule) {
    object.m_LocalPosition = position;
    // The picture must exist before InsetKeeper is added, whose OnCreate already reads it.
    GUITexture& picture = GUITexture::AddTo(object, Texture::Load(path), {});
    object.AddComponent<InsetKeeper>(std::move(rule));
    return picture;
}

}  // namespace

float Unit() {
    // A window 1152 high gives 1152 / 768 = 1.5.
    return GUIUtility::DeviceSize().y / GUIUtility::RefScreen.y;
}

GUITexture& PlacePicture(SceneObject& object, std::string_view path, const Spot& spot) {
    // The rule outlives this call, so it holds its own copy of the spot. At 1.5 pixels to a unit,
    // a size of 200 x 100 becomes 300 x 150.
    return Place(object, path, {spot.anchor.x, spot.anchor.y, spot.z}, [spot](Vector2 own) {
        return Rect::Around(spot.offset * Unit(), (spot.size == Vector2{} ? own : spot.size) * Unit());
    });
}

GUITexture& PlacePanorama(SceneObject& object, std::string_view path, float z) {
    return Place(object, path, {kCenter.x, kCenter.y, z}, [](Vector2 own) {
        const Vector2 window = GUIUtility::DeviceSize();
        // The larger ratio covers both directions: a picture of 1000 x 500 in a window of 1200 x
        // 900 takes 1.8, not 1.2, and overlaps the sides. A picture without size gets scale 0
        // instead of a division by zero.
        return Rect::Around({}, own * std::max(DivideOr(window.x, own.x, 0), DivideOr(window.y, own.y, 0)));
    });
}

ui::Node GameLayer(std::string name, ui::Nodes children) {
    return ui::Layer(std::move(name), depth::kGameCanvas, std::move(children)).Set<Canvas>([](Canvas& canvas) {
        canvas.SetReferenceSize(GUIUtility::RefScreen, GUIUtility::RefScreen);
    });
}

ui::Node Veil() {
    return ui::Stack("Veil").Fill().Plate({.tint = kVeil});
}

ui::Node PictureButton(std::string name, std::string path) {
    // Measured before the path is moved into the icon.
    const Vector2 size = SizeOf(Texture::Load(path));
    return ui::Icon(std::move(name), std::move(path))
        .Size(size.x, size.y)
        .Clickable()
        .Look([](SceneObject& button, ControlState state) {
            button.GetComponent<Picture>()->color = Color::Gray(state.pressed ? 0.85f : 1);
        });
}

ui::Node Caption(std::string name, std::string key, const TextStyle& style, Vector2 offset, float width, int lines) {
    // A little more than the lines need, for rounding.
    const float height = style.size * style.lineSpacing * (static_cast<float>(lines) + 0.2f);
    return ui::Text(std::move(name), style)
        .At(kCenter, offset)
        .Size(width, height)
        .BestFit(style.size / 2, style.size)
        .With<Translator>(std::move(key))
        .With<NonLatinFontTextUpdater>(style.face);
}

}  // namespace shell
