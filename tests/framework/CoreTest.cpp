#include <gmock/gmock.h>

#include "engine/app/Application.h"
#include "engine/core/Errors.h"
#include "engine/support/TestBench.h"
#include "framework/core/ApplicationEventManager.h"
#include "framework/core/BuildEnv.h"
#include "framework/core/Result.h"

namespace {

using namespace engine;
using namespace framework;
using namespace testing;

struct Sleeper : IApplicationSleepHandler, IApplicationResumeHandler {
    void OnApplicationSleep() override { ++sleeps; }
    void OnApplicationResume(std::chrono::duration<double> inactivity) override { naps.push_back(inactivity.count()); }

    int sleeps = 0;
    std::vector<double> naps;
};

TEST(ApplicationEventManager, LostFocusAndPauseTogetherAreOneSleep) {
    test::TestBench bench;
    Sleeper kept, removed;
    ApplicationEventManager manager({&kept});
    manager.Initialize();
    manager.Add(removed);
    Application::FocusChanged()(true);
    Application::FocusChanged()(false);
    bench.RunFrameOf(1);
    Application::PauseChanged()(true);
    bench.RunFrameOf(90000.25);
    manager.Remove(removed);
    Application::PauseChanged()(false);
    Application::FocusChanged()(true);

    EXPECT_EQ(kept.sleeps, 1);
    EXPECT_THAT(kept.naps, ElementsAre(90001.25));
    EXPECT_THAT(removed.naps, IsEmpty());
    EXPECT_THAT(bench.Logs(), Contains(Field(&LogEntry::message, "===> resume 1.01:00:01.2500000 of inactivity")));
}

TEST(BuildEnv, AnswersEveryValueAsText) {
    test::TestBench bench;
    EXPECT_THAT(BuildEnv::GetFullVersionNumber().value(), StartsWith(BuildEnv::GetBuildVersion().value()));
    bench.AddResource("BuildEnv.json", R"({"number": 44, "nothing": null})");
    BuildEnv::Refresh();
    EXPECT_EQ(BuildEnv::GetPref("number"), "44");
    EXPECT_EQ(BuildEnv::GetPref("nothing"), std::nullopt);
    EXPECT_THROW(BuildEnv::GetPref("absent"), MissingKeyError);
}

TEST(Result, ZeroIsASuccessAndAnErrorIsNot) {
    const auto describe = [](const Result<int, IOError>& result) {
        return result.Match([](int value) { return std::to_string(value); },
                            [](const IOError& error) { return std::string(error.what()); });
    };
    EXPECT_EQ(describe(0), "0");
    EXPECT_EQ(describe(IOError("full")), "full");
}

}  // namespace
