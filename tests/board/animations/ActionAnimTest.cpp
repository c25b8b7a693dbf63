/*
 * Plays frame-by-frame effects on a stage and writes down which picture each screen frame draws,
 * giving a short string to compare. Film adds an effect and runs the stage until it is idle, and
 * WithoutRepeats then removes the dependence on how long each picture stays up.
 */
#include "board/animations/ActionAnim.h"

#include <gtest/gtest.h>

#include <string>

#include "actions/support/ActionStage.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Texture.h"

namespace board {
namespace {

using namespace engine;
using actions::Make;

// The last digit of the picture that each frame of the screen shows.
std::string Film(test::ActionStage& stage, actions::ActionPtr effect) {
    std::string film;
    stage.manager.Add(effect);
    // The idle check follows each run, so the frame in which the effect ends adds nothing. An
    // effect that is over after its first frame gives an empty string.
    for (stage.RunFrames(); !stage.IsIdle(); stage.RunFrames()) {
        film += stage.Drawn().commands.empty() ? '-' : stage.Drawn().commands[0].texture->Name().back();
    }
    return film;
}

std::string WithoutRepeats(std::string film) {
    // Only neighbouring repeats collapse: "1122" becomes "12", but "1121" becomes "121", so a
    // picture out of order still shows.
    film.erase(std::unique(film.begin(), film.end()), film.end());
    return film;
}

TEST(ActionAnimTest, EffectsShowAllTheirFramesInOrder) {
    test::ActionStage stage;
    const Vector2 place{100, 100};
    const Vector2 zoom{1, 1};
    // Respawning plays the six pictures backwards, the reverse of the vanishing below.
    EXPECT_EQ(WithoutRepeats(Film(stage, Make<ActionAnimRespawn0>(place, zoom))), "654321");
    const std::string vanishing = Film(stage, Make<ActionAnimKill0>(place, zoom));
    EXPECT_EQ(WithoutRepeats(vanishing), "123456");
    EXPECT_TRUE(vanishing.ends_with("6666")) << "the last frame is held: " << vanishing;
    EXPECT_EQ(WithoutRepeats(Film(stage, Make<ActionAnimPouf>(place, zoom, 0.5f))), "12345678");
    EXPECT_EQ(WithoutRepeats(Film(stage, Make<ActionAnimPaf>(place, Vector2{50, 50}, 0.5f))), "123456789");
    EXPECT_EQ(Film(stage, Make<ActionAnimPouf>(place, zoom, 0)), "");
}

TEST(ActionAnimTest, MissingFramesLeaveGapsAndTheFirstOneThereGivesTheSize) {
    test::ActionStage stage;
    // Only the second of the three pictures exists.
    stage.AddResource(
        "Anims/gappy0002.svg",
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="40" height="20"><rect width="40" height="20"/></svg>)");
    const auto effect = Make<ActionAnim>(Vector2{5, 6}, Vector2{2, 3}, 0.3f, 0.1f, Color{1, 0, 0, 0.5f});
    effect->SetAnimImages(ActionAnim::LoadImages(3, "Anims/gappy"));
    EXPECT_EQ(stage.TakeErrors(), (std::vector<std::string>{"couldn't load resource Anims/gappy0001",
                                                            "couldn't load resource Anims/gappy0003"}));
    // A missing picture keeps its turn and draws nothing. If it were dropped from the sequence,
    // the film would read "2" instead.
    EXPECT_EQ(WithoutRepeats(Film(stage, effect)), "-2-");

    stage.manager.Add(effect);
    // Halfway through the 0.3 seconds the second picture is up. This is the same effect object as
    // above, played again after it had finished.
    stage.RunFor(0.15f);
    // The size comes from the one picture that loaded, 40 by 20, times the zoom of 2 and 3: 80 by
    // 60.
    EXPECT_EQ(stage.Drawn().commands.at(0).rect, (Rect{5, 6, 80, 60}));
    EXPECT_EQ(stage.Drawn().commands.at(0).color, (Color{1, 0, 0, 0.5f}));
}

}  // namespace
}  // namespace board
