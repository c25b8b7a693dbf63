#pragma once

#include "framework/views/View.h"
#include "hub/screens/video/SubtitleDisplayer.h"
#include "hub/screens/video/VideoComponents.h"

namespace framework {
class IAnalytics;
}

namespace hub {

// A film over the whole screen, with subtitles. Its skip button stays hidden until an adult knows how to ask for it.
// Left alone it plays nothing.
class VideoScreenView : public framework::View, public IVideoPlayerComponent {
public:
    engine::ui::Node Tree() override;

    engine::VideoPlayer* VideoPlayer() const override { return videoPlayer.Get(); }
    hub::CanvasVideoPlayer& CanvasVideoPlayer() const { return *canvasVideoPlayer; }
    VideoSkipButton& SkipButton() const { return *skipButton; }
    hub::SubtitleDisplayer& SubtitleDisplayer() const { return *subtitleDisplayer; }
    const std::optional<VideoClip>& Clip() const { return videoClip; }

    // For good: nothing plays here afterwards.
    void DestroyVideoPlayer();

    // At its end, and when it is skipped.
    VideoPlayerEvent OnVideoComplete;
    VideoPlayerErrorEvent OnVideoError;
    framework::IAnalytics* Analytics = nullptr;
    // Plays the clip at once.
    bool playOnStart = false;
    std::optional<VideoClip> videoClip;

protected:
    void Start() override;

private:
    void Wire(engine::SceneObject& screen);
    void OnEnable() override;
    void OnDisable() override { m_Listening.Clear(); }
    void Update() override;
    void Skip(engine::VideoPlayer& source);

    engine::Ref<engine::VideoPlayer> videoPlayer;
    engine::Ref<hub::CanvasVideoPlayer> canvasVideoPlayer;
    engine::Ref<VideoSkipButton> skipButton;
    engine::Ref<VideoSkipCheatDetector> skipCheatDetector;
    engine::Ref<hub::SubtitleDisplayer> subtitleDisplayer;
    engine::Subscriptions m_Listening;
};

// Reports which film was watched, when it is over.
class VideoAnalyticsHandler : public engine::Component {
public:
    engine::Ref<hub::VideoScreenView> VideoScreenView;

private:
    void Start() override;
};

}  // namespace hub
