/*
 * Builds the film's screen as a tree of nodes, puts one player and the pieces that use it on that
 * screen, and passes on how the film ends. Wire has to fill the references before Start, OnEnable
 * and Update use them. A film that runs out and one that is skipped both lead to OnVideoComplete,
 * so a listener needs no second event for skipping. The subtitles follow the player's own clock,
 * not a timer of their own.
 */
#include "hub/screens/video/VideoScreenView.h"

#include "framework/analytics/IAnalytics.h"
#include "framework/kit/Kit.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/screens/seasons/LaunchpadSeasonLayer.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

// clang-format off
Node VideoScreenView::Tree() {
    constexpr TextStyle kWords = Type(FontFace::Reading, 24, 18);
    return ScreenLayer("Video", {
        Stack("Ground").Plate({}).Tint(kInk),
        Stack("Film").With<Picture>().With<MovingPicture>(),
        Safe({
            Stack("SubtitleBox", {Text("Subtitle", kWords).Tint(kPaper)})
                .Plate(kWhitePlate).Tint(kInk.WithAlpha(0.85f)).Padding({4, 16})
                .At(kBottom, {0, 48}).Size(620, 56).Or(Upright().Offset({0, 120}).Size(343, 64)),
            PaperButton("Skip", "skip", "Icons/Skip").At(kTopRight, {-16, -16}).Width(220)
                .Or(Upright().Size(190, 48)),
        }),
    }).Then([this](SceneObject& screen) { Wire(screen); });
}
// clang-format on

// One player for all, and for each piece what it works on.
void VideoScreenView::Wire(SceneObject& screen) {
    videoPlayer = screen.AddComponent<engine::VideoPlayer>();
    videoPlayer->m_Volume = kMusicVolume;
    // Nodes are found by the names and nesting that Tree gives them, so a rename there has to be
    // repeated in these paths.
    auto& film = Node::Get<Picture>(screen, "Film");
    auto& fader = screen.AddComponent<CanvasVideoFader>();
    canvasVideoPlayer = screen.AddComponent<hub::CanvasVideoPlayer>();
    skipButton = screen.AddComponent<VideoSkipButton>();
    skipCheatDetector = screen.AddComponent<VideoSkipCheatDetector>();
    fader.videoPlayer = canvasVideoPlayer->videoPlayer = videoPlayer;
    skipButton->videoPlayer = skipCheatDetector->videoPlayer = videoPlayer;
    fader.renderTexture = film;
    // Sits on the same object as the Picture that the fader works on. CanvasVideoPlayer's OnCreate
    // uses both its player and this renderer, so both must be set before it runs.
    canvasVideoPlayer->videoRenderer = Node::Get<MovingPicture>(film.Object());
    skipButton->skipButton = Node::Get<Button>(screen, "Safe/Skip");

    subtitleDisplayer = screen.AddComponent<hub::SubtitleDisplayer>();
    subtitleDisplayer->textField = Node::Get<Label>(screen, "Safe/SubtitleBox/Subtitle");
    SceneObject& boxObject = Node::Get<SceneObject>(screen, "Safe/SubtitleBox");
    auto& box = boxObject.AddComponent<SubtitlesBackgroundBox>();
    box.textbox = subtitleDisplayer->textField;
    box.rectTransform = CanvasRect::Of(boxObject);
    box.image = Node::Get<Picture>(boxObject);
    box.fontSizeRatio = subtitleDisplayer->textField->Style().lineSpacing;
    box.horizontalPadding = 32;
    box.verticalPadding = 16;
}

void VideoScreenView::Start() {
    View::Start();
    const TovariFamilyManager* const manager = TovariFamilyManager::Instance();
    Analytics = manager ? manager->Analytics.get() : nullptr;
    skipButton->SetVisible(false);
    if (!playOnStart || !videoClip) return;
    canvasVideoPlayer->SetClip(*videoClip);
    videoPlayer->Play();
}

void VideoScreenView::OnEnable() {
    m_Listening.Add(skipButton->OnSkipped.Subscribe([this](engine::VideoPlayer& source) { Skip(source); }));
    m_Listening.Add(skipCheatDetector->OnVideoSkipCheatTriggered.Subscribe(
        [this](engine::VideoPlayer&) { skipButton->SetVisible(true); }));
    // DestroyVideoPlayer may have taken the player away before the screen is enabled again. The
    // button and the detector outlive it, so only the player's own events are left out.
    if (!videoPlayer) return;
    m_Listening.Add(
        videoPlayer->loopPointReached.Subscribe([this](engine::VideoPlayer& source) { OnVideoComplete(source); }));
    m_Listening.Add(videoPlayer->errorReceived.Subscribe(
        [this](engine::VideoPlayer& source, const std::string& message) { OnVideoError(source, message); }));
}

void VideoScreenView::Update() {
    if (videoPlayer && videoPlayer->IsPlaying()) subtitleDisplayer->UpdateForTime(videoPlayer->Seconds());
}

void VideoScreenView::Skip(engine::VideoPlayer& source) {
    source.StepForward();
    if (Analytics) {
        // Both times are read before OnVideoComplete is raised, since the controller answers that
        // by stopping and destroying the player. They go out as text with two decimals: 61.5
        // seconds becomes "61.50".
        Analytics->LogEvent("Video Skipped", {{"video_duration", fmt::format("{:.2f}", source.Length())},
                                              {"video_skipped_at_time", fmt::format("{:.2f}", source.Seconds())}});
    }
    // VideoAnalyticsHandler listens to this event too, so a skipped film is also reported as "View
    // Video".
    OnVideoComplete(source);
}

void VideoScreenView::DestroyVideoPlayer() {
    if (videoPlayer) videoPlayer->Destroy();
}

void VideoAnalyticsHandler::Start() {
    const TovariFamilyManager* const manager = TovariFamilyManager::Instance();
    framework::IAnalytics* const analytics = manager ? manager->Analytics.get() : nullptr;
    if (!analytics) return;
    VideoScreenView->OnVideoComplete.Add(*this, [analytics](engine::VideoPlayer& source) {
        analytics->LogEvent("View Video", {{"video_url", source.Url()}});
    });
}

}  // namespace hub
