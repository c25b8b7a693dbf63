/*
 * Plays the creature's growth from a table of poses, timed by a stopwatch. StartAction chooses two
 * neighbouring stages and loads their pictures; OnGUI then works out the frame from the elapsed
 * time, so it may be called at any rate. Place and zoom come from two virtual methods that a
 * subclass can replace.
 */
#include "play/win/ActionAnimExplosion2.h"

#include <algorithm>
#include <array>
#include <string>

#include "board/SkelkTextureUtility.h"
#include "engine/imgui/GUI.h"
#include "gui/app/AppStatusManager.h"
#include "gui/screen/GUIUtility.h"
#include "gui/util/TextureUtility.h"

namespace play {

using namespace engine;
using gui::GUIUtility;
using gui::TextureUtility;

namespace {

constexpr int kLastStage = 7;
constexpr float kSecondsPerFrame = 0.085f;
constexpr float kSecondsToGrowIn = 0.2f;

struct GrowthFrame {
    float scale;
    float alpha = 1;
};

// The last frame stays.
constexpr std::array<GrowthFrame, 15> kGrowth{{
    {0},
    {0},
    {0},
    {1, 0.35f},  // it appears,
    {1},
    {1.1f},
    {1.21f},
    {1.32f},
    {1.21f},
    {1.1f},
    {1},  // takes a deep breath,
    {2.67f},
    {1.6f},
    {2.5f},
    {1},  // and bursts into its next stage
}};
// The new stage shows from this frame on.
constexpr std::size_t kLightningFrame = 12;

}  // namespace

ActionAnimExplosion2::ActionAnimExplosion2(const gui::AppStatusManager& status)
    : appStatusManager(status), m_TexEclair(Texture::Load("Anims/Explosion/eclair")) {}

void ActionAnimExplosion2::StartAction(int stage, bool transform) {
    m_DoTransform = transform;
    // At rest only m_Tex is drawn, so the step is one higher to make m_Tex the stage itself. For
    // stage 3, a transformation loads pictures 2 and 3, and a creature at rest loads 3 and 4 and
    // shows 3.
    m_KneuStep = transform ? stage : stage + 1;
    StartAction();
}

void ActionAnimExplosion2::StartAction() {
    m_Clock.Restart();
    // LoadTextures reads the names at m_KneuStep - 1 and m_KneuStep; the clamp keeps both between
    // 0 and 7.
    m_KneuStep = std::clamp(m_KneuStep, 1, kLastStage);
    LoadTextures();
}

void ActionAnimExplosion2::LoadTextures() {
    const auto loadFrom = [this](const std::string& folder, float zoom) {
        const auto& names = board::SkelkTextureUtility::skelkTextureNames;
        constexpr auto kWarn = TextureUtility::DoUponMissing::JUST_WARN;
        TextureUtility::LoadFromBytes(m_Tex, folder + names[m_KneuStep - 1], kWarn);
        TextureUtility::LoadFromBytes(m_Tex3, folder + names[m_KneuStep], kWarn);
        m_SkelkZoom = zoom;
    };
    // A picture that is missing must not leave the last win's stage in its place.
    m_Tex = m_Tex3 = nullptr;
    if (appStatusManager.GetScreen() != gui::AppStatusManager::Screen::Small) loadFrom("Skelks/", 1);
    // Small screens come straight here, others only if the full-size picture is missing. The zoom
    // of 2 makes up for the half size.
    if (!m_Tex) loadFrom("SkelksDemi/", 2);
}

Vector2 ActionAnimExplosion2::MiddleScreen() const {
    return GUIUtility::IpadScreen() / 2 - Vector2{0, kAboveTheMiddle * GUIUtility::GetScreenRefRatio()};
}

float ActionAnimExplosion2::ZoomAnimFactor() const {
    return GUIUtility::GetScreenRefRatio() * m_Clock.Progress(kSecondsToGrowIn);
}

// Not limited to the table: 1 second gives 1 / 0.085, so frame 11, and the number goes on rising
// after the last pose. OnGUI has to limit it before it looks up a pose.
std::size_t ActionAnimExplosion2::CurrentImage() const {
    return static_cast<std::size_t>(m_Clock.Elapsed() / kSecondsPerFrame);
}

// True after 15 frames, about 1.28 seconds. The time is the same for a creature that only stands
// at rest.
bool ActionAnimExplosion2::IsFinished() const {
    return CurrentImage() >= kGrowth.size();
}

bool ActionAnimExplosion2::OnGUI() {
    const std::size_t frame = CurrentImage();
    const float zoom = m_SkelkZoom * ZoomAnimFactor();
    if (m_DoTransform) {
        const GrowthFrame& pose = kGrowth[std::min(frame, kGrowth.size() - 1)];
        // Drawn first, so that the new stage stands in front of the lightning, which stays for
        // this one frame.
        if (frame == kLightningFrame) DrawCentered(m_TexEclair, 1);
        // In frame 12 the new stage shows at 1.6 times its size, and a half-size picture at 1.6 *
        // 2 = 3.2 times, before the grow-in factor.
        DrawCentered(frame < kLightningFrame ? m_Tex : m_Tex3, pose.scale * zoom, pose.alpha);
    } else {
        DrawCentered(m_Tex, zoom);
    }
    return !IsFinished();
}

void ActionAnimExplosion2::DrawCentered(const Texture* texture, float scale, float alpha) const {
    // The first three poses have scale 0, so a transformation begins with about a quarter of a
    // second without a creature.
    if (!texture || scale <= 0) return;
    const GUIScope scope(GUI::Color().WithAlpha(alpha));
    GUI::DrawTexture(GUIUtility::AdaptToScreenRect(Rect::Around(MiddleScreen(), texture->Size() * scale)), texture);
}

void ActionAnimExplosion2::EndAction() {
    TextureUtility::DestroyTex(m_Tex);
    TextureUtility::DestroyTex(m_Tex3);
}

}  // namespace play
