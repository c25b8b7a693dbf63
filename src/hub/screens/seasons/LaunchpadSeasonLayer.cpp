/*
 * Fetches the season and gives the launchpad its animation, its sea colour and its music. Each of
 * the three components makes its own request through FetchSeason and gives up quietly when there
 * is nothing for it. Animation and music then load a file through RemoteFileService, whose result
 * holds either the content or an error for the log. They play it on the components that stand
 * beside them on the same object, which their Start has looked up.
 */
#include "hub/screens/seasons/LaunchpadSeasonLayer.h"

#include "engine/core/ColorField.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/media/VectorAnimation.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/remote/DataConverter.h"
#include "hub/remote/RemoteFileService.h"

namespace hub {

using namespace engine;
using namespace engine::ui;

namespace {

constexpr char kFileName[] = "SeasonBackground";

using MaybeSeason = std::optional<LaunchpadSeason>;

// Without a manager this is a finished task with no season, so callers need one test for both
// cases.
Task<MaybeSeason> FetchSeason(std::string key) {
    SeasonalityManager* const seasons = TovariFamilyManager::Instance()->SeasonalityManager.get();
    return seasons ? seasons->FetchSeason<LaunchpadSeason>(std::move(key)) : CompletedTask(MaybeSeason());
}

// The player waits to be told.
class MusicStarter : public Component {
    // The player's own Start must have found the audio source by the time the season arrives, or
    // it gives up without playing.
    void Start() override { Object().GetComponent<BackgroundAudioPlayer>()->FetchSeasonAndPlay(); }
};

}  // namespace

Node SeasonLayer() {
    return Stack("Season")
        .With<Picture>()
        .With<MovingPicture>()
        .With<LaunchpadSeasonalAnimation>()
        .With<AudioSource>()
        .Set<AudioSource>([](AudioSource& music) { music.m_Volume = kMusicVolume; })
        .With<BackgroundAudioPlayer>()
        .With<MusicStarter>()
        .PassThrough()
        .Fill();
}

// --- The animation

void LaunchpadSeasonalAnimation::Start() {
    m_Player = Object().GetComponent<MovingPicture>();
    m_Player->SetEnabled(false);
    // A picture of nothing is a white one.
    Object().GetComponent<Picture>()->SetEnabled(false);
    // Starts the count now, so the animation runs with the short stride at first even if nobody
    // has touched the screen.
    m_LastTouch = Time::Now();
    FetchSeasonAndPlay();
}

void LaunchpadSeasonalAnimation::Update() {
    constexpr float kSecondsUntilCalm = 5;
    if (!Input::Fingers().empty()) m_LastTouch = Time::Now();
    // After a last touch at second 12 the stride is 1 until second 17 and 2 from then on. The next
    // touch sets it back in the same frame.
    m_Player->m_Stride = Time::Now() - m_LastTouch < kSecondsUntilCalm ? 1 : 2;
}

Task<> LaunchpadSeasonalAnimation::FetchSeasonAndPlay() {
    const auto season = co_await FetchSeason(LaunchpadSeason::kKey);
    if (!season || season->backGroundAnimation.empty()) co_return;
    const auto file = co_await RemoteFileService::LoadFile(season->backGroundAnimation, kFileName, false);
    const auto play = [this](const std::string& json) {
        try {
            m_Player->SetSource(ReadVectorAnimation(json));
            m_Player->m_Loops = true;
            m_Player->Play();
            // The player and the picture come on only after the source has been read. If reading
            // throws, both stay off and no white picture shows.
            m_Player->SetEnabled(true);
            Object().GetComponent<Picture>()->SetEnabled(true);
        } catch (const FormatError& error) {
            Log::Info(fmt::format("The season's animation: {}", error.what()));
            // Drops the file kept under this name, so that the next load does not meet the same
            // unreadable content.
            RemoteFileService::Forget(kFileName);
        }
    };
    const auto explain = [](const std::exception_ptr& error) {
        if (const auto* known = ErrorAs<std::exception>(error)) Log::Info(known->what());
    };
    // Two steps can fail, the loading and the turning of bytes into text, and both end in the same
    // log line.
    file.Match([&](const std::string& bytes) { DataConverter::ByteArrayToString(bytes).Match(play, explain); },
               explain);
}

// --- The sea

Task<> SeaColoriser::FetchSeasonAndColorise() {
    const auto season = co_await FetchSeason(LaunchpadSeason::kKey);
    const auto color = season ? ParseColor(season->seaLayerColor) : std::nullopt;
    // A missing season and a colour that cannot be read both end here without a change, so the sea
    // keeps the colour it had.
    if (color && sea) sea->color = *color;
}

// --- The music

Task<> BackgroundAudioPlayer::FetchSeasonAndPlay() {
    const auto season = co_await FetchSeason(seasonalityKey);
    // Music needs a whole season: an audio file without an animation or a bottom sky colour is not
    // played.
    if (!season || !audioSource || season->IsEmpty() || season->audioFile.empty()) co_return;
    // The key is part of the name, so players with different keys do not share one file.
    const std::string fileName = seasonalityKey + ".backgroundSeason";
    const auto clip = co_await RemoteFileService::GetAudioFile(season->audioFile, fileName, false);
    const auto play = [this](const AudioClip* music) {
        // The source is tested again because it may have gone while the file was loading.
        if (!music || !audioSource) return;
        audioSource->SetClip(music);
        audioSource->m_Loops = true;
        audioSource->Play();
    };
    clip.Match(play, [](const std::exception_ptr& error) { Log::Exception(error, "the season's music"); });
}

}  // namespace hub
