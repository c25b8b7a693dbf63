#pragma once

#include <cstddef>
#include <string_view>
#include <vector>

#include "actions/ActionBase.h"
#include "actions/Stopwatch.h"
#include "actions/Tint.h"
#include "engine/core/Color.h"
#include "engine/core/Geometry.h"

namespace engine {
class Texture;
}

namespace board {

// Plays a flip-book over the board, at a fixed place, and holds its last frame until the time is over.
// Its size is that of the first frame there is, times the zoom; a missing frame draws nothing.
// Only stepping ends it.
class ActionAnim : public actions::ActionBase {
public:
    using Frames = std::vector<const engine::Texture*>;

    static constexpr engine::Color Invisible = actions::kNoTint;

    ActionAnim(engine::Vector2 position, engine::Vector2 zoom, float seconds, float secondsPerFrame,
               engine::Color tint = Invisible);

    // The pictures "<prefix>0001", "<prefix>0002" and so on. A missing one is logged and leaves a gap.
    static Frames LoadImages(int count, std::string_view prefix);

    void SetAnimImages(Frames frames);
    void SetAnimImages(int count, std::string_view prefix) { SetAnimImages(LoadImages(count, prefix)); }

    void StartAction() override;
    bool DoAction() override;
    bool OnGUI() override;

protected:
    float m_HowLong;

private:
    engine::Rect m_Rect;  // Reference units.
    engine::Vector2 m_Zoom;
    float m_HowLongPerImage;
    engine::Color m_Color;
    Frames m_LTex;
    std::size_t m_CurrentImage = 0;
    actions::Stopwatch m_Clock;
};

// A zero vanishes in a puff, with its sound.
class ActionAnimKill0 : public ActionAnim {
public:
    static constexpr float HowLong = 0.2f;

    ActionAnimKill0(engine::Vector2 position, engine::Vector2 zoom);

    void StartAction() override;
};

// The same puff backwards, where a zero has to come back.
class ActionAnimRespawn0 : public ActionAnim {
public:
    static constexpr float HowLong = ActionAnimKill0::HowLong;

    ActionAnimRespawn0(engine::Vector2 position, engine::Vector2 zoom);

    void StartAction() override;
};

// Smoke, where two cards cancel or a refused one is dropped.
class ActionAnimPouf : public ActionAnim {
public:
    ActionAnimPouf(engine::Vector2 position, engine::Vector2 zoom, float seconds, engine::Color tint = Invisible);
};

// An explosion that reaches `radius` from its centre.
class ActionAnimPaf : public ActionAnim {
public:
    ActionAnimPaf(engine::Vector2 centre, engine::Vector2 radius, float seconds, engine::Color tint = Invisible);
};

// The mark that points at something forgotten. Without its picture it ends at once.
class ActionAnimWarning : public ActionAnim {
public:
    ActionAnimWarning(engine::Vector2 position, engine::Vector2 zoom, float seconds, engine::Color tint = Invisible);
};

}  // namespace board
