#include "board/animations/ActionCaisseEyes.h"

#include <fmt/format.h>

#include <array>

#include "engine/core/Random.h"
#include "equation/cards/CardElementString.h"
#include "equation/catalogue/DrawPicture.h"

namespace board {

using namespace engine;

namespace {

struct Frame {
    float seconds;
    // With this chance in percent, the frame `jumpTo` follows in place of the next one.
    int jumpChance = 0;
    int jumpTo = 0;
};

constexpr std::array<Frame, 14> kFrames{{
    {0.2f},
    {0.1f},
    {0.1f},
    {0.1f, 25, 11},
    {0.7f, 30, 6},
    {0.7f, 30, 7},
    {1.0f, 30, 4},
    {0.1f, 30, 10},
    {0.3f},
    {0.2f},
    {1.0f},
    {0.05f},
    {0.1f},
    {0.1f},
}};

const Frame& FrameAt(int step) {
    return kFrames.at(static_cast<std::size_t>(step));
}

}  // namespace

void ActionCaisseEyes::StartAction() {
    m_Clock.Restart();
    m_Step = 0;
    m_DelayBeforeNext = FrameAt(m_Step).seconds;
}

int ActionCaisseEyes::ComputeNextStep() const {
    const Frame& frame = FrameAt(m_Step);
    if (Random::Range(0, 100) < frame.jumpChance) return frame.jumpTo;
    return m_Step + 1 < std::ssize(kFrames) ? m_Step + 1 : kIdle;
}

bool ActionCaisseEyes::OnGUI() {
    if (m_Step != kIdle && m_Clock.Passed(m_DelayBeforeNext)) {
        m_Step = ComputeNextStep();
        if (m_Step != kIdle) m_DelayBeforeNext += FrameAt(m_Step).seconds;
    }
    if (m_Step == kIdle) return false;

    // Asked in every frame, since the player may turn the box while it looks out.
    const char* side = m_LaCaisse->m_StrValue == "-x" ? "Neg" : "";
    const std::string path = fmt::format("Anims/animCarteCaisseYeux{}/caisseEye_{:04}", side, m_Step + 1);
    equation::DrawPicture(m_LaCaisse->m_WG2, Texture::Load(path));
    return true;
}

}  // namespace board
