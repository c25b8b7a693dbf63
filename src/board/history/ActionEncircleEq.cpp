#include "board/history/ActionEncircleEq.h"

#include <fmt/format.h>

#include <algorithm>

#include "board/history/HistoryShutter.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/imgui/GUI.h"
#include "equation/cards/CardLine.h"
#include "gui/app/AudioManager.h"
#include "gui/screen/GUIUtility.h"

namespace board {

using namespace engine;
using gui::GUIUtility;

namespace {

constexpr float kMargin = 15;
constexpr float kThickness = 10;
constexpr float kRoundEnd = 7;
constexpr float kStartSpeed = 1200;
constexpr float kSpeedChangePerStep = 0.06f;
constexpr float kPauseSeconds = 0.1f;

}  // namespace

// The lengths are a little off, so that the corners don't meet like a ruler's.
ActionEncircleEq::ActionEncircleEq(const equation::CardLine& line, const HistoryShutter& shutter) : m_Shutter(shutter) {
    const Rect frame = line.GetVisibleSizePos().Grown(kMargin);
    m_Strokes = {{
        {{frame.x, frame.y}, {1, 0}, frame.width + 5},
        {{frame.XMax(), frame.y}, {0, 1}, frame.height + 8},
        {{frame.XMax(), frame.YMax()}, {-1, 0}, frame.width - 7},
        {{frame.x, frame.YMax()}, {0, -1}, frame.height - 15},
    }};
}

bool ActionEncircleEq::DoAction() {
    if (m_ActualIndex == m_Strokes.size()) return false;
    if (m_PauseTimer <= 0) {
        Extend(m_Strokes[m_ActualIndex]);
    } else if ((m_PauseTimer -= Time::DeltaTime()) <= 0) {
        ++m_ActualIndex;
    }
    return true;
}

void ActionEncircleEq::Extend(Stroke& stroke) {
    if (stroke.drawn == 0) {
        gui::AudioManager::PlayClip2D(fmt::format("Sons/Snd_Marqueur{}", Random::Range(1, 4)));
        m_Speed = kStartSpeed;
    }
    m_Speed *= stroke.drawn < stroke.length / 2 ? 1 + kSpeedChangePerStep : 1 - kSpeedChangePerStep;
    stroke.drawn = std::min(stroke.length, stroke.drawn + m_Speed * Time::DeltaTime());
    if (stroke.drawn == stroke.length) m_PauseTimer = kPauseSeconds;
}

bool ActionEncircleEq::OnGUI() {
    for (const Stroke& stroke : m_Strokes) {
        if (stroke.drawn == 0) break;
        const bool isAcross = stroke.direction.y == 0;
        const Vector2 end = stroke.start + stroke.direction * stroke.drawn;
        const Rect ink = Rect::At({std::min(stroke.start.x, end.x), std::min(stroke.start.y, end.y)},
                                  isAcross ? Vector2{stroke.drawn, kThickness} : Vector2{kThickness, stroke.drawn});
        GUI::DrawTextureSliced(GUIUtility::AdaptToScreenRect(ink.Moved({0, m_Shutter.BoardShift()})),
                               Texture::Load(isAcross ? "Images/Fx/Encirc" : "Images/Fx/Encirc2"),
                               isAcross ? RectOffset{.left = kRoundEnd, .right = kRoundEnd}
                                        : RectOffset{.top = kRoundEnd, .bottom = kRoundEnd},
                               GUIUtility::AdaptScreenWidthFactor());
    }
    return true;
}

}  // namespace board
