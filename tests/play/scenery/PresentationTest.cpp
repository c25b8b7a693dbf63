/*
 * Plays board animations and scenery effects on a furnished SceneryTable and checks them by what
 * the frames draw, by the cards and objects they leave behind, and by the time they take. Play
 * adds one action and runs the bench until the manager's list no longer holds it, with a callback
 * that can measure along the way. Effects that wait for a tap, or that are to be looked at midway,
 * are added by hand and the bench is run for a set time. Some tests repeat on a wide screen,
 * because positions go through the conversion from board to screen.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "board/animations/ActionAnimSign.h"
#include "board/animations/ActionAnimX.h"
#include "board/animations/ActionXTransformation.h"
#include "board/animations/Announcements.h"
#include "board/animations/PadlockPulses.h"
#include "board/scenery/PlayScenery.h"
#include "board/support/Near.h"
#include "engine/core/Time.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/SceneObject.h"
#include "gui/screen/GUIUtility.h"
#include "gui/text/TextManager.h"
#include "play/support/SceneryTable.h"

namespace test {
namespace {

using namespace board;
using namespace engine;
using namespace equation;
using actions::Make;

// Answers how long it took.
float Play(
    SceneryTable& table, const actions::ActionPtr& action, const std::function<void()>& eachFrame = [] {}) {
    // Taken before the action is added, so the result covers everything from adding to removal.
    // Callers allow for whole frames in their tolerances.
    const float start = Time::Now();
    table.Actions().Add(action);
    // The callback sits in the stop condition, so it sees the state between frames. The list is
    // searched for this very action, so others that are still running don't prolong the wait.
    table.Bench().RunUntil([&] {
        eachFrame();
        return std::ranges::count(table.Actions().Actions(), action) == 0;
    });
    return Time::Now() - start;
}

TEST(SpeechBubble, StandsByTheBoxUntilAPressInTheMiddleOrTheEndOfItsTime) {
    for (const BenchSettings screen : {BenchSettings{}, kWideScreen}) {
        SceneryTable table{{.equation = "a + x = b", .inLine = true}, screen};
        const std::string words = gui::TextManager::Instance().Get("Tuto2.BulleLvl5");
        table.Actions().Add(Make<ActionBulleTuto>(words, ActionBulleTuto::kUntilTap));
        // This press in the corner must not close the bubble: the lines below still find it drawn.
        table.Bench().Tap({20, 20});
        table.FilmFor("SpeechBubble", 1);
        const Rect bubble = table.Drawn("tuto1").at(0).Bounds();
        const Rect box = gui::GUIUtility::AdaptToScreenRect(table.CardAt("x")->m_WG2);
        // Shrinking the box by one pixel lets the two touch without counting as an overlap.
        // Growing it by its own width then demands that the bubble is near.
        EXPECT_FALSE(bubble.Overlaps(box.Grown(-1)));
        EXPECT_TRUE(bubble.Overlaps(box.Grown(box.width)));
        EXPECT_TRUE(bubble.Contains(table.Bench().Drawn().FindText(words).value().Center()));
        const DrawCommand tail = table.Drawn("tuto1Tail").at(0);
        // The tip is the middle of the picture's lower edge. The rectangle is as it was before the
        // tail was turned, so the point has to go through the transform to land on the screen.
        const Vector2 tip = tail.transform.Apply(Vector2{tail.rect.Center().x, tail.rect.YMax()});
        EXPECT_TRUE(box.Grown(box.width / 4).Contains(tip)) << tip;

        // A press in the middle of the screen, unlike the one in the corner, ends a bubble that
        // has no time limit. The next one gets two seconds and must end with no press at all.
        table.Bench().Tap({600, 500});
        EXPECT_FALSE(table.Shows("Images/Tutorial/tuto1"));
        EXPECT_NEAR(Play(table, Make<ActionBulleTuto>(words, 2)), 2, 0.06f);
    }
}

TEST(SpeechBubble, KeepsEvenTheWideEndOfItsTailOffOtherCards) {
    SceneryTable table{{.equation = "x/(a + b) = c", .deck = "a", .inLine = true}, {.width = 1280, .height = 720}};
    table.Actions().Add(Make<ActionBulleTuto>("…", ActionBulleTuto::kUntilTap));
    table.FilmFor("SpeechTail", 1);
    const DrawCommand tail = table.Drawn("tuto1Tail").at(0);
    const Rect card = gui::GUIUtility::AdaptToScreenRect(table.CardAt("c")->m_WG2);
    // Walks down both slanting edges of the tail, which narrows from the full width at the top to
    // a point at the bottom. With share 0.4 and side 0.5 the point lies 0.3 of the width right of
    // the middle and 0.4 of the height down; at share 1 both sides meet in the tip.
    for (const float share : {0.0f, 0.2f, 0.4f, 0.6f, 0.8f, 1.0f}) {
        for (const float side : {-0.5f, 0.5f}) {
            const Vector2 onEdge{tail.rect.Center().x + side * (1 - share) * tail.rect.width,
                                 tail.rect.y + share * tail.rect.height};
            EXPECT_FALSE(card.Contains(tail.transform.Apply(onEdge))) << share;
        }
    }
}

TEST(NewPower, HasItsCaptionOnlyWhileItIsFullyThere) {
    for (const BenchSettings screen : {BenchSettings{}, kWideScreen}) {
        SceneryTable table{{"x + a = b"}, screen};
        const std::string caption = gui::TextManager::Instance().Get("Play.NewPower");
        int framesWithCaption = 0;
        const float seconds = Play(table, Make<ActionNewPower>(), [&] {
            // Frames without the caption are skipped, so the banner may be see-through there. Once
            // the caption shows, the banner's alpha has to be exactly 1.
            if (!table.Bench().Drawn().HasText(caption)) return;
            ++framesWithCaption;
            EXPECT_EQ(table.Drawn("NewPowerN").at(0).color.a, 1);
        });
        EXPECT_NEAR(seconds, 2.5f, 0.15f);
        EXPECT_NEAR(framesWithCaption, 120, 4);

        // Played a second time for the film; 2.6 seconds is just longer than the 2.5 that the
        // action was measured to take.
        table.Actions().Add(Make<ActionNewPower>());
        table.FilmFor("NewPower", 2.6f);
    }
}

TEST(NewPower, KeepsItsCaptionInAWindowOfAnotherShape) {
    // Goes from the narrow to the wide window and back the other way, since a position kept from
    // the first shape could be off in either direction.
    for (const auto& [first, second] : {std::pair{BenchSettings{}, kWideScreen}, {kWideScreen, BenchSettings{}}}) {
        SceneryTable table{{"x + a = b"}, first};
        table.Actions().Add(Make<ActionNewPower>());
        // One second into an action of about two and a half, the caption is up when the window
        // changes.
        table.Bench().RunFor(1);
        table.Bench().Resize(second.width, second.height);
        table.Bench().RunFrames();
        const Rect banner = table.Drawn("NewPowerN").at(0).Bounds();
        const auto caption = table.Bench().Drawn().FindText(gui::TextManager::Instance().Get("Play.NewPower"));
        EXPECT_LT(std::abs(caption.value().Center().y - banner.Center().y), banner.height / 8);
    }
}

TEST(XTransformation, LeavesASeeThroughXOrTheBoxAsItWasAndNoOtherBoxChanged) {
    using enum ActionXTransformation::Outcome;
    // More loops take longer, and the outcome decides what is left: two loops end see-through
    // after 6 seconds, one loop ends as the old box after 2.5, and none still takes 1 second.
    for (const auto& [loops, outcome, seconds] :
         {std::tuple{2, StayTransformed, 6.0f}, std::tuple{1, BackToItself, 2.5f}, std::tuple{0, BackToItself, 1.0f}}) {
        SceneryTable table{{"x + a = x + b"}};
        auto* box = Cast<CardElementString>(table.CardAt("left:x"));
        const auto* other = Cast<CardElementString>(table.CardAt("right:x"));
        const Texture* letter = Texture::Load("Images/CartesT/XPos_t");
        const Vector2 place = table.At("left:x");

        const auto action = Make<ActionXTransformation>(box, 1, letter, loops, outcome);
        // The other box is compared in every frame of the action, not just at the end, so a change
        // that is later taken back would fail too.
        EXPECT_NEAR(Play(table, action, [&] { EXPECT_NE(other->Face(), letter); }), seconds, 0.3f);

        // Looked up again by its address, so that the checks are about the card that stands in the
        // equation now, whether or not it is the object from before.
        const auto* now = Cast<CardElementString>(table.CardAt("left:x"));
        EXPECT_EQ(now->m_CardType, outcome == StayTransformed ? CardType::Transparent : CardType::Pokemon);
        EXPECT_EQ(now->Face() == other->Face(), outcome == BackToItself);
        EXPECT_TRUE(IsNear(table.At("left:x"), place));
        EXPECT_EQ(table.Leftovers(), "");
    }
}

TEST(SignPulse, SwellsTheSignsAndLeavesThemPlain) {
    SceneryTable table{{.equation = "x + (a + b) = c", .inLine = true}};
    auto* group = Cast<CardGroup>(table.CardAt("(a + b)"));
    // Starts from red, so that black at the end can only come from the action.
    group->m_SignColor = {1, 0, 0, 1};
    float largest = 0;
    Play(table, Make<ActionAnimSign>(group, 1), [&] { largest = std::max(largest, group->m_ZoomSignFactor); });
    // The peak grows with the group's own zoom: at a zoom of 0.5 the factor would reach 1 + 2.1 *
    // 0.5 = 2.05.
    EXPECT_NEAR(largest, 1 + 2.1f * group->m_ZG2.x, 0.02f);
    EXPECT_EQ(group->m_ZoomSignFactor, 1);
    EXPECT_EQ(group->m_SignColor, Color::Black());
}

TEST(PadlockPulse, SwingsBetweenNothingAndItsRectangleForItsTime) {
    SceneryTable table{{"x = a"}};
    const Rect padlock{100, 100, 64, 64};
    std::vector<float> widths;
    // Frames that don't draw the padlock add no width. A minimum near 0 therefore means that it
    // was drawn that small, not that it was absent.
    const auto measure = [&] {
        for (const DrawCommand& drawn : table.Drawn("cadenas")) widths.push_back(drawn.rect.width);
    };
    EXPECT_NEAR(Play(table, Make<ActionShowLevelLock>(padlock), measure), 5, 0.06f);
    EXPECT_NEAR(std::ranges::min(widths), 0, 0.5f);
    EXPECT_NEAR(std::ranges::max(widths), 64, 0.5f);
    EXPECT_NEAR(Play(table, Make<ActionUnlockLvl>(padlock)), 2.5f, 0.06f);
}

TEST(TapSign, ShowsAroundItsPointWithATick) {
    SceneryTable table{{"x = a"}};
    // Empties the list of sounds from the start of the level, so that the count below belongs to
    // the tap sign alone.
    table.TakeSounds();
    table.Actions().Add(Make<ActionShowTap>(Vector2{300, 200}, ActionShowTap::TapType::DoubleTap, 1));
    table.Bench().RunFrames(2);
    EXPECT_TRUE(IsNear(table.Drawn("DoubleTap").at(0).Center(), Vector2{300, 200}));
    EXPECT_EQ(table.TakeSounds().size(), 1u);
}

TEST(ButtonWiggle, RestsAndStartsOver) {
    SceneryTable table{{"x = a"}};
    const auto wiggle = Make<ActionBtPhoto>();
    // Runs until the angle leaves zero, and answers whether that happened within the time given.
    const auto movesWithin = [&](float seconds) {
        return table.Bench().RunUntil([&] { return wiggle->m_Angle != 0; }, seconds);
    };
    table.Actions().Add(wiggle);
    EXPECT_TRUE(movesWithin(0.1f));
    // Counted from the first movement, the wiggle is over by about 0.5 seconds, rests until at
    // least 1.7 and moves again by 2.1.
    table.Bench().RunFor(0.5f);
    EXPECT_FALSE(movesWithin(1.2f));
    EXPECT_TRUE(movesWithin(0.4f));
}

TEST(ParticleWizz, SwingsItsEmitterAroundThePointAndStopsIt) {
    SceneryTable table{{"x = a"}};
    SceneObject& object = *SceneObject::Find(SceneryName::kWinSparks);
    auto* emitter = object.GetComponent<ParticleSystem>();
    float lowest = 0;
    Play(table, Make<ActionParticleWizz>(emitter, 1.5f, Vector2{512, 384}), [&] {
        // Measured from the parent's origin, so this holds the emitter on a circle, while the
        // lowest y shows that it gets close to the bottom of it.
        EXPECT_NEAR(object.m_LocalPosition.XY().Magnitude(), 0.825f, 0.08f);
        lowest = std::min(lowest, object.m_LocalPosition.y);
    });
    EXPECT_LT(lowest, -0.8f);
    // Stopping ends the emission but leaves the particles that are already out, so both checks
    // hold together.
    EXPECT_GT(emitter->ParticleCount(), 0);
    EXPECT_FALSE(emitter->IsPlaying());
}

}  // namespace
}  // namespace test
