#include "board/brackets/Bracket.h"

#include <algorithm>
#include <cmath>

#include "board/brackets/CardFuncBracket.h"
#include "engine/core/Time.h"
#include "engine/imgui/GUI.h"
#include "equation/cards/CardGroupAdd.h"
#include "gui/app/AppStatusManager.h"
#include "gui/math/GeometryUtility.h"
#include "gui/screen/GUIUtility.h"

namespace board {

using namespace engine;
using gui::GeometryUtility;
using gui::GUIUtility;

namespace {

// Of half the bracket's shorter side.
constexpr float kAbsorbRatio = 0.8f;
constexpr float kReleaseRatio = 1.5f;

constexpr Vector2 kCornerShare{0.22f, 0.20f};  // of the shorter side
constexpr float kKillZoneZoom = 2.5f;
constexpr float kLargestKillZone = 60;

constexpr int kTextureCornerSize = 60;

Rect KillZone(const Rect& where, float sumZoom) {
    const Vector2 size = kCornerShare * std::min(where.width, where.height);
    const Rect corner = Rect::At({where.XMax() - size.x, where.y}, size);
    const Rect zone = GeometryUtility::ZoomRect(corner, kKillZoneZoom * sumZoom);
    const bool isTooLarge = zone.width > kLargestKillZone || zone.height > kLargestKillZone;
    return isTooLarge ? Rect::Around(zone.Center(), {kLargestKillZone, kLargestKillZone}) : zone;
}

}  // namespace

Bracket* Bracket::Of(const equation::CardGroupAdd* sum) {
    return sum ? dynamic_cast<Bracket*>(sum->m_Bracket.get()) : nullptr;
}

Bracket::~Bracket() {
    if (m_IsRegistered) {
        CardFuncBracket::GetInstance().RemoveBracket(this);
    }
}

float Bracket::GetMinSqrDistToPos(Vector2 point) const {
    const Vector2 fromMiddle = point - GetCenterPos();
    const Vector2 quarter{m_Where.width / 4, 0};
    return std::min(
        {fromMiddle.SqrMagnitude(), (fromMiddle - quarter).SqrMagnitude(), (fromMiddle + quarter).SqrMagnitude()});
}

bool Bracket::CanFadeFromGroupCompute(GraphicStyle target) const {
    return !m_ForceArmoredStyle && m_currentStyle != target && !m_IgnoreTextureFading;
}

Rect Bracket::ComputeBreathingMvt(const Rect& rect) {
    const float now = Time::Now();
    return GeometryUtility::ZoomRect(rect, 1 + 0.05f * std::cos(2 * now), 1 + 0.03f * std::cos(4 * now));
}

void Bracket::SetParams(const Rect& where, Color color) {
    m_Where = where;
    m_Color = color;
    const float radius = std::min(where.width, where.height) / 2;
    m_distToAbsorb = radius * kAbsorbRatio;
    m_distToRelease = radius * kReleaseRatio;
    if (gui::AppStatusManager::UseKillBubbleCorner) {
        m_KillZoneRect = KillZone(where, m_Mcga ? m_Mcga->m_ZL2.y : 1);
    }
}

void Bracket::StartTextureFading(GraphicStyle target, FadeBy by) {
    if (by == FadeBy::Rule) {
        m_ForceArmoredStyle = target == GraphicStyle::Armored;
    } else if (!CanFadeFromGroupCompute(target)) {
        return;
    }
    m_IsTextureFading = true;
    m_FadeToStyle = target;
    m_TextureFadingTimer = m_TextureFadingDuration;
}

void Bracket::FollowSum(GraphicStyle wanted) {
    CardFuncBracket::GetInstance().CheckAddBracket(this);
    SetParams(m_Mcga->m_WG2, m_Mcga->m_ShowCard ? m_Mcga->m_Color : m_Mcga->m_Color.WithAlpha(0));
    StartTextureFading(wanted, FadeBy::Sum);
}

void Bracket::Draw() {
    if (CardFuncBracket::m_TemporaryStopDrawBracket > 0) {
        --CardFuncBracket::m_TemporaryStopDrawBracket;
    } else if (m_IsTextureFading) {
        DrawFade();
    } else {
        const bool breathes = !IsArmored() && !m_FreezeBubbleAnim;
        m_BreathingRect = GUIUtility::AdaptToScreenRect(breathes ? ComputeBreathingMvt(m_Where) : m_Where);
        DrawLook(GetCurrentStyle(), m_BreathingRect, m_Color);
    }
}

void Bracket::DrawFade() {
    m_TextureFadingTimer = std::max(0.0f, m_TextureFadingTimer - Time::DeltaTime());
    m_IsTextureFading = m_TextureFadingTimer > 0;

    const GraphicStyle from = m_FadeToStyle == GraphicStyle::Armored ? GraphicStyle::Bubble : GraphicStyle::Armored;
    const float remaining = m_TextureFadingTimer / m_TextureFadingDuration;
    const Rect device = GUIUtility::AdaptToScreenRect(m_Where);
    DrawLook(from, device, m_Color.WithAlpha(remaining));
    DrawLook(m_FadeToStyle, device, m_Color.WithAlpha(1 - remaining));
}

void Bracket::DrawLook(GraphicStyle style, const Rect& device, Color color) const {
    const Texture* texture = style == GraphicStyle::Armored ? CardFuncBracket::GetArmoredBracketTexture()
                                                            : CardFuncBracket::GetBracketTexture();
    // The corners keep their size against the cards inside, but on an empty bracket shrink until they just meet.
    const float cardScale = GUIUtility::AdaptScreenWidthFactor() * (m_Mcga ? m_Mcga->m_ZG2.y : 1);
    const float roomForCorners = std::min(device.width, device.height) / (2 * kTextureCornerSize);
    const float cornerScale = std::min(cardScale, roomForCorners);
    const GUIScope tint{color};
    GUI::DrawTextureSliced(
        device, texture, {kTextureCornerSize, kTextureCornerSize, kTextureCornerSize, kTextureCornerSize}, cornerScale);
}

}  // namespace board
