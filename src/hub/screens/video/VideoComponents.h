#pragma once

#include <optional>
#include <string>

#include "engine/canvas/Button.h"
#include "engine/canvas/Tween.h"
#include "engine/media/VideoPlayer.h"

// The pieces of a screen that shows a film. Each works on a player that it is given.
namespace hub {

using VideoPlayerEvent = engine::Event<engine::VideoPlayer&>;
using VideoPlayerErrorEvent = engine::Event<engine::VideoPlayer&, const std::string&>;

class IVideoPlayerComponent {
public:
    virtual ~IVideoPlayerComponent() = default;
    // None once the film is over and done with.
    virtual engine::VideoPlayer* VideoPlayer() const = 0;
};

// A film that is shipped.
struct VideoClip {
    std::string path;
    int width = 0;
    int height = 0;
};

// Shows the film on a picture that has the film's shape, and is as large as its parent allows.
class CanvasVideoPlayer : public engine::Component, public IVideoPlayerComponent {
public:
    engine::VideoPlayer* VideoPlayer() const override { return videoPlayer.Get(); }

    engine::Vector2 Size() const { return m_Size; }
    const std::optional<VideoClip>& Clip() const { return m_Clip; }
    void SetSize(engine::Vector2 size);
    void SetClip(VideoClip clip);

    engine::Ref<engine::VideoPlayer> videoPlayer;
    engine::Ref<engine::MovingPicture> videoRenderer;

private:
    void OnCreate() override { videoPlayer->SetTarget(*videoRenderer); }

    engine::Vector2 m_Size;
    std::optional<VideoClip> m_Clip;
};

// Lets the picture appear when the film begins.
class CanvasVideoFader : public engine::Component, public IVideoPlayerComponent {
public:
    engine::VideoPlayer* VideoPlayer() const override { return videoPlayer.Get(); }

    engine::Event<> onFadeInStart;
    engine::Ref<engine::VideoPlayer> videoPlayer;
    engine::Ref<engine::Picture> renderTexture;
    float duration = 0.3f;

private:
    void Start() override;

    engine::Tween m_Fade;
};

class VideoSkipButton : public engine::Component, public IVideoPlayerComponent {
public:
    engine::VideoPlayer* VideoPlayer() const override { return videoPlayer.Get(); }

    void SetVisible(bool visible);

    VideoPlayerEvent OnSkipped;
    engine::Ref<engine::VideoPlayer> videoPlayer;
    engine::Ref<engine::Button> skipButton;

private:
    void OnEnable() override;
    void OnDisable() override { m_Click.Cancel(); }

    engine::Subscription m_Click;
};

// Knows the gesture that only adults are told of: several fingers that touch the screen in the same frame, and again.
// It tells of it once.
class VideoSkipCheatDetector : public engine::Component, public IVideoPlayerComponent {
public:
    engine::VideoPlayer* VideoPlayer() const override { return videoPlayer.Get(); }

    VideoPlayerEvent OnVideoSkipCheatTriggered;
    engine::Ref<engine::VideoPlayer> videoPlayer;
    int simultaneousTouches = 4;
    int eventThreshold = 2;

private:
    void Update() override;

    int repetitions = 0;
};

}  // namespace hub
