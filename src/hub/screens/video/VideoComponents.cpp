/*
 * Shapes the picture to the film, fades it in when the player starts, passes on presses of the
 * skip button and counts touches for the hidden gesture. None of these pieces calls another; what
 * they share is the player they are given.
 */
#include "hub/screens/video/VideoComponents.h"

#include <algorithm>

#include "engine/canvas/CanvasRect.h"
#include "engine/canvas/Picture.h"
#include "engine/input/Input.h"

namespace hub {

using namespace engine;

void CanvasVideoPlayer::SetSize(Vector2 size) {
    m_Size = size;
    CanvasRect::Of(videoRenderer->Object()).SetAspect(size.x / size.y);
}

void CanvasVideoPlayer::SetClip(VideoClip clip) {
    SetSize({static_cast<float>(clip.width), static_cast<float>(clip.height)});
    videoPlayer->SetUrl(clip.path);
    m_Clip = std::move(clip);
}

void CanvasVideoFader::Start() {
    renderTexture->color.a = 0;
    videoPlayer->started.Add(*this, [this](engine::VideoPlayer&) {
        onFadeInStart();
        const float from = renderTexture->color.a;
        m_Fade = Tween(*this, duration, Easing::Linear,
                       [this, from](float t) { renderTexture->color.a = Lerp(from, 1, t); });
    });
}

void VideoSkipButton::SetVisible(bool visible) {
    skipButton->Object().SetActive(visible);
}

void VideoSkipButton::OnEnable() {
    m_Click = skipButton->onClick.Subscribe([this] {
        if (videoPlayer) OnSkipped(*videoPlayer);
    });
}

void VideoSkipCheatDetector::Update() {
    if (!videoPlayer || !videoPlayer->IsPlaying()) return;
    const auto began = [](const Touch& finger) { return finger.phase == TouchPhase::Began; };
    if (std::ranges::count_if(Input::Fingers(), began) < simultaneousTouches) return;
    // Counts frames, which needn't follow one another. With the defaults, a first frame with four
    // new touches makes this 1 and returns; the second makes it 2 and goes on to the event.
    if (++repetitions != eventThreshold) return;
    OnVideoSkipCheatTriggered(*videoPlayer);
    SetEnabled(false);
}

}  // namespace hub
