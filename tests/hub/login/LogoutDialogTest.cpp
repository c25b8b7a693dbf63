// How a parent logs out, and what they are asked when that doesn't work.

#include <gmock/gmock.h>

#include "engine/core/Strings.h"
#include "framework/core/UserCancelled.h"
#include "hub/login/LoginAccessControllerExtensions.h"
#include "hub/support/FamilyDevice.h"
#include "profiles/sync/ProfileSynchronizers.h"

namespace {

using namespace engine;
using namespace hub;
using standin::Fault;

struct Row {
    const char* what;
    LogoutOptions options;
    // How often a request fails, and why: that for the children's progress, if the fault names none.
    int failures;
    Fault fault;
    // The buttons that the parent presses, of the dialogs that come up.
    std::string answers;
    std::string user;
};

const Fault kNoRevocation{.status = 401, .body = R"({"error":"invalid_client"})", .where = "/revoke"};

const Row kRows[] = {
    {"all is well", {}, 0, {}, "Log out", "nobody"},
    {"the parent changes their mind", {}, 0, {}, "(Log out)", "parent-noor"},
    {"the second attempt works", {}, 1, {}, "Log out, Try again", "nobody"},
    {"the parent gives up", {}, 1, {}, "Log out, (Try again)", "parent-noor"},
    {"the connection is lost", {}, 1, {.kind = Fault::Kind::Gone}, "Log out, Try again", "nobody"},
    {"it never works", {}, 2, {}, "Log out, Try again, Log out anyway", "nobody"},
    {"it never works, and progress matters", {}, 2, {}, "Log out, Try again, (Log out anyway)", "parent-noor"},
    {"the server refuses to revoke the login", {}, 1, kNoRevocation, "Log out, (Try again)", "parent-noor"},
    {"it never revokes it", {}, 2, kNoRevocation, "Log out, Try again, Log out anyway", "nobody"},
    {"there is no other way", {.allowedRetries = 0, .allowForceQuit = false}, 1, {}, "Log out, OK", "parent-noor"},
};

class LogoutDialogTest : public testing::TestWithParam<Row> {};

TEST_P(LogoutDialogTest, AsksAsOftenAsItMust) {
    const Row& row = GetParam();
    test::FamilyDevice bench;
    bench.LogIn(bench.kNoor);
    const profiles::ProfilePtr child = bench.Await(bench.Children().SynchronizedCreate("Mira", {}));
    bench.saves[child->Id()] = "Mira's save";
    for (int i = 0; i < row.failures; ++i) {
        Fault fault = row.fault;
        if (fault.where.empty()) fault.where = "family/users/parent-noor/family/" + child->Id();
        // Two synchronisers ask for the child there, and a login has two tokens to revoke.
        fault.times = 2;
        bench.servers.Spoil(fault);
    }

    const Task<> logout = LogoutWithUserDialog(bench.Manager(), "noor@home.invalid", row.options, {});
    for (const std::string& part : Split(row.answers, ',')) {
        const std::string answer(Trim(part));
        ASSERT_TRUE(bench.RunUntil([&] { return bench.parent.QuestionCount() > 0; })) << answer;
        const bool agrees = !answer.starts_with('(');
        EXPECT_EQ(bench.parent.Question().Text("ok"), agrees ? answer : answer.substr(1, answer.size() - 2));
        bench.parent.Answer(agrees);
    }
    ASSERT_TRUE(bench.RunUntil([&] { return logout.IsDone(); }));
    EXPECT_EQ(FindError<framework::UserCancelled>(logout.Failure()) != nullptr, row.answers.ends_with(')'));
    EXPECT_EQ(bench.parent.QuestionCount(), 0);
    EXPECT_EQ(bench.User(), row.user);
    // What isn't in the cloud stays on the device.
    const bool isSent = row.user == "nobody" && !Contains(row.answers, "anyway");
    EXPECT_EQ(bench.saves.size(), isSent ? 0u : 1u);
    bench.TakeErrors();
}

INSTANTIATE_TEST_SUITE_P(, LogoutDialogTest, testing::ValuesIn(kRows),
                         [](const auto& info) { return ReplaceAll(ReplaceAll(info.param.what, " ", "_"), ",", ""); });

}  // namespace
