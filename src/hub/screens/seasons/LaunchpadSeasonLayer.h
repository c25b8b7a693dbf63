#pragma once

#include <string>

#include "engine/audio/AudioSource.h"
#include "engine/canvas/Node.h"
#include "engine/media/MovingPicture.h"
#include "engine/tasks/Task.h"
#include "hub/screens/seasons/SeasonalityManager.h"

// What a season does to the launchpad. Each of these asks for it once, and without one leaves the screen as it is.
namespace hub {

// For the hub's music and film: as loud as a new player hears the game's music, which follows.
constexpr float kMusicVolume = 0.51f;

// The season's animation, to cover its parent, and the season's music. Both begin by themselves.
engine::ui::Node SeasonLayer();

// Plays the season's animation on the picture of its object, again and again. Nothing shows before it is there. Where
// nobody touches the screen any more, it moves in fewer steps.
class LaunchpadSeasonalAnimation : public engine::Component {
private:
    void Start() override;
    void Update() override;
    engine::Task<> FetchSeasonAndPlay();

    engine::Ref<engine::MovingPicture> m_Player;
    float m_LastTouch = 0;
};

// Gives the sea the season's colour.
class SeaColoriser : public engine::Component {
public:
    engine::Ref<engine::Picture> sea;

private:
    void Start() override { FetchSeasonAndColorise(); }
    engine::Task<> FetchSeasonAndColorise();
};

// Plays the season's music on the audio source of its object, when it is told to.
class BackgroundAudioPlayer : public engine::Component {
public:
    engine::Task<> FetchSeasonAndPlay();

    std::string seasonalityKey = LaunchpadSeason::kKey;

private:
    void Start() override { audioSource = Object().GetComponent<engine::AudioSource>(); }

    engine::Ref<engine::AudioSource> audioSource;
};

}  // namespace hub
