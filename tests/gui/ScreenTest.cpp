/*
 * Checks the arithmetic between window pixels and a standard screen that is 1024 units wide and as
 * high as the window's shape makes it. The sizes live in static state, so the fixture resets it
 * before and after each test, and Window must set the size and then tick before a conversion is
 * checked.
 */
#include <gtest/gtest.h>

#include "engine/core/StaticReset.h"
#include "engine/graphics/Screen.h"
#include "gui/screen/GUIUtility.h"
#include "gui/screen/ScreenManager.h"

namespace gui {
namespace {

using namespace engine;

class StandardScreen : public testing::Test {
protected:
    StandardScreen() { StaticReset::RunAll(); }
    ~StandardScreen() override { StaticReset::RunAll(); }

    static void Window(int width, int height) {
        Screen::SetSize(width, height);
        // The temporary manager suffices because what Tick works out is kept in static members.
        ScreenManager().Tick();
    }
};

TEST_F(StandardScreen, FollowsTheShapeOfTheWindow) {
    // The height is 1024 * height / width: 1920 by 1080 gives 576, and 1280 by 1024 gives 819.2.
    const struct {
        int width, height;
        float standardHeight;
    } cases[] = {{2048, 1536, 768}, {1920, 1080, 576},    {1366, 768, 576},
                 {2560, 1600, 640}, {1280, 1024, 819.2f}, {2340, 1080, 472.61539f}};
    for (const auto& [width, height, standardHeight] : cases) {
        Window(width, height);
        EXPECT_EQ(GUIUtility::IpadScreen().x, 1024);
        EXPECT_FLOAT_EQ(GUIUtility::IpadScreen().y, standardHeight) << width;
        EXPECT_EQ(ScreenManager::ScreenStandard().Size(), GUIUtility::IpadScreen());
    }
}

TEST_F(StandardScreen, ConvertsToPixelsAndBack) {
    Window(1920, 1080);
    EXPECT_EQ(GUIUtility::AdaptToScreenRect({512, 288, 64, 32}), (Rect{960, 540, 120, 60}));
    EXPECT_EQ(GUIUtility::AdaptScreenToIpadR({960, 540, 120, 60}), (Rect{512, 288, 64, 32}));
    EXPECT_EQ(GUIUtility::AdaptToScreenRectKeepRatio({0, 0, 1024, 768}), (Rect{0, 0, 1440, 1080}));
    // Halfway between the scales 1.875 and 1.40625 lies 1.640625, which makes 1680 by 1260; taking
    // a quarter off each side leaves this rectangle.
    EXPECT_EQ(GUIUtility::AdaptToScreenRectInBetween({0, 0, 1024, 768}, 0.5f, 0.25f), (Rect{420, 315, 840, 630}));
    EXPECT_EQ(GUIUtility::ExpandRectAtBottom({10, 20, 30, 40}), (Rect{10, 1000, 30, 60}));
}

TEST_F(StandardScreen, AReplayForcesFourByThreeUntilItEnds) {
    ScreenManager::forceIpadScreen = true;
    Window(1280, 1024);
    // At 4:3 a width of 1280 allows a height of 960, and the 64 pixels left over are split above
    // and below.
    EXPECT_EQ(GUIUtility::GetVisibleScreen(ScreenFit::KeepRatio), (Rect{0, 32, 1280, 960}));
    Window(1920, 1080);
    EXPECT_EQ(GUIUtility::GetZoomScreen(), (Vector2{1.875f, 1.40625f}));
    EXPECT_EQ(GUIUtility::AdaptToScreen({}, ScreenFit::KeepRatio), (Vector2{240, 0}));
    EXPECT_EQ(ScreenManager::ScreenStandardToIpadRatio(), (Vector2{1, 1}));

    ScreenManager::forceIpadScreen = false;
    // The window keeps its size here, so the change of the flag is applied by this call instead of
    // a tick.
    ScreenManager::DetectResolution();
    EXPECT_EQ(ScreenManager::ScreenStandardToIpadRatio(), (Vector2{1, 0.75f}));
}

TEST_F(StandardScreen, AMinimisedWindowKeepsItsLastSize) {
    Window(1920, 1080);
    Window(0, 0);
    // The empty size was ignored, so the scale is still 1.875.
    EXPECT_EQ(GUIUtility::AdaptScreenToIpad({960, 540}), (Vector2{512, 288}));
}

}  // namespace
}  // namespace gui
