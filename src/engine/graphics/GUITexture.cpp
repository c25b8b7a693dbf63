#include "engine/graphics/GUITexture.h"

#include "engine/core/Log.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

// With y up, and with a negative size where the picture is mirrored.
Rect PlacedInset(const SceneObject& object, const Rect& inset) {
    const Vector2 anchor = Scale(object.Position().XY(), Screen::Size());
    return Rect::Around(anchor + inset.Center(), Scale(inset.Size(), Vector2{1, 1} + object.m_LocalScale.XY()));
}

}  // namespace

GUITexture& GUITexture::AddTo(SceneObject& object, const Texture* texture, const Rect& pixelInset) {
    object.m_LocalScale = {0, 0, 1};
    GUITexture& picture = object.AddComponent<GUITexture>();
    picture.texture = texture;
    picture.pixelInset = pixelInset;
    return picture;
}

Rect GUITexture::GetScreenRect() const {
    return Transform2D{}.Apply(PlacedInset(Object(), pixelInset));
}

int GUITexture::RenderQueue() const {
    return Material::kDefaultRenderQueue + RoundToInt(10 * Object().m_LocalPosition.z);
}

void GUITexture::Draw(const Camera&, DrawList& list) const {
    const Rect placed = PlacedInset(Object(), pixelInset);
    list.Add({.rect = {placed.x, Screen::Size().y - placed.YMax(), placed.width, placed.height},
              .color = {Clamp01(2 * color.r), Clamp01(2 * color.g), Clamp01(2 * color.b), Clamp01(2 * color.a)},
              .texture = texture});
}

// Not at creation: the scene's camera may be younger than its pictures.
void GUITexture::Start() {
    if (!Camera::Seeing(Object().m_Layer)) Log::Error("can't find camera rendering this object:" + Object().Name());
}

}  // namespace engine
