#pragma once

#include <vector>

#include "actions/ActionBase.h"
#include "actions/PosTarget.h"
#include "actions/Stopwatch.h"
#include "actions/Tint.h"
#include "engine/core/Color.h"
#include "engine/core/Geometry.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Texture.h"

namespace actions {

enum class Travel { OneWay, PingPong };

// Shows a picture for a while, moving, scaling, fading and turning it along key frames, in reference units.
// Only stepping ends it, never drawing. Played ping-pong it runs until EndAction.
// Without a picture it ends at its first step.
class ActionShowTexture : public ActionBase {
public:
    // Standing still.
    ActionShowTexture(engine::Vector2 position, engine::Vector2 zoom, const engine::Texture* texture, float duration,
                      engine::Color tint = kNoTint);
    // Stretched over a rectangle, or from one rectangle to another.
    ActionShowTexture(const engine::Rect& rect, const engine::Texture* texture, float duration,
                      engine::Color tint = kNoTint);
    ActionShowTexture(const engine::Rect& start, const engine::Rect& end, const engine::Texture* texture,
                      float duration, engine::Color tint = kNoTint);
    // Moving.
    ActionShowTexture(engine::Vector2 start, engine::Vector2 end, engine::Vector2 zoom, const engine::Texture* texture,
                      float duration, Travel travel = Travel::OneWay);
    // Fading.
    ActionShowTexture(engine::Vector2 position, engine::Vector2 zoom, float startAlpha, float endAlpha,
                      const engine::Texture* texture, float duration, Travel travel = Travel::OneWay);

    // The opacity of the first and the last key frame.
    void SetAlphaValues(float startAlpha, float endAlpha);
    // The picture comes from `position`, where it is opaque and has zoom 1.
    void SetStartingPos(engine::Vector2 position);

    void StartAction() override;
    bool DoAction() override;
    bool OnGUI() override;
    // Takes the picture away at once; the action ends at its next step.
    void EndAction() override { m_Tex = nullptr; }

    const engine::Texture* m_Tex;
    // A caller may put in its own key frames, and then says when they are over.
    std::vector<PosTarget> m_LPosTarget;
    float m_TotalDuration;
    engine::Color m_TextColor;
    bool m_IsPingPong = false;
    engine::Rect m_ImgSrcRect{0, 0, 1, 1};
    bool m_DoAdaptToScreen = true;     // False: places and sizes are device pixels.
    bool m_DoPosCenteredZoom = false;  // True: a key frame's place is the picture's centre, not its corner.

    // The present pose.
    engine::Vector2 m_Pos;
    engine::Vector2 m_Zoom;
    float m_Alpha = 1;
    float m_RotAngle = 0;
    bool m_RotOnCenter = true;

protected:
    engine::Rect DeviceRect() const;
    engine::Color DrawColor() const { return TintOrCurrent(m_TextColor).WithAlpha(m_Alpha); }

    Stopwatch m_Clock;
    float m_MvtDuration;

private:
    void TakePose();
    void TurnBack();
};

// Shows a picture through a mask, except for one clear elliptic spot that its owner moves about.
// Unlike its base it also ends in drawing, as soon as its time is over.
// Without a mask the whole picture shows.
class ActionShowTextureFuzzy : public ActionShowTexture {
public:
    ActionShowTextureFuzzy(const engine::Rect& rect, const engine::Texture* texture, const engine::Texture* mask,
                           float duration, engine::Color tint = kNoTint);

    void SetTextureFuzzy(const engine::Texture* mask) { m_MaterialFuzzy.maskTexture = mask; }
    // In fractions of the picture, from its bottom left.
    void SetClearSpot(engine::Vector2 center, engine::Vector2 radius) { m_MaterialFuzzy.clearSpot = {center, radius}; }

    bool OnGUI() override;

private:
    engine::Material m_MaterialFuzzy;
};

}  // namespace actions
