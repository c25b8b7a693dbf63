// A login's token runs out during a lesson, and nobody notices.

#include <gmock/gmock.h>

#include "backend/http/BackendErrors.h"
#include "backend/oauth/OAuthenticator.h"
#include "backend/support/LoginDevice.h"
#include "engine/core/Time.h"
#include "engine/support/Thrown.h"
#include "engine/tasks/Combine.h"
#include "standin/AccountStandIn.h"
#include "standin/SchoolStandIn.h"
#include "standin/StandIn.h"

namespace {

using namespace backend;
using namespace engine;
using namespace std::chrono_literals;
using standin::Fault;
using testing::ElementsAre;

constexpr char kMira[] = "student-mira";
constexpr char kYlva[] = "student-ylva";
constexpr char kSchool[] = "https://school.test";

class Renewal : public testing::Test {
protected:
    Renewal() {
        world.Add<standin::AccountStandIn>();
        world.Add<standin::SchoolStandIn>();
        // Passed by reference, so that faults a test later adds to world reach the answers the
        // bench gives. A copy would never see them.
        bench.Serve(std::ref(world));
        for (BackendService* service : std::vector<BackendService*>{&students, &groups, &tokens}) {
            service->SetAuthenticator(&login);
        }
        // Has to come before LogIn(), as it sets the lifetime of the tokens handed out from here
        // on. LetTheTokenRunOut() moves the clock 120 seconds, past these 60.
        world({.method = "PUT", .url = std::string(kSchool) + "/stand-in/tokens?seconds=60"});
        LogIn(kMira);
    }

    void LogIn(const std::string& user) {
        const Task<UserInfoPtr> entry = device.Session().Login({});
        device.Visit(world({.url = device.pages.back() + "&user=" + user}).headers.Find("Location").value());
        bench.Await(entry);
        // Leaves the login's own requests out of the next Sent().
        sent = bench.Requests().size();
    }
    void LetTheTokenRunOut() { Time::SetUtcNow(Time::UtcNow() + 2min); }
    // Since the last question, as "POST /oauth/token".
    std::vector<std::string> Sent() {
        std::vector<std::string> list;
        for (; sent < bench.Requests().size(); ++sent) {
            const WebRequest& request = bench.Requests()[sent];
            list.push_back(request.method + " " + request.url.substr(std::size(kSchool) - 1));
        }
        return list;
    }

    test::TestBench bench;
    standin::StandIn world;
    test::LoginDevice device{bench,
                             {.authorizationEndpoint = "https://school.test/oauth/authorize",
                              .tokenEndpoint = "https://school.test/oauth/token",
                              .clientId = "game"},
                             kSchool};
    OAuthenticator login{&device.Manager()};
    framework::JsonSerializor json;
    UserStudentService students{kSchool, json};
    GroupService groups{kSchool, json};
    ExternalAuthorizationProviderService tokens{kSchool, json};
    std::size_t sent = 0;
};

TEST_F(Renewal, EachCallInTheUsersNameRenewsALoginThatHasRunOut) {
    // Kept as functions, not as started tasks: each call must begin after its own move of the
    // clock.
    const std::function<AnyTask()> calls[] = {
        [&]() -> AnyTask { return students.GetUserInfo({}); },
        [&]() -> AnyTask { return students.GetStudent(kMira, {}); },
        [&] { return students.UpdateStudent(UserStudentInfo(kMira, "Mira B"), {}); },
        [&]() -> AnyTask { return groups.GetGroupsInfo({}); },
        [&]() -> AnyTask { return groups.JoinGroup("WREN4", {}); },
        [&]() -> AnyTask { return tokens.GetAuthorizationToken(kMira, {}); },
    };
    for (const auto& call : calls) {
        LetTheTokenRunOut();
        EXPECT_FALSE(bench.Await(FailureOf(call())));
        const std::vector<std::string> requests = Sent();
        // One renewal, then the call itself. A call that first went out with the old token would
        // make three: refused, renewed, repeated.
        EXPECT_EQ(requests.size(), 2u) << requests.back();
        EXPECT_EQ(requests.front(), "POST /oauth/token") << requests.back();
    }
}

TEST_F(Renewal, OneRenewalIsForAllWhoeversClockIsRight) {
    const auto askTwice = [&] { bench.Await(WhenAll({groups.GetGroupsInfo({}), students.GetUserInfo({})})); };
    LetTheTokenRunOut();
    askTwice();
    EXPECT_EQ(std::ranges::count(Sent(), "POST /oauth/token"), 1);

    // The clocks go back, and it seems good for another hour.
    device.Manager().CurrentToken()->expires_in += 3 * 3600;
    // Only the device's copy was lengthened. Two minutes on, it still counts 60 + 10800 - 120 =
    // 10740 seconds left, while the server's 60 are over. The renewal must therefore come from the
    // server's refusal, and again only once for both calls.
    LetTheTokenRunOut();
    EXPECT_FALSE(device.Session().SessionExpired());
    askTwice();
    EXPECT_EQ(std::ranges::count(Sent(), "POST /oauth/token"), 1);
}

TEST_F(Renewal, ALoginThatCannotBeRenewedIsRefusedOnceAndEndsNoSession) {
    // First the device knows by its clock that the token is old. Then the clock stands still, and
    // only the 401 tells it.
    for (const bool isKnown : {true, false}) {
        if (isKnown) LetTheTokenRunOut();
        world.Spoil({.status = 400, .body = R"({"error":"invalid_grant"})", .where = "/oauth/token"});
        world.Spoil({.status = 401, .where = "/api/", .times = 2});
        const auto refusal = test::Thrown<BackendException>([&] { bench.Await(groups.GetGroupsInfo({})); });
        EXPECT_EQ(refusal.StatusCode, HttpStatusCode::Unauthorized);
        EXPECT_EQ(std::ranges::count(Sent(), "POST /oauth/token"), 1);
        EXPECT_EQ(device.UserId(), kMira);
        world.ClearFaults();
        bench.Await(groups.GetGroupsInfo({}));
        // Drops the requests of the recovery, so that the next round counts its own.
        Sent();
    }
}

TEST_F(Renewal, WithoutANetworkItIsTriedAgainLater) {
    for (const Fault::Kind kind : {Fault::Kind::Gone, Fault::Kind::Stall}) {
        LetTheTokenRunOut();
        world.Spoil({.kind = kind, .times = 0});
        EXPECT_THROW(bench.Await(groups.GetGroupsInfo({}), 11), BackendNetworkException);
        // The group request is not sent at all when the renewal before it gets no answer.
        EXPECT_THAT(Sent(), ElementsAre("POST /oauth/token"));
        world.ClearFaults();
        bench.Await(groups.GetGroupsInfo({}));
        Sent();
    }
}

TEST_F(Renewal, NobodyJoinsAClassInTheNextOnesName) {
    for (const bool isKnown : {true, false}) {
        isKnown ? LetTheTokenRunOut() : world.Spoil({.status = 401, .where = "/join"});
        const Task<GroupInfo> late = groups.JoinGroup("WREN4", {});
        const auto next = std::make_shared<AuthorizationToken>(world.GetTokens().Issue(kYlva), 3600, Secret(), "", "");
        // An unstamped token counts as expired, and Ylva's calls would then start with a renewal.
        next->StampIfUnstamped();
        device.Manager().SetCurrentToken(next);
        // Mira's call was begun before the change of user. It must end as cancelled, since
        // repeating it with the current token would put Ylva in the class. Her empty list of
        // groups shows that it did not.
        EXPECT_THROW(bench.Await(late), OperationCancelled);
        EXPECT_THAT(bench.Await(groups.GetGroupsInfo({})), testing::IsEmpty());
        LogIn(kMira);
    }
}

}  // namespace
