/*
 * Checks how a child's name and classes are brought in step with the backend, for a teacher and
 * for a student who is logged in. The fixture joins stubs for backend, network and login to one
 * real synchronizer and a real profile list. Names going out are collected in sent, names
 * announced by the list in updates, and the tests tell the direction of a change by comparing the
 * two. A name changed on the device is sent, and one changed in the backend is taken over and
 * announced.
 */
#include <gmock/gmock.h>

#include "accounts/profiles/ProfileExtensions.h"
#include "accounts/profiles/ProfileUserService.h"
#include "accounts/support/FakeUser.h"
#include "accounts/sync/ProfileUserBackendSynchronizer.h"
#include "backend/http/BackendErrors.h"
#include "backend/stubs/ServiceStubs.h"
#include "engine/support/TestBench.h"
#include "profiles/model/ProfileManager.h"

namespace {

using namespace accounts;
using namespace backend;
using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;
using enum profiles::SynchronizationState;

// Notes each name that is sent, also when the backend can't be reached.
class Students : public UserStudentServiceStub {
public:
    using UserStudentServiceStub::UserStudentServiceStub;

    Task<StudentPtr> UpdateStudent(UserStudentInfo student, CancellationToken token) override {
        // Has to come before the call to the stub, which can fail and would then leave no trace of
        // the attempt.
        sent.push_back(student.UserName());
        return UserStudentServiceStub::UpdateStudent(student, token);
    }

    std::vector<std::string> sent;
};

// Ada is in 3A, Bob in 3B; the teacher has both classes. The child is Ada, on the teacher's device.
class StudentRecord : public testing::Test {
protected:
    StudentRecord() {
        backend.students = {{UserStudentInfo("ada", "Ada"), Secret("ada's")},
                            {UserStudentInfo("bob", "Bob"), Secret("bob's")}};
        backend.teachers = {{UserTeacherInfo("eve", "Eve", "Ek", "eve@school.invalid"), Secret("eve's")}};
        backend.groups = {{"a", "3A", "AAAAA", {"eve"}, {"ada"}}, {"b", "3B", "BBBBB", {"eve"}, {"bob"}}};
        // The token decides who is asking: here it is Eve's, and one test swaps it for Ada's.
        authenticator.SetAuthToken(Secret("eve's"));
        list.Add(ada);
        list.onUpdated().Add(bench,
                             [this](const profiles::ProfilePtr& profile) { updates.push_back(profile->Nickname()); });
    }

    // Changes the name and then reports a local change. One test makes the second call alone, to
    // report a change that isn't about the name.
    void Rename(const std::string& name) {
        ada->SetNickname(name);
        ada->InternalUpdate();
    }

    // Runs the bench until the synchronizer is done. A network failure comes back as Faulted,
    // whereas a missing login user is thrown.
    profiles::SynchronizationState Synchronize() { return bench.Await(synchronizer.Synchronize()); }

    std::vector<std::string> Classes() {
        std::vector<std::string> names;
        for (const GroupInfo& group : GetGroups(*ada)) names.push_back(group.name);
        return names;
    }

    test::TestBench bench;
    BackendStub backend;
    NetworkStub network;
    AuthenticatorStub authenticator;
    Students students{backend, &authenticator, &network};
    GroupServiceStub groups{backend, &authenticator, &network};
    test::FakeLogin login;
    test::FakeUserType kind;
    profiles::ProfileManager list{5};
    const profiles::ProfilePtr ada = std::make_shared<profiles::Profile>("ada", "Ada");
    std::vector<std::string> updates;
    // Declared last because it is built from the members above, and so is also the first to be
    // destroyed.
    ProfileUserBackendSynchronizer synchronizer{ada, list, login, kind, students, groups, {}};
};

TEST_F(StudentRecord, ANewNameIsSentOnceAndOneFromTheBackendIsAnnounced) {
    EXPECT_EQ(Synchronize(), Synchronized);
    EXPECT_THAT(Classes(), ElementsAre("3A"));
    Rename("Adele");
    Synchronize();
    Synchronize();
    // Two synchronizations after one renaming send the name once, since after the first both sides
    // agree.
    EXPECT_THAT(students.sent, ElementsAre("Adele"));
    // The child's own renaming is not announced as news from the backend.
    EXPECT_THAT(updates, IsEmpty());

    // Changes the name on the backend's side only, so the device still has Adele when it
    // synchronizes.
    backend.students[0].User()->SetUserName("Ada L");
    // A new picture is no reason to send the old name over the new one.
    ada->InternalUpdate();
    Synchronize();
    EXPECT_EQ(ada->Nickname(), "Ada L");
    EXPECT_THAT(updates, ElementsAre("Ada L"));
    EXPECT_THAT(students.sent, ElementsAre("Adele"));
}

TEST_F(StudentRecord, ANameThatDidNotArriveIsSentAgainUnlessItWasTakenBack) {
    // In the first round the unsent name is kept, in the second it is withdrawn before the network
    // returns.
    for (const bool isTakenBack : {false, true}) {
        ada->SetNickname("Ada");
        backend.students[0].User()->SetUserName("Ada");
        // Brings both sides back to Ada after the previous round. This may itself send a name,
        // which is why sent is cleared afterwards.
        Synchronize();
        students.sent.clear();

        network.SetNetworkError(true);
        Rename("Adele");
        // The failed attempt already counts as one in sent, and the new name stays on the device.
        EXPECT_EQ(Synchronize(), Faulted);
        EXPECT_TRUE(synchronizer.Fault().Find<BackendNetworkException>());
        EXPECT_EQ(ada->Nickname(), "Adele");
        network.SetNetworkError(false);
        if (isTakenBack) Rename("Ada");
        // By now the backend has a newer name as well. Adele is still waiting to be sent and wins;
        // after the return to Ada nothing is waiting, so Ada L is taken over.
        backend.students[0].User()->SetUserName("Ada L");
        EXPECT_EQ(Synchronize(), Synchronized);
        EXPECT_EQ(ada->Nickname(), isTakenBack ? "Ada L" : "Adele");
        // With Adele kept there are two attempts, the failed one and the repeat. Taken back, there
        // is only the failed one.
        EXPECT_EQ(students.sent.size(), isTakenBack ? 1u : 2u);
    }
}

TEST_F(StudentRecord, TheBackendTakesANewNameAndLeavesAllElseToTheWebsite) {
    ProfileUserService service(students);
    ada->SetNickname("Adele");
    EXPECT_EQ(bench.Await(service.Update(ada, {})), ada);
    EXPECT_THAT(students.sent, ElementsAre("Adele"));
    // Creating, deleting and reading are refused with an exception; only Update reaches the
    // students' service.
    EXPECT_THROW(service.Create("Zoe", {}).Result(), InvalidOperationError);
    EXPECT_THROW(service.Delete(ada, {}).Result(), InvalidOperationError);
    EXPECT_THROW(service.Get("ada", {}).Result(), InvalidOperationError);
    EXPECT_THROW(service.GetProfiles({}).Result(), InvalidOperationError);
    network.SetNetworkError(true);
    EXPECT_THROW(bench.Await(service.Update(ada, {})), BackendNetworkException);
}

TEST_F(StudentRecord, AStudentHasTheNameAndAllClassesOfTheLogin) {
    kind.type = UserType::Student;
    authenticator.SetAuthToken(Secret("ada's"));
    // Puts Ada into 3B as well, so that a student with two classes can be told from one with just
    // the first.
    backend.groups[1].students.push_back("ada");
    // No user has been set on the login yet. The synchronization throws, and the name stays as it
    // was.
    EXPECT_THROW(Synchronize(), InvalidOperationError);
    EXPECT_EQ(ada->Nickname(), "Ada");

    // The backend still says Ada, so the Ada L expected below can only come from the login.
    login.user = std::make_shared<UserStudentInfo>("ada", "Ada L");
    EXPECT_EQ(Synchronize(), Synchronized);
    EXPECT_EQ(ada->Nickname(), "Ada L");
    EXPECT_THAT(Classes(), ElementsAre("3A", "3B"));
}

TEST_F(StudentRecord, OneThatHasLeftTheListMeanwhileIsLogged) {
    backend.students[0].User()->SetUserName("Ada L");
    // Starts without waiting, so that the child can be removed while the synchronization is under
    // way.
    const auto running = synchronizer.Synchronize();
    list.Remove(ada);
    bench.Await(running);
    // The message already has the new name: the profile was changed, but the list no longer knows
    // it, so an error is logged and no update announced.
    EXPECT_THAT(bench.TakeErrors(),
                ElementsAre(testing::HasSubstr("BugFix: synchronizing not contained Profile(ada, Ada L)")));
    EXPECT_THAT(updates, IsEmpty());
}

}  // namespace
