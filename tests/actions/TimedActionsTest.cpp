/*
 * Checks when timed actions begin, report and end: waits, sounds, interpolations and particles.
 * They advance in fixed steps while the stage is run by frames, so the tests look at what is heard
 * or reported after a number of frames or seconds. The manager holds the running actions, and the
 * stage is idle when none is left. An action in a series begins only after the one before it has
 * ended.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

#include "actions/ActionInterpolate.h"
#include "actions/ActionParticle.h"
#include "actions/ActionPlaySound.h"
#include "actions/ActionWait.h"
#include "actions/Compose.h"
#include "actions/support/ActionStage.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "gui/app/AudioManager.h"

namespace actions {
namespace {

using namespace engine;

constexpr const char* kClick = "Sons/SndEff_click_sound";

TEST(TimedActionsTest, AWaitThenASoundSoundsOnceAtAnyFrameRate) {
    for (const int rate : {24, 60, 144}) {
        SCOPED_TRACE(rate);
        test::ActionStage stage({.framesPerSecond = rate});
        gui::AudioManager::AddSoundEffectVol(1);
        const float start = Time::FixedTime();
        stage.manager.Add(Serie({Wait(0.5f), actions::Sound(kClick)}));
        stage.RunFor(1);
        ASSERT_EQ(stage.Sounds().size(), 1U);
        // The sound may come from half a step to two and a half steps after the wait's 0.5
        // seconds. The range is the same at every frame rate, as it is counted in fixed steps.
        EXPECT_NEAR(stage.Sounds()[0].time - start, 0.5f + 1.5f * Time::kFixedStep, Time::kFixedStep);
        EXPECT_TRUE(stage.IsIdle());
    }
}

TEST(TimedActionsTest, ASoundStartedInAFixedStepIsHeardInTheNext) {
    test::ActionStage stage;
    gui::AudioManager::AddSoundEffectVol(1);
    // The sound is added from within a running step, so it is not yet heard in that frame but in
    // the following one.
    stage.manager.Add(CallOnStep([&] { stage.manager.Add(Make<ActionPlaySound>(kClick, 0.5f)); }));
    stage.RunFrames();
    EXPECT_TRUE(stage.Sounds().empty());
    stage.RunFrames();
    ASSERT_EQ(stage.Sounds().size(), 1U);
    EXPECT_FLOAT_EQ(stage.Sounds()[0].volume, 0.5f);
}

TEST(TimedActionsTest, AWaitCanBeCutShort) {
    test::ActionStage stage;
    const ActionPtr wait = Wait(kForever);
    stage.manager.Add(wait);
    stage.RunFor(1);
    EXPECT_FALSE(stage.IsIdle());
    // Ends a wait that would otherwise go on for ever; the manager lets go of it in the next
    // frame.
    wait->ToTheEnd();
    stage.RunFrames();
    EXPECT_TRUE(stage.IsIdle());
}

TEST(TimedActionsTest, AnInterpolationFollowsItsCurveAndEndsExactly) {
    test::ActionStage stage;
    std::vector<float> values;
    stage.manager.Add(Make<ActionInterpolate>(engine::Easing::QuadEaseIn, 10, 0.1f, 1,
                                              [&](float value) { values.push_back(value); }));
    stage.RunFrames(30);
    // Halfway through the second a quadratic ease-in has covered a quarter of the way. From 10
    // down to 0.1 the way is 9.9, so the value is 10 - 2.475 = 7.525.
    EXPECT_NEAR(values.back(), 10 - 9.9f / 4, 0.01f);
    stage.RunFrames(31);
    EXPECT_TRUE(stage.IsIdle());
    // Compared exactly: the last report is the target itself, not a sum with rounding in it.
    EXPECT_EQ(values.back(), 0.1f);
}

TEST(TimedActionsTest, AMoveOfNoLengthReportsOnlyItsEndAndEndsOneStepLater) {
    test::ActionStage stage;
    std::vector<Vector2> values;
    stage.manager.Add(Make<ActionInterpolateVec>(engine::Easing::Linear, Vector2{1, 2}, Vector2{3, 4}, 0,
                                                 [&](Vector2 value) { values.push_back(value); }));
    stage.RunFrames();
    EXPECT_FALSE(stage.IsIdle());
    stage.RunFrames();
    EXPECT_TRUE(stage.IsIdle());
    // With a length of 0 the start is not reported. Both steps report the end, so a callback has
    // to bear the same value twice.
    EXPECT_EQ(values, (std::vector<Vector2>{{3, 4}, {3, 4}}));
}

TEST(TimedActionsTest, TheSharedIdleActionHoldsAnySeries) {
    test::ActionStage stage;
    // One shared idle action serves all users and never ends, so whatever follows it in a series
    // isn't reached.
    stage.manager.Add(Serie({ActionIdle::actionIdle(), actions::Sound(kClick)}));
    stage.RunFor(1);
    EXPECT_TRUE(stage.Sounds().empty());
    EXPECT_FALSE(stage.IsIdle());
}

TEST(TimedActionsTest, ParticlesPlayAtTheirPointOfTheScreenForTheirTime) {
    test::ActionStage stage;
    SceneObject& object = stage.AddHooks({}).Object();
    // Doesn't play by itself, so it is the action that starts it and, after 0.5 seconds, stops it.
    auto& emitter = object.AddComponent<ParticleSystem>(ParticleSettings{.playOnStart = false});
    stage.manager.Add(Make<ActionParticle>(&emitter, 0.5f, Vector2{1024, 0}));
    stage.RunFor(0.4f);
    EXPECT_TRUE(emitter.IsPlaying());
    // The point given is the screen's upper right corner, and the object is moved to the matching
    // place in the scene.
    EXPECT_NEAR(Distance(object.Position().XY(), {7.6f, 5.7f}), 0, 0.001f);
    stage.RunFor(0.2f);
    EXPECT_FALSE(emitter.IsPlaying());
}

}  // namespace
}  // namespace actions
