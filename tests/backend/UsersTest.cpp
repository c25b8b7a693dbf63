#include <gmock/gmock.h>

#include "backend/http/Extensions.h"
#include "backend/http/WebRequestBuilder.h"
#include "backend/stubs/ScriptableStubs.h"
#include "backend/users/UserServices.h"
#include "engine/core/Time.h"
#include "engine/support/TestBench.h"
#include "engine/support/Thrown.h"
#include "standin/SchoolStandIn.h"
#include "standin/StandIn.h"

namespace {

using namespace backend;
using namespace engine;
using namespace testing;
using framework::CannotAuthenticateException;
using standin::Fault;

template <class T>
int StatusOf(test::TestBench& bench, Task<T> call) {
    return ToNumber(test::Thrown<BackendException>([&] { bench.Await(call); }).StatusCode);
}

TEST(WebRequestBuilder, AHeaderReplacesItsNamesakeAndAnEmptyAnswerIsNoJson) {
    using namespace WebRequestBuilder;
    WebRequest request = BuildRequest("POST", "http://a.test", 3);
    SetHeaders(request, WebHeaders{{"Accept", "old"}, {"Kept", "1"}});
    SetHeaders(SetHeaders(request, std::nullopt), WebHeaders{{"accept", "new"}});
    EXPECT_EQ(request.headers, (WebHeaders{{"Kept", "1"}, {"accept", "new"}}));
    EXPECT_EQ(AppendFormData(request, {{"a", "1&2"}}).body.bytes, "a=1%262");
    EXPECT_EQ(DeserializeJsonResponse<GroupInfo>({.body = R"({"id":"7"})"}).id, "7");
    EXPECT_THROW(DeserializeJsonResponse<GroupInfo>({}), InvalidOperationError);
    EXPECT_TRUE(Extensions::ContainsAll("TCP LISTENING 42", {"42", "LISTENING"}));
    EXPECT_FALSE(Extensions::ContainsAll("TCP listening 42", {"42", "LISTENING"}));
}

TEST(UserInfo, IsEqualByValueAndComesOutOfAStoreAsWhatItWas) {
    EXPECT_EQ(UserStudentInfo("1", "a"), UserStudentInfo("1", "a"));
    EXPECT_NE(UserStudentInfo("1", "a"), UserStudentInfo("1", "b"));
    EXPECT_NE(UserStudentInfo("1"), UserTeacherInfo("1"));

    const auto teacher = std::make_shared<UserTeacherInfo>("1", "", "", "o@school.invalid");
    teacher->SetUserName(" Odile van Hout ");
    EXPECT_EQ(teacher->UserName(), "Odile van");
    EXPECT_EQ(dynamic_cast<UserTeacherInfo&>(*FromJsonText<UserInfoPtr>(ToJsonText(teacher))), *teacher);
}

TEST(ActivityReport, ComesBackAsItWasWrittenAndGetsOverABadDateAndADoubleAchievement) {
    const test::TestBench bench;
    const ActivityReport report{.profileId = "p",
                                .stars = 2,
                                .errorsPerStep = {{0, 3}},
                                .reportedAt = profiles::DateTime::UtcNow(),
                                .achievements = {{"z", true}, {"a", false}}};
    EXPECT_EQ(FromJsonText<ActivityReport>(ToJsonText(report)), report);
    EXPECT_THAT(bench.Logs(), IsEmpty());

    const auto odd = FromJsonText<ActivityReport>(R"({"serializableReportedAt": "soon", "serializableAchievements": [
        {"achievementName": "a", "completed": true}, {"achievementName": "a", "completed": false}]})");
    EXPECT_EQ(odd.reportedAt, profiles::DateTime::Now());
    EXPECT_THAT(odd.achievements, ElementsAre(FieldsAre("a", false)));
    EXPECT_THAT(bench.Logs(),
                ElementsAre(Field(&LogEntry::message, StartsWith("Impossible to parse date, string: soon"))));
}

struct UserBackend : Test {
    UserBackend() {
        world.Add<standin::SchoolStandIn>();
        bench.Serve(std::ref(world));
        for (BackendService* service : std::vector<BackendService*>{&students, &teachers, &groups, &tokens}) {
            service->SetAuthenticator(&login);
        }
        LogIn("teacher-odile");
    }

    void LogIn(const std::string& user) { login.SetAuthToken(world.GetTokens().Issue(user)); }
    const WebRequest& Sent() const { return bench.Requests().back(); }

    standin::StandIn world;
    test::TestBench bench;
    AuthenticatorStub login;
    framework::JsonSerializor json;
    UserStudentService students{"http://school.test", json};
    UserTeacherService teachers{"http://school.test", json};
    GroupService groups{"http://school.test", json};
    ExternalAuthorizationProviderService tokens{"http://school.test", json};
};

TEST_F(UserBackend, ATeacherEnrolsAndRenamesAStudentAndFetchesTheirToken) {
    EXPECT_EQ(bench.Await(teachers.GetUserInfo({}))->UserName(), "Odile Varnhout");
    EXPECT_THAT(bench.Await(groups.GetGroupsInfo({})), SizeIs(2));
    EXPECT_EQ(StatusOf(bench, students.GetStudent("student-ylva", {})), 403);

    bench.Await(groups.AddStudentToGroup("student-ylva", "class-wrens", {}));
    EXPECT_EQ(Sent().Describe(), "POST http://school.test/api/v2/groups/class-wrens/profiles");
    EXPECT_EQ(Sent().body.bytes, R"({ "profile_id": "student-ylva" })");
    const UserStudentInfo renamed("student-ylva", "Ylva B");
    EXPECT_EQ(*bench.Await(students.UpdateStudent(renamed, {})), renamed);
    EXPECT_EQ(Sent().body.bytes, R"({"id":"student-ylva","identifier":"Ylva B"})");
    EXPECT_EQ(Sent().body.contentType, "application/json");
    EXPECT_EQ(bench.Await(groups.GetGroupInfo("class-wrens", {})),
              (GroupInfo{"class-wrens", "Wrens", "WREN4", {renamed}}));

    login.SetAuthToken(bench.Await(tokens.GetAuthorizationToken("student-ylva", {})));
    EXPECT_EQ(*bench.Await(students.GetUserInfo({})), renamed);
}

TEST_F(UserBackend, AStudentJoinsByCodeAndAWrongCodeIsNotFoundWhateverItHolds) {
    LogIn("student-ylva");
    EXPECT_THAT(bench.Await(groups.JoinGroup("OTTER", {})).profiles, SizeIs(3));
    EXPECT_EQ(StatusOf(bench, groups.JoinGroup(R"(a"b\)", {})), 404);
    EXPECT_EQ(Sent().body.bytes, R"({ "group_code": "a\"b\\" })");
}

TEST_F(UserBackend, NoIdChangesTheRequest) {
    for (const char* id : {"", ".", ".."}) EXPECT_THROW(bench.Await(students.GetStudent(id, {})), ArgumentError);
    EXPECT_THAT(bench.Requests(), IsEmpty());
    EXPECT_EQ(StatusOf(bench, groups.GetGroupInfo("../users/me?x#", {})), 404);
    EXPECT_EQ(Sent().url, "http://school.test/api/v2/groups/..%2Fusers%2Fme%3Fx%23");
}

TEST_F(UserBackend, NothingIsSentWithoutALogin) {
    const auto ask = [&] { bench.Await(teachers.GetUserInfo({})); };
    login.canAuthenticate = false;
    EXPECT_THAT(ask, ThrowsMessage<CannotAuthenticateException>(StrEq("Authentication is not ready")));
    teachers.SetAuthenticator(nullptr);
    EXPECT_THAT(ask, ThrowsMessage<CannotAuthenticateException>(StrEq("Authenticator is null")));
    EXPECT_THAT(bench.Requests(), IsEmpty());
}

TEST_F(UserBackend, EachFailureIsOfItsOwnKind) {
    const auto ask = [&] { bench.Await(groups.GetGroupsInfo({}), 11); };
    world.Spoil({.status = 418});
    EXPECT_EQ(StatusOf(bench, groups.GetGroupsInfo({})), 418);
    world.Spoil({.kind = Fault::Kind::CutShort});
    EXPECT_THROW(ask(), BackendException);
    for (const Fault::Kind kind : {Fault::Kind::Gone, Fault::Kind::Stall}) {
        world.Spoil({.kind = kind});
        EXPECT_THAT(ask, ThrowsMessage<BackendNetworkException>(StartsWith("Network Error: ")));
    }
    world.Spoil({.status = 200, .body = "<html>"});
    EXPECT_THROW(ask(), FormatError);
    EXPECT_THAT(bench.TakeErrors(), Not(IsEmpty()));

    CancellationSource source;
    const auto call = groups.GetGroupsInfo(source.Token());
    source.Cancel();
    EXPECT_THROW(bench.Await(call), OperationCancelled);
}

// Each user's token is their id.
struct OfflineBackend : Test {
    void LogIn(const std::string& user) { login.SetAuthToken(Secret(user)); }

    test::TestBench bench;
    BackendScriptableStub data = FromJsonText<BackendScriptableStub>(R"({"stub": {
        "students": [{"user": {"id": "ada", "identifier": "Ada"}, "AuthorizationToken": "ada"},
                     {"user": {"id": "bo", "identifier": "Bo"}, "AuthorizationToken": "bo"}],
        "teachers": [{"user": {"id": "tea"}, "AuthorizationToken": "tea"},
                     {"user": {"id": "other"}, "AuthorizationToken": "other"}],
        "groups": [{"id": "g", "name": "Geese", "code": "HONK", "teachers": ["tea"], "students": ["gone", "bo"]}]}})");
    AuthenticatorScriptableStub login;
    ScriptableNetworkStub network;
    UserStudentServiceStub students{data, &login, &network};
    UserTeacherServiceStub teachers{data, &login, &network};
    GroupServiceStub groups{data, &login, &network};
    ActivityReportServiceStub reports{data, &login, &network};
};

TEST_F(OfflineBackend, RefusesByRoleAndMembership) {
    LogIn("nobody");
    EXPECT_EQ(StatusOf(bench, groups.GetGroupsInfo({})), 401);
    EXPECT_EQ(StatusOf(bench, students.GetUserInfo({})), 404);
    LogIn("ada");
    EXPECT_EQ(StatusOf(bench, groups.JoinGroup("QUACK", {})), 401);
    EXPECT_EQ(StatusOf(bench, groups.AddStudentToGroup("ada", "g", {})), 403);
    EXPECT_EQ(StatusOf(bench, students.UpdateStudent(UserStudentInfo("ada", "Queen"), {})), 403);
    EXPECT_EQ(bench.Await(teachers.GetUserInfo({})), nullptr);
    LogIn("other");
    EXPECT_EQ(StatusOf(bench, groups.GetGroupInfo("g", {})), 403);
    EXPECT_EQ(StatusOf(bench, groups.GetGroupInfo("none", {})), 404);
    EXPECT_EQ(StatusOf(bench, groups.AddStudentToGroup("ada", "g", {})), 401);
    EXPECT_THAT(bench.Await(groups.GetGroupsInfo({})), IsEmpty());
    LogIn("tea");
    EXPECT_EQ(StatusOf(bench, groups.JoinGroup("HONK", {})), 403);
    EXPECT_EQ(StatusOf(bench, groups.AddStudentToGroup("gone", "g", {})), 404);
    EXPECT_EQ(StatusOf(bench, students.GetStudent("gone", {})), 404);
}

TEST_F(OfflineBackend, ChangesLastAndTheLoginsOwnAuthenticatorPlaysNoPart) {
    groups.SetAuthenticator(nullptr);
    LogIn("ada");
    bench.Await(groups.JoinGroup("HONK", {}));
    LogIn("tea");
    bench.Await(groups.AddStudentToGroup("ada", "g", {}));
    bench.Await(students.UpdateStudent(UserStudentInfo("bo", "Bodil"), {}));
    EXPECT_THAT(data.Groups().at(0).students, ElementsAre("gone", "bo", "ada"));
    LogIn("bo");
    EXPECT_THAT(
        bench.Await(groups.GetGroupsInfo({})),
        ElementsAre(GroupInfo{"g", "Geese", "HONK", {UserStudentInfo("ada", "Ada"), UserStudentInfo("bo", "Bodil")}}));
}

TEST_F(OfflineBackend, TakesItsTimeAndFailsAsItIsTold) {
    const auto publish = [&] { return reports.PublishActivityReport({}, {}); };
    const float start = Time::Now();
    EXPECT_TRUE(bench.Await(publish()));
    EXPECT_NEAR(Time::Now() - start, 0.5f, 0.04f);
    data.SetInternalServerError(true);
    EXPECT_FALSE(bench.Await(publish()));
    network.SetNetworkError(true);
    EXPECT_THROW(bench.Await(publish()), BackendNetworkException);
    network.stub.internalError = true;
    EXPECT_EQ(StatusOf(bench, publish()), 500);
    login.stub.canAuthenticate = false;
    EXPECT_THROW(publish().Result(), CannotAuthenticateException);
}

}  // namespace
