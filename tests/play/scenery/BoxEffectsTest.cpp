/*
 * Runs levels with chosen effects around the box and judges them by what reaches the screen: draw
 * commands, sounds and playing particle systems. With builds a level that has one effect switched
 * on, SweepCorners picks the radar's mesh out of a frame, and RunBesideActions drives a win
 * animation through the bench's hooks. Positions from the table are in units of a layout 1024
 * wide, whereas draw commands are in pixels, so tests on a wide screen convert by a zoom factor.
 * Most checks depend on elapsed time, so the order and length of the runs matter. Sounds are
 * gathered until TakeSounds is called, which is why a test empties them before the part it
 * measures.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>

#include "board/animations/ActionAnimX.h"
#include "board/animations/ActionRadar.h"
#include "board/scenery/FxBoxTrail.h"
#include "board/scenery/PlayScenery.h"
#include "board/support/Near.h"
#include "engine/core/Time.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "gui/app/AppStatusManager.h"
#include "play/support/SceneryTable.h"

namespace test {
namespace {

using namespace board;
using namespace engine;
using levels::LevelPrototype;

// The three effects are cleared before the chosen one is set, so a level's defaults cannot add a
// halo or sparks to a test about chains. The member pointer is captured by value, since the
// adjustment may run after this function has returned.
LevelText With(bool LevelPrototype::*effect, std::string equation, std::string rules = {}) {
    return {.equation = equation, .rules = rules, .adjust = [effect](LevelPrototype& level) {
                level.m_FxDrawBox = level.m_FxDrawXParticles = level.m_FxShowChains = false;
                level.*effect = true;
            }};
}

// The sweep is recognised as the first mesh without a texture. An empty result means that no sweep
// is on screen, so callers that use at(0) need one to be running.
std::vector<ScreenVertex> SweepCorners(SceneryTable& table) {
    for (const DrawCommand& command : table.Bench().Drawn().commands) {
        if (command.kind == DrawCommand::Kind::Mesh && !command.texture) return command.triangles;
    }
    return {};
}

// The game's own screen runs it beside the actions.
void RunBesideActions(SceneryTable& table, ActionAnimX& action) {
    action.SetCard(table.CardAt("x"));
    action.StartAction();
    // The hooks hold the action by reference and keep calling it as long as the bench runs, even
    // after EndAction. The caller must therefore declare the action before the table, so that the
    // table is destroyed first.
    table.Bench().AddHooks({.fixedUpdate = [&action] { action.DoAction(); }, .onGUI = [&action] { action.OnGUI(); }});
}

TEST(Chains, OneForEachTieOfTheBox) {
    // A box alone on its side has no chain, and factors tie it as terms do: 2 and a give two in
    // 2*x/a. In the last row seven other terms share the side but only six chains are drawn. In x
    // = x there are two, although neither box has company.
    const std::vector<std::pair<std::string, long>> cases{
        {"x = b", 0}, {"x + a = b", 1},     {"x + 3 = 5", 1},
        {"x = x", 2}, {"b + c = 2*x/a", 2}, {"x + a + b + c + d + e + f + g = 1", 6},
    };
    SceneryTable table{{"x = 1"}};
    for (const auto& [equation, chains] : cases) {
        table.Start(With(&LevelPrototype::m_FxShowChains, equation));
        const auto isChain = [](const DrawCommand& drawn) {
            return drawn.texture && drawn.texture->Name().starts_with("chain");
        };
        EXPECT_EQ(std::ranges::count_if(table.Bench().Drawn().commands, isChain), chains) << equation;
    }
}

TEST(Halo, FadesInBehindTheBoxAndTurns) {
    for (const BenchSettings screen : {BenchSettings{}, kWideScreen}) {
        SceneryTable table{With(&LevelPrototype::m_FxDrawBox, "x + a + b = c"), screen};
        const DrawCommand early = table.Drawn("Halo2").at(0);
        EXPECT_LT(early.color.a, 0.2f);

        table.Bench().RunFor(5);
        table.FilmFor("Halo", 2.4f);
        const DrawCommand halo = table.Drawn("Halo2").at(0);
        // Layout units times zoom give pixels; without it the centre and width below would match
        // only where the screen is 1024 wide.
        const float zoom = static_cast<float>(screen.width) / 1024;
        EXPECT_EQ(halo.color.a, 0.5f);
        EXPECT_NE(halo.Angle(), early.Angle());
        EXPECT_TRUE(IsNear(halo.Center(), table.At("x") * zoom));
        EXPECT_NEAR(halo.rect.width, 2.1f * table.CardAt("x")->m_WG2.width * zoom, 0.01f);

        const auto& drawn = table.Bench().Drawn().commands;
        // Commands are listed in painting order, so the halo has to come before the card's own
        // texture to lie behind it.
        EXPECT_LT(std::ranges::find(drawn, halo),
                  std::ranges::find(drawn, table.CardAt("x")->m_Tex, &DrawCommand::texture));
    }
}

TEST(Halo, ItsRaysAndStarsNeverJoltTogether) {
    SceneryTable table{With(&LevelPrototype::m_FxDrawBox, "x + a = c")};
    const auto angles = [&] { return Vector2{table.Drawn("Halo2").at(0).Angle(), table.Drawn("Halo3").at(0).Angle()}; };
    table.Bench().RunFor(20);
    int jolts = 0;
    for (int frame = 0; frame < 60; ++frame) {
        const Vector2 before = angles();
        table.Bench().RunFrames();
        const Vector2 turn = angles() - before;
        // The two layers turn in separate jumps. In any one frame at least one of them must stand
        // still, and 15 jumps in 60 frames come to one frame in four.
        EXPECT_TRUE(turn.x == 0 || turn.y == 0) << frame;
        jolts += turn != Vector2{};
    }
    EXPECT_NEAR(jolts, 15, 1);
}

TEST(Halo, SendsAPulseFromATermToTheBoxEveryTwoSeconds) {
    SceneryTable table{With(&LevelPrototype::m_FxDrawBox, "x + a = c")};
    const auto waitForNewTrail = [&] {
        const Ref<FxBoxTrail> last = Scenes::FindComponent<FxBoxTrail>();
        // The old trail has to be gone before a new one counts, otherwise the trail already on its
        // way would be found at once. On the first call there may be no old trail, and then the
        // first to appear will do.
        EXPECT_TRUE(table.Bench().RunUntil([&] { return !last && Scenes::FindComponent<FxBoxTrail>(); }));
        return Time::Now();
    };
    const auto wayLeft = [&] {
        const auto corners = table.Drawn("Ribbon").at(0).triangles;
        // The most opaque corner of the ribbon marks where the pulse is, so its distance from the
        // box shrinks as the pulse travels.
        const auto brightest = std::ranges::max(corners, {}, [](const ScreenVertex& corner) { return corner.color.a; });
        return Distance(brightest.position, table.At("x"));
    };
    const float first = waitForNewTrail();
    // Both measurements, at 0.3 and 1.6 seconds, fall within the two seconds before the next
    // pulse, so they follow the same trail.
    table.Bench().RunFor(0.3f);
    const float early = wayLeft();
    table.Bench().RunFor(1.3f);
    EXPECT_LT(wayLeft(), early - 10);
    EXPECT_NEAR(waitForNewTrail() - first, 2, 0.05f);

    FxBoxTrail& trail = *Scenes::FindComponent<FxBoxTrail>();
    table.Bench().RunFor(0.2f);
    // Either switch alone must hide the ribbon within one frame, and bring the same trail back
    // when it is set again.
    for (const auto show : {&FxBoxTrail::ShowTrail, &FxBoxTrail::ShowFx}) {
        (trail.*show)(false);
        table.Bench().RunFrames();
        EXPECT_FALSE(table.Shows("Ribbon"));
        (trail.*show)(true);
        table.Bench().RunFor(0.2f);
        EXPECT_TRUE(table.Shows("Ribbon"));
    }

    // Here the box has no other term on its side to send a pulse. Five seconds would have covered
    // two of the two-second intervals.
    table.Start(With(&LevelPrototype::m_FxDrawBox, "x = a + c"));
    EXPECT_FALSE(table.Bench().RunUntil([&] { return table.Shows("Anims/FxBoxTrail/Ribbon"); }, 5));
}

TEST(BoxEffects, FollowTheBoxesThroughMovesUndoAndRestart) {
    // With switches on a single effect, so this level sets two by hand: the halo and the sparks
    // must keep the same count as boxes come and go.
    LevelText level{.equation = "x + -x + x = a", .rules = "XMinusX", .adjust = [](LevelPrototype& prototype) {
                        prototype.m_FxDrawBox = prototype.m_FxDrawXParticles = true;
                    }};
    SceneryTable table{level};
    const auto expectOnEachOf = [&](long boxes) {
        table.Bench().RunFor(0.2f);
        EXPECT_EQ(std::ssize(table.Drawn("Halo1")), boxes);
        // The whole scene is searched, so this also fails if a removed box leaves its sparks
        // playing.
        EXPECT_EQ(std::ranges::count_if(Scenes::FindComponents<ParticleSystem>(), &ParticleSystem::IsPlaying), boxes);
    };
    expectOnEachOf(3);
    // The dragged x and the -x cancel, which leaves one box of three; undoing the move must give
    // both their effects back.
    table.Drag("x", "-x");
    expectOnEachOf(1);
    table.Undo();
    expectOnEachOf(3);

    table.Begin(With(&LevelPrototype::m_FxShowChains, "x = a"));
    expectOnEachOf(0);
}

TEST(Sparks, AreWarmByDayAndCoolAtNight) {
    for (const BenchSettings screen : {BenchSettings{}, kWideScreen}) {
        SceneryTable table{{.equation = "x + 3 = 5 + -x",
                            .inLine = true,
                            .style = equation::CardType::Letter,
                            .adjust =
                                [](LevelPrototype& level) {
                                    level.m_FxDrawXParticles = true;
                                    level.m_BackgroundImage = "FondMaths";
                                }},
                           screen};
        table.FilmFor("Sparks", 3);
        const auto sparks = table.Drawn("Spark");
        EXPECT_GT(sparks.size(), 15u);
        const float zoom = static_cast<float>(screen.width) / 1024;
        for (const DrawCommand& spark : sparks) {
            // The colour tells which box a spark belongs to: strong red must lie near x, anything
            // else near -x. The distance is measured in layout units, so 140 means the same on
            // both screens.
            EXPECT_LT(Distance(spark.Center() / zoom, table.At(spark.color.r > 0.5f ? "x" : "-x")), 140);
        }
    }
}

TEST(Sparks, AreAsLargeAfterAResizeAsFromTheStart) {
    const LevelText level = With(&LevelPrototype::m_FxDrawXParticles, "x + a = b");
    const auto size = [] { return SceneObject::Find("Sparks")->GetComponent<ParticleSystem>()->m_Settings.size.max; };
    // The first table lives only inside this lambda and is gone when it returns, so the later
    // search for Sparks by name cannot meet the wide screen's object.
    const float wide = [&] {
        const SceneryTable table{level, kWideScreen};
        return size();
    }();
    SceneryTable table{level};
    EXPECT_LT(size(), wide);
    table.Bench().Resize(kWideScreen.width, kWideScreen.height);
    table.Bench().RunFrames(2);
    EXPECT_FLOAT_EQ(size(), wide);
}

TEST(Sparks, OfABoxThatAnUndoBringsBackHaveFollowedTheResizeToo) {
    SceneryTable table{With(&LevelPrototype::m_FxDrawXParticles, "x + -x + x = a", "XMinusX")};
    table.Drag("x", "-x");
    // At this moment two of the three boxes are off the board. Sizes corrected only for the boxes
    // in play would leave these two too small after the undo.
    table.Bench().Resize(kWideScreen.width, kWideScreen.height);
    table.Bench().RunFrames(2);
    table.Undo();
    std::vector<float> sizes;
    // Systems that are not playing are skipped, so the count of 3 shows that the returned boxes
    // spark again before their sizes are compared.
    for (const ParticleSystem* sparks : Scenes::FindComponents<ParticleSystem>()) {
        if (sparks->IsPlaying()) sizes.push_back(sparks->m_Settings.size.max);
    }
    EXPECT_EQ(sizes.size(), 3U);
    EXPECT_THAT(sizes, testing::Each(testing::FloatEq(sizes.front())));
}

TEST(Eyes, LookOutOfAPictureBoxAfterEighteenSecondsAndGoAgain) {
    using enum equation::CardType;
    for (const auto& [equation, style, folder] :
         {std::tuple{"x = a", Pokemon, "Anims/animCarteCaisseYeux"},
          std::tuple{"-x = a", Pokemon, "Anims/animCarteCaisseYeuxNeg"}, std::tuple{"x = a", Letter, ""}}) {
        SceneryTable table{{.equation = equation, .style = style}};
        const auto* box = equation::Cast<equation::CardElementString>(table.Level().m_LCardX.at(0));
        // The box holds a draw action just while the eyes look out. The limit of 20 seconds
        // together with the lower bound of 17.9 below brackets the eighteen, and a letter box must
        // let the whole time pass without one.
        const bool hasLooked = table.Bench().RunUntil([&] { return box->m_ActionDraw != nullptr; }, 20);
        ASSERT_EQ(hasLooked, style == Pokemon);
        if (!hasLooked) continue;

        EXPECT_GT(table.Level().timer.GetCurrentTimeSinceStart(), 17.9f);
        EXPECT_TRUE(table.Shows(std::string{folder} + "/caisseEye_0001"));
        // The pictures run from 0001 to 0014. Shortly after the last one the box must have dropped
        // the action and so draw itself again.
        EXPECT_TRUE(table.Bench().RunUntil([&] { return table.Shows(std::string{folder} + "/caisseEye_0014"); }));
        table.Bench().RunFor(0.15f);
        EXPECT_FALSE(box->m_ActionDraw);
    }
}

TEST(WinRadar, StopsShortAndTurnsRedAtABlock) {
    SceneryTable table{{"x = a"}};
    const Vector2 box = table.At("x");
    const auto radar = std::make_shared<ActionRadar>();
    radar->SetCardCenter(table.CardAt("x"));
    // The block's nearest corners are 40 across and 30 down from the box, hence 50 away. That is
    // the reach expected while the sweep passes over it, not the 30 to its near edge.
    radar->SetLBlock(std::array{Rect::At(box + Vector2{-40, 30}, {80, 10})});
    table.Level().Actions().Add(radar);
    const auto isRed = [&] { return SweepCorners(table).at(0).color.g < 0.5f; };
    table.TakeSounds();
    const auto reachAfter = [&](float seconds) {
        table.Bench().RunFor(seconds);
        float reach = 0;
        for (const ScreenVertex& corner : SweepCorners(table)) reach = std::max(reach, Distance(corner.position, box));
        return reach;
    };
    EXPECT_NEAR(reachAfter(0.7f), 50, 2);
    EXPECT_TRUE(isRed());
    // By 1.5 seconds the sweep has passed the block, so it reaches far out again and loses its
    // red. The block has caused a single click on the way.
    EXPECT_GT(reachAfter(0.8f), 100);
    EXPECT_FALSE(isRed());
    EXPECT_EQ(table.TakeSounds(), Sounds{"click_sound"});
}

TEST(WinRadar, KnowsWhatLiesAroundAPlace) {
    SceneryTable table{{"x = a"}};
    const Rect board = table.Level().board.m_RectBoard1;
    // A card that lies on both sides of 180 degrees.
    AngleBlock block;
    // The angles are 170, 190 and 185 once the negative ones are carried past 180, so the block
    // covers 170 to 190 and not the long way round through 0. The nearest of the three distances,
    // 40, becomes the block's. EndAngle closes the list before Contains is asked.
    block.SetFirstAngle(170, 50);
    block.AddAngle(-170, 40);
    block.AddAngle(-175, 60);
    block.EndAngle();
    EXPECT_EQ(block.m_Dist, 40);
    for (const auto& [degrees, isInside] :
         {std::pair{175.0f, true}, {-175.0f, true}, {185.0f, true}, {165.0f, false}, {0.0f, false}}) {
        EXPECT_EQ(block.Contains(degrees), isInside) << degrees;
    }

    ActionRadar radar;
    radar.SetCenter(board.Center());
    const Vector2 centre = radar.m_Center;
    // Angles grow from the right towards larger y, so a point straight below the centre is at a
    // quarter turn. GetAngle answers in radians, whereas GetDistFromBoardRect takes degrees.
    EXPECT_FLOAT_EQ(radar.GetAngle(centre.x, centre.y + 3), kPi / 2);
    EXPECT_FLOAT_EQ(radar.GetDist(centre.x + 3, centre.y - 4), 5);
    EXPECT_NEAR(radar.GetDistFromBoardRect(180), board.width / 2, 0.1f);
    EXPECT_NEAR(radar.GetDistFromBoardRect(90), board.height / 2, 0.1f);
    // Towards a corner the reach must stay well short of the corner itself, under three quarters
    // of the half diagonal.
    EXPECT_LT(radar.GetDistFromBoardRect(45), Vector2(board.width / 2, board.height / 2).Magnitude() * 0.75f);

    const Image beam = ActionRadar::CreateTextureByHandAndSaveIt()->Pixels();
    // One error that names Radar.png is expected from this call, and the texture has to be
    // returned all the same.
    EXPECT_THAT(table.Bench().TakeErrors(), testing::ElementsAre(testing::HasSubstr("Radar.png")));
    EXPECT_NEAR(beam.GetPixel(149, 74).a, 1, 0.01f) << "brightest along its lower edge";
    // Along the right end the opacity falls evenly with the row: full at 74, half at 37.
    EXPECT_NEAR(beam.GetPixel(149, 37).a, 0.5f, 0.02f);
    EXPECT_EQ(beam.GetPixel(20, 37).a, 0) << "pointed at the centre";
}

TEST(HintRadar, TurnsRedWithOneClickOverEachOtherCardOfTheSide) {
    for (const BenchSettings screen : {BenchSettings{}, kWideScreen}) {
        // The card to the left of the box lies where the angles wrap around.
        SceneryTable table{{"a + x + b = c + d"}, screen};
        table.Bench().PressKey(Key::R);
        EXPECT_TRUE(SweepCorners(table).empty()) << "it is an option";

        gui::AppStatusManager::m_ShowRadarWhenWrong = true;
        table.TakeSounds();
        table.Bench().PressKey(Key::R);
        table.FilmFor("HintRadar", 1.8f);
        const Vector2 box = table.At("x");
        const float zoom = static_cast<float>(screen.width) / 1024;
        bool isRedOverA = false;
        for (const ScreenVertex& corner : SweepCorners(table)) {
            const Vector2 point = corner.position / zoom;
            EXPECT_TRUE(table.Level().board.m_RectBoard1.Grown(21).Contains(point)) << point;
            // A dot product above 0.995 means within about 6 degrees of the direction to a. Among
            // the corners that qualify, the last one decides the colour.
            const bool pointsAtA = Dot((point - box).Normalized(), (table.At("a") - box).Normalized()) > 0.995f;
            if (pointsAtA) isRedOverA = corner.color.g < 0.5f;
        }
        EXPECT_TRUE(isRedOverA);
        // The first sound is the sweep's own. The two clicks are for a and b; c and d lie on the
        // other side and add none.
        EXPECT_EQ(table.TakeSounds(), (Sounds{"ParticleWizz", "click_sound", "click_sound"}));

        table.Bench().RunFor(0.4f);
        EXPECT_TRUE(SweepCorners(table).empty());
    }
}

TEST(HintRadar, ComesByItselfSixMovesOverTheBestAtMostEveryThirtySeconds) {
    SceneryTable table{{"x + a = b"}};
    gui::AppStatusManager::m_ShowRadarWhenWrong = true;
    // Emptying the sounds first makes each count cover its own stretch of time.
    const auto sweepsWithin = [&](float seconds) {
        table.TakeSounds();
        table.Bench().RunFor(seconds);
        return std::ranges::count(table.TakeSounds(), "ParticleWizz");
    };
    for (int move = 0; move < 5; ++move) RunningLevel::AddAMove();
    EXPECT_EQ(sweepsWithin(31), 0);
    RunningLevel::AddAMove();
    // One sweep comes within 29 seconds of the sixth move, and the next falls in the two seconds
    // after that, around the thirty-second mark. Five moves brought none in 31 seconds.
    EXPECT_EQ(sweepsWithin(29), 1);
    EXPECT_EQ(sweepsWithin(2), 1);
}

TEST(WonBox, MaySwingTheSparksAroundItself) {
    for (const bool isAsked : {false, true}) {
        ActionAnimX win{false};
        // The wish is set before the action starts. Afterwards EndAction has to stop the sparks at
        // once, with no frame run in between.
        win.m_UseParticleWizz = isAsked;
        SceneryTable table{{"x = a"}};
        RunBesideActions(table, win);
        table.Bench().RunFor(0.5f);
        const auto* sparks = SceneObject::Find(SceneryName::kWinSparks)->GetComponent<ParticleSystem>();
        EXPECT_EQ(sparks->IsPlaying(), isAsked);
        win.EndAction();
        EXPECT_FALSE(sparks->IsPlaying());
    }
}

TEST(WonBox, ItsHaloSwellsAndGoesWhileTheRadarSweeps) {
    for (const BenchSettings screen : {BenchSettings{}, kWideScreen}) {
        ActionAnimX win{true};
        SceneryTable table{With(&LevelPrototype::m_FxDrawBox, "x = a"), screen};
        table.Bench().RunFor(5);
        // The rest width is taken after five seconds, when the halo has finished fading in; the
        // swelling from 2.1 to 2.4 card widths is then checked as a ratio, which needs no zoom.
        const float restWidth = table.Drawn("Halo1").at(0).rect.width;
        RunBesideActions(table, win);

        table.Bench().RunFor(1.5f);
        EXPECT_NEAR(table.Drawn("Halo1").at(0).rect.width / restWidth, 2.4f / 2.1f, 0.01f);
        EXPECT_NEAR(table.Drawn("Halo1").at(0).color.a, 0.5f, 0.02f);
        const Vector2 front = SweepCorners(table).at(5).position - table.Drawn("Halo1").at(0).Center();
        // With y growing downwards, -90 degrees points up. Three quarters of a turn in 1.5 seconds
        // makes two seconds for a whole one, so the sweep must be gone by the check at 2.6.
        EXPECT_NEAR(std::atan2(front.y, front.x) * kRadToDeg, -90, 4) << "three quarters of a turn";

        table.FilmFor("WonBox", 1.1f);
        EXPECT_FALSE(table.Shows("Anims/FxBox/Halo1"));
        EXPECT_TRUE(SweepCorners(table).empty());
        win.EndAction();
    }
}

TEST(WonBox, HopsEveryTwoSecondsAndLeavesTheBackgroundWhereItWas) {
    ActionAnimX win{false};
    SceneryTable table{{"x = a"}};
    const Rect rest = table.CardAt("x")->m_WG2;
    const auto backgroundTop = [&] { return table.Drawn("Fond3b").at(0).rect.y; };
    table.TakeSounds();
    RunBesideActions(table, win);

    float highest = rest.y;
    const auto hasLanded = [&] {
        highest = std::min(highest, table.CardAt("x")->m_WG2.y);
        // A landing is noticed by the jolt that it gives the background. The same check records
        // the card's smallest y on the way, which is the top of the hop.
        return backgroundTop() != 0;
    };
    // No landing may come in the first two seconds, and one must come in the 0.7 after them.
    EXPECT_FALSE(table.Bench().RunUntil(hasLanded, 2));
    EXPECT_TRUE(table.Bench().RunUntil(hasLanded, 0.7f));
    EXPECT_NEAR(highest, rest.y - 30, 0.01f);
    EXPECT_EQ(table.TakeSounds(), Sounds{"A_ClickBox"});
    table.Bench().RunFor(0.5f);
    EXPECT_TRUE(IsNear(table.CardAt("x")->m_WG2, rest));

    EXPECT_TRUE(table.Bench().RunUntil(hasLanded, 2.5f));
    // The action is ended while the background is still displaced, which is when it could be left
    // out of place.
    win.EndAction();
    table.Bench().RunFrames();
    EXPECT_EQ(backgroundTop(), 0);
}

}  // namespace
}  // namespace test
