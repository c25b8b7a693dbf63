#include "accounts/install/OfflineSchool.h"

namespace accounts {

using namespace backend;
using namespace engine;

namespace {

// Who logs in is known by these to nobody but this school.
constexpr const char* kStudent = "offline-student";
constexpr const char* kTeacher = "offline-teacher";
constexpr const char* kParent = "offline-parent";

const char* TokenOf(UserType userType) {
    switch (userType) {
    case UserType::Student: return kStudent;
    case UserType::Teacher: return kTeacher;
    case UserType::Parent: return kParent;
    }
    throw ArgumentError("userType");
}

BackendStudentStub Classmate(const std::string& id, const std::string& name) {
    return {UserStudentInfo(id, name), Secret("offline-" + id)};
}

}  // namespace

BackendStub OfflinePeople() {
    BackendStub school;
    // The one who logs in is in no class yet.
    school.students = {{UserStudentInfo("mira", "Mira"), Secret(kStudent)},
                       Classmate("tomas", "Tomás"),
                       Classmate("ylva", "Ylva"),
                       Classmate("anselm", "Anselm"),
                       Classmate("bo", "Bo"),
                       Classmate("clementine", "Clémentine"),
                       Classmate("dagny", "Dagny"),
                       Classmate("eskil", "Eskil"),
                       Classmate("oona", "Oona"),
                       Classmate("aase", "Åse")};
    school.teachers = {
        {UserTeacherInfo("odile", "Odile", "Varnhout", "odile@school.invalid"), Secret(kTeacher)},
        {UserTeacherInfo("noor", "Noor", "Halvering", "noor@home.invalid"), Secret(kParent)},
    };
    school.groups = {
        {"otters", "Otters", "OTTER", {"odile"}, {"tomas", "ylva", "anselm", "bo", "clementine"}},
        {"wrens", "Wrens", "WREN4", {"odile"}, {"dagny", "eskil", "oona", "aase", "ylva"}},
        {"halvering", "Halvering", "HOME7", {"noor"}, {"tomas", "ylva"}},
    };
    return school;
}

Task<GroupInfo> OfflineGroups::JoinGroup(std::string groupCode, CancellationToken token) {
    try {
        co_return co_await GroupServiceStub::JoinGroup(std::move(groupCode), std::move(token));
    } catch (const BackendException& refusal) {
        if (refusal.StatusCode != HttpStatusCode::Unauthorized) throw;
        throw BackendException(HttpStatusCode::NotFound, refusal.what());
    }
}

void OfflineLogin::OnUserType(UserType userType) {
    m_Authenticator.SetAuthToken(Secret(TokenOf(userType)));
}

}  // namespace accounts
