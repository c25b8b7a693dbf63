/*
 * Checks when AndroidLowProfile hides the system bars, against a FakeJava that answers calls and
 * records them as text. StartOn sets the Android level, starts the component and runs frames; the
 * tests then fire focus and pause events and count the recorded calls.
 */
#include "shell/root/AndroidLowProfile.h"

#include <gmock/gmock.h>

#include "engine/app/Application.h"
#include "engine/scene/SceneObject.h"
#include "engine/support/FakeJava.h"
#include "engine/support/TestBench.h"

namespace test {
namespace {

using namespace engine;

constexpr const char* kRegister = "com.ozralabs.util.ViewUtil.register(getDecorView)";
constexpr const char* kHideBars = "com.ozralabs.util.ViewUtil.setImmersiveModeSticky(getDecorView)";

class LowProfile : public testing::Test {
protected:
    void StartOn(int level) {
        java->answers["SDK_INT"] = [level] { return JavaValue(level); };
        services.BindInstance(java).As<JavaBridge>();
        // Inject takes the bridge from the container, so the answers and the binding have to be in
        // place first.
        SceneObject::Create("LowProfile").AddComponent<shell::AndroidLowProfile>().Inject(services);
        bench.RunFrames();
    }

    auto Count(const char* call) const { return std::ranges::count(java->calls, call); }

    std::shared_ptr<FakeJava> java = std::make_shared<FakeJava>();
    Container services;
    TestBench bench;
};

TEST_F(LowProfile, AnOldAndroidIsLeftAlone) {
    StartOn(10);
    EXPECT_THAT(java->calls, testing::ElementsAre("android.os.Build$VERSION.SDK_INT"));
}

TEST_F(LowProfile, TheBarsGoAtTheStartAndAtEveryReturnButNotDuringAPause) {
    StartOn(30);
    EXPECT_THAT(java->calls,
                testing::ElementsAre(testing::_, "activity.runOnUiThread(runnable)", "activity.getWindow()",
                                     "getWindow.getDecorView()", kRegister, kHideBars));
    Application::FocusChanged()(false);
    Application::PauseChanged()(true);
    Application::FocusChanged()(true);
    // Focus that comes back during the pause adds nothing to the 1 call from the start; the end of
    // the pause and the next focus add one each, hence 3 below.
    EXPECT_EQ(Count(kHideBars), 1);
    Application::PauseChanged()(false);
    Application::FocusChanged()(true);
    EXPECT_EQ(Count(kHideBars), 3);
    EXPECT_EQ(Count(kRegister), 1);
}

TEST_F(LowProfile, AfterAFailureNothingIsHeldAndTheNextReturnTriesAgain) {
    java->answers["register"] = []() -> JavaValue { throw JavaError("no view"); };
    StartOn(30);
    EXPECT_THAT(bench.TakeErrors(), testing::SizeIs(1));
    EXPECT_EQ(java->objectsHeld, 0);

    java->answers.erase("register");
    Application::FocusChanged()(true);
    // The failed try counts as well, so two registrations stand against one hiding of the bars.
    EXPECT_EQ(Count(kRegister), 2);
    EXPECT_EQ(Count(kHideBars), 1);
}

}  // namespace
}  // namespace test
