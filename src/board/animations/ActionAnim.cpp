/*
 * Turns elapsed time into a picture index and draws that picture on the adapted screen rectangle.
 * A constructor loads the frames, SetAnimImages sizes the rectangle from them, StartAction
 * restarts the clock, DoAction picks the frame that is due and OnGUI draws it. The derived types
 * differ in pictures, timing and sound, and add no stepping of their own. Since the index comes
 * from the clock, slow steps skip frames instead of stretching the effect.
 */
#include "board/animations/ActionAnim.h"

#include <algorithm>
#include <string>
#include <utility>

#include <fmt/format.h>

#include "engine/core/Log.h"
#include "engine/core/Logger.h"
#include "engine/graphics/Texture.h"
#include "engine/imgui/GUI.h"
#include "gui/app/AudioManager.h"
#include "gui/screen/GUIUtility.h"

namespace board {

using namespace engine;

namespace {

const Logger logger{"ActionAnim"};
constexpr int kPoufFrames = 8;
constexpr int kPafFrames = 9;
constexpr float kPafPictureSize = 100;
constexpr float kZeroSecondsPerFrame = 0.025f;
constexpr std::string_view kWarningPicture = "Anims/animOubli/point";

ActionAnim::Frames VanishingZero() {
    return ActionAnim::LoadImages(6, "Anims/disparitionZERO/zeroDispa");
}

}  // namespace

ActionAnim::ActionAnim(Vector2 position, Vector2 zoom, float seconds, float secondsPerFrame, Color tint)
    : m_HowLong(seconds),
      m_Rect(Rect::At(position, {})),
      m_Zoom(zoom),
      m_HowLongPerImage(secondsPerFrame),
      m_Color(tint) {}

ActionAnim::Frames ActionAnim::LoadImages(int count, std::string_view prefix) {
    Frames frames;
    for (int number = 1; number <= count; ++number) {
        const std::string path = fmt::format("{}{:04}", prefix, number);
        // A failed load stays in the list as null, so the frames after it keep their place in
        // time.
        frames.push_back(Texture::TryLoad(path));
        if (!frames.back()) Log::Error("couldn't load resource " + path);
    }
    return frames;
}

void ActionAnim::SetAnimImages(Frames frames) {
    m_LTex = std::move(frames);
    // A list without a single picture gives an empty rectangle.
    const auto first = std::ranges::find_if(m_LTex, [](const Texture* frame) { return frame != nullptr; });
    m_Rect.SetSize(first == m_LTex.end() ? Vector2{} : Scale(m_Zoom, (*first)->Size()));
}

void ActionAnim::StartAction() {
    m_Clock.Restart();
    m_CurrentImage = 0;
}

bool ActionAnim::DoAction() {
    if (m_Clock.Reached(m_HowLong)) return false;
    // At 0.025 s a frame, 0.06 s gives 2.4 and so index 2. Past the end the last index is held. An
    // empty list gives -1, which is raised to 0 and then caught by the size check in OnGUI.
    const int due = TruncateToInt(m_Clock.Elapsed() / m_HowLongPerImage);
    m_CurrentImage = static_cast<std::size_t>(std::max(0, std::min(due, static_cast<int>(m_LTex.size()) - 1)));
    return true;
}

bool ActionAnim::OnGUI() {
    if (m_CurrentImage >= m_LTex.size() || !m_LTex[m_CurrentImage]) {
        logger.Debug("Pb");
        return true;
    }
    const GUIScope scope(actions::TintOrCurrent(m_Color));
    GUI::DrawTexture(gui::GUIUtility::AdaptToScreenRect(m_Rect), m_LTex[m_CurrentImage]);
    return true;
}

ActionAnimKill0::ActionAnimKill0(Vector2 position, Vector2 zoom)
    : ActionAnim(position, zoom, HowLong, kZeroSecondsPerFrame) {
    // Six frames of 0.025 s take 0.15 s, so the last one stands until 0.2 s.
    SetAnimImages(VanishingZero());
}

void ActionAnimKill0::StartAction() {
    gui::AudioManager::PlayClip2D("Sons/SndEff_A_Kill0", 1);
    ActionAnim::StartAction();
}

ActionAnimRespawn0::ActionAnimRespawn0(Vector2 position, Vector2 zoom)
    : ActionAnim(position, zoom, HowLong, kZeroSecondsPerFrame) {
    Frames frames = VanishingZero();
    std::ranges::reverse(frames);
    // The size is taken from the reversed list, so from the highest-numbered picture that was
    // loaded.
    SetAnimImages(std::move(frames));
}

void ActionAnimRespawn0::StartAction() {
    gui::AudioManager::PlayClip2D("Sons/SndEff_A_Respawn0", 1);
    ActionAnim::StartAction();
}

ActionAnimPouf::ActionAnimPouf(Vector2 position, Vector2 zoom, float seconds, Color tint)
    : ActionAnim(position, zoom, seconds, seconds / kPoufFrames, tint) {
    SetAnimImages(kPoufFrames, "Anims/animm/anim");
}

// A radius of 50 gives zoom 1 and puts the corner 50 left of and above the centre.
ActionAnimPaf::ActionAnimPaf(Vector2 centre, Vector2 radius, float seconds, Color tint)
    : ActionAnim(centre - radius, 2 * radius / kPafPictureSize, seconds, seconds / kPafFrames, tint) {
    SetAnimImages(kPafFrames, "Anims/animdiv/explosion");
}

ActionAnimWarning::ActionAnimWarning(Vector2 position, Vector2 zoom, float seconds, Color tint)
    : ActionAnim(position, zoom, seconds, seconds, tint) {
    if (const Texture* picture = Texture::TryLoad(kWarningPicture)) {
        SetAnimImages({picture});
    } else {
        Log::Warning(fmt::format("texture {} could not be loaded", kWarningPicture));
        // The clock has reached a length of 0 at the first step, so DoAction returns false there.
        m_HowLong = 0;
    }
}

}  // namespace board
