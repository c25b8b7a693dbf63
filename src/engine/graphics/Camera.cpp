#include "engine/graphics/Camera.h"

#include <algorithm>

#include "engine/graphics/Display.h"
#include "engine/graphics/Drawable.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"

namespace engine {

std::vector<Camera*> Camera::All() {
    return Scenes::FindComponents<Camera>();
}

Camera* Camera::Main() {
    return Scenes::FindComponent<Camera>();
}

Camera* Camera::Seeing(int layer) {
    const std::vector<Camera*> cameras = All();
    const auto found = std::ranges::find_if(cameras, [layer](const Camera* camera) { return camera->Sees(layer); });
    return found == cameras.end() ? nullptr : *found;
}

bool Camera::Sees(int layer) const {
    constexpr int kLayerCount = 31;
    return layer >= 0 && layer < kLayerCount && (m_CullingMask >> layer & 1) != 0;
}

float Camera::Aspect() const {
    return DivideOr(Screen::Size().x, Screen::Size().y, 1);
}

Vector3 Camera::ScreenToWorldPoint(Vector3 point) const {
    const Vector2 offset = (point.XY() - Screen::Size() / 2) * DivideOr(1, PixelsPerUnit(), 0);
    return Object().Position() + Vector3{offset.x, offset.y, point.z};
}

Vector3 Camera::WorldToScreenPoint(Vector3 point) const {
    const Vector3 offset = point - Object().Position();
    const Vector2 onScreen = Screen::Size() / 2 + offset.XY() * PixelsPerUnit();
    return {onScreen.x, onScreen.y, offset.z};
}

Vector2 Camera::WorldToPixel(Vector3 point) const {
    const Vector3 onScreen = WorldToScreenPoint(point);
    return {onScreen.x, Screen::Size().y - onScreen.y};
}

float Camera::PixelsPerUnit() const {
    return DivideOr(Screen::Size().y, 2 * m_OrthographicSize, 0);
}

void Camera::Render() const {
    Drawable::DrawSeenBy({this}, Display::CurrentFrame());
}

}  // namespace engine
