#include "actions/ActionShowTexture.h"

#include <utility>

#include "engine/imgui/GUI.h"
#include "gui/screen/GUIUtility.h"

namespace actions {

using namespace engine;

namespace {

Vector2 ZoomToFill(const Rect& rect, const Texture* texture) {
    if (!texture) return {};
    const Vector2 size = texture->Size();
    return {DivideOr(rect.width, size.x, 0), DivideOr(rect.height, size.y, 0)};
}

}  // namespace

ActionShowTexture::ActionShowTexture(Vector2 position, Vector2 zoom, const Texture* texture, float duration, Color tint)
    : m_Tex(texture),
      m_LPosTarget{{.m_P = position, .m_Zoom = zoom}, {.m_P = position, .m_Zoom = zoom, .m_Time = duration}},
      m_TotalDuration(duration),
      m_TextColor(tint),
      m_Pos(position),
      m_Zoom(zoom),
      m_MvtDuration(duration) {}

ActionShowTexture::ActionShowTexture(const Rect& rect, const Texture* texture, float duration, Color tint)
    : ActionShowTexture(rect, rect, texture, duration, tint) {}

ActionShowTexture::ActionShowTexture(const Rect& start, const Rect& end, const Texture* texture, float duration,
                                     Color tint)
    : ActionShowTexture(start.Position(), ZoomToFill(start, texture), texture, duration, tint) {
    m_LPosTarget.back().m_P = end.Position();
    m_LPosTarget.back().m_Zoom = ZoomToFill(end, texture);
}

ActionShowTexture::ActionShowTexture(Vector2 start, Vector2 end, Vector2 zoom, const Texture* texture, float duration,
                                     Travel travel)
    : ActionShowTexture(start, zoom, texture, duration) {
    m_LPosTarget.back().m_P = end;
    m_IsPingPong = travel == Travel::PingPong;
}

ActionShowTexture::ActionShowTexture(Vector2 position, Vector2 zoom, float startAlpha, float endAlpha,
                                     const Texture* texture, float duration, Travel travel)
    : ActionShowTexture(position, position, zoom, texture, duration, travel) {
    SetAlphaValues(startAlpha, endAlpha);
}

void ActionShowTexture::SetAlphaValues(float startAlpha, float endAlpha) {
    if (m_LPosTarget.empty()) return;
    m_LPosTarget.front().m_Alpha = startAlpha;
    m_LPosTarget.back().m_Alpha = endAlpha;
}

void ActionShowTexture::SetStartingPos(Vector2 position) {
    if (!m_LPosTarget.empty()) m_LPosTarget.front() = {.m_P = position};
    m_Pos = position;
}

// A series draws its next step before it steps it, so the first pose must be right from the start.
void ActionShowTexture::StartAction() {
    m_Clock.Restart();
    TakePose();
}

bool ActionShowTexture::DoAction() {
    if (!m_Tex) return false;
    if (m_Clock.Reached(m_TotalDuration)) {
        if (!m_IsPingPong) return false;
        TurnBack();
    }
    TakePose();
    return true;
}

void ActionShowTexture::TurnBack() {
    m_Clock.Restart();
    if (m_LPosTarget.empty()) return;
    std::swap(m_LPosTarget.front(), m_LPosTarget.back());
    m_LPosTarget.front().m_Time = 0;
    m_LPosTarget.back().m_Time = m_MvtDuration;
}

void ActionShowTexture::TakePose() {
    const PosTarget pose = SampleKeyFrames(m_LPosTarget, m_Clock.Elapsed());
    m_Pos = pose.m_P;
    m_Zoom = pose.m_Zoom;
    m_Alpha = pose.m_Alpha;
    m_RotAngle = pose.m_RotAngle;
    m_RotOnCenter = pose.m_RotOnCenter;
}

Rect ActionShowTexture::DeviceRect() const {
    const Vector2 size = Scale(m_Zoom, m_Tex->Size());
    const Rect rect = m_DoPosCenteredZoom ? Rect::Around(m_Pos, size) : Rect::At(m_Pos, size);
    return m_DoAdaptToScreen ? gui::GUIUtility::AdaptToScreenRect(rect) : rect;
}

bool ActionShowTexture::OnGUI() {
    if (!m_Tex) return false;
    const Rect rect = DeviceRect();
    const GUIScope scope(DrawColor());
    if (m_RotAngle != 0) GUI::RotateAroundPivot(m_RotAngle, m_RotOnCenter ? rect.Center() : rect.Position());
    GUI::DrawTextureWithTexCoords(rect, m_Tex, m_ImgSrcRect);
    return true;
}

ActionShowTextureFuzzy::ActionShowTextureFuzzy(const Rect& rect, const Texture* texture, const Texture* mask,
                                               float duration, Color tint)
    : ActionShowTexture(rect, texture, duration, tint) {
    SetTextureFuzzy(mask);
    SetClearSpot({0.3f, 0.7f}, {0.25f, 0.35f});
}

bool ActionShowTextureFuzzy::OnGUI() {
    if (m_Clock.Reached(m_MvtDuration)) return false;
    if (!m_Tex || !m_MaterialFuzzy.maskTexture) return ActionShowTexture::OnGUI();
    const GUIScope scope(DrawColor());
    GUI::DrawTexture(DeviceRect(), m_Tex, m_MaterialFuzzy);
    return true;
}

}  // namespace actions
