/*
 * Answers the calls of the user, group and report services from the data in the backend stub. Each
 * call first awaits EmulateRequest, then finds the caller by token, checks the caller's role or
 * membership where the call demands it, and only then reads or changes the data. Changes are made
 * in the stub's own records, so later calls see them. Publishing a report is the exception: it
 * looks up no caller and stores nothing.
 */
#include "backend/stubs/ServiceStubs.h"

namespace backend {

using namespace engine;
using enum HttpStatusCode;

namespace {

void Require(bool holds, HttpStatusCode otherwise) {
    if (!holds) throw BackendException(otherwise, "Emulated");
}

bool IsStudent(const UserInfoPtr& user) {
    // The type of the record decides the role, so whoever isn't a student counts as a teacher.
    return dynamic_cast<const UserStudentInfo*>(user.get()) != nullptr;
}

bool Lists(const std::vector<std::string>& ids, const std::string& id) {
    return std::ranges::find(ids, id) != ids.end();
}

}  // namespace

Task<StudentPtr> UserStudentServiceStub::GetStudent(std::string id, CancellationToken token) {
    co_await EmulateRequest(token);
    // The role comes before the lookup, so a student gets 403 even for an id that doesn't exist.
    Require(!IsStudent(EmulateGetUser()), Forbidden);
    const StudentPtr student = FindStudent(id);
    if (!student) throw BackendException(NotFound, "user " + id + " not found");
    co_return student;
}

Task<StudentPtr> UserStudentServiceStub::UpdateStudent(UserStudentInfo student, CancellationToken token) {
    // GetStudent has already waited and checked the caller's rights, so neither is repeated here.
    // Of the record passed in, only the id and the user name are used; other differences are
    // dropped.
    const StudentPtr stored = co_await GetStudent(student.Id(), token);
    stored->SetUserName(student.UserName());
    co_return stored;
}

Task<GroupInfo> GroupServiceStub::GetGroupInfo(std::string groupId, CancellationToken token) {
    co_await EmulateRequest(token);
    const UserInfoPtr caller = EmulateGetUser();
    const BackendGroupStub* group = FindGroup(&BackendGroupStub::id, groupId);
    // This must come before the next line, which follows the pointer. An unknown group gives 404,
    // and one that the caller doesn't teach gives 403.
    Require(group, NotFound);
    Require(Lists(group->teachers, caller->Id()), Forbidden);
    co_return Backend().GetGroupFromStub(*group);
}

Task<std::vector<GroupInfo>> GroupServiceStub::GetGroupsInfo(CancellationToken token) {
    co_await EmulateRequest(token);
    const std::string caller = EmulateGetUser()->Id();
    std::vector<GroupInfo> groups;
    for (const BackendGroupStub& group : Backend().Groups()) {
        if (Lists(group.students, caller) || Lists(group.teachers, caller)) {
            groups.push_back(Backend().GetGroupFromStub(group));
        }
    }
    co_return groups;
}

Task<GroupInfo> GroupServiceStub::JoinGroup(std::string groupCode, CancellationToken token) {
    co_await EmulateRequest(token);
    const UserInfoPtr caller = EmulateGetUser();
    Require(IsStudent(caller), Forbidden);
    BackendGroupStub* group = FindGroup(&BackendGroupStub::code, groupCode);
    Require(group, Unauthorized);
    co_return Enrol(caller->Id(), *group);
}

Task<GroupInfo> GroupServiceStub::AddStudentToGroup(std::string profileId, std::string groupId,
                                                    CancellationToken token) {
    co_await EmulateRequest(token);
    const UserInfoPtr caller = EmulateGetUser();
    Require(!IsStudent(caller), Forbidden);
    BackendGroupStub* group = FindGroup(&BackendGroupStub::id, groupId);
    // Unlike in GetGroupInfo, an unknown group and one that the caller doesn't teach give the same
    // 401.
    Require(group && Lists(group->teachers, caller->Id()), Unauthorized);
    Require(FindStudent(profileId) != nullptr, NotFound);
    co_return Enrol(profileId, *group);
}

BackendGroupStub* GroupServiceStub::FindGroup(std::string BackendGroupStub::*field, const std::string& value) const {
    // The member pointer chooses what is compared, so one search serves both ids and codes. The
    // first match wins, and the result points into Groups(), so it holds only while that list
    // isn't resized.
    const auto found = std::ranges::find(Backend().Groups(), value, field);
    return found == Backend().Groups().end() ? nullptr : &*found;
}

GroupInfo GroupServiceStub::Enrol(const std::string& studentId, BackendGroupStub& group) const {
    // Enrolling a student twice changes nothing and still answers the group.
    if (!Lists(group.students, studentId)) group.students.push_back(studentId);
    return Backend().GetGroupFromStub(group);
}

Task<bool> ActivityReportServiceStub::PublishActivityReport(ActivityReport, CancellationToken token) {
    co_await EmulateRequest(token);
    // EmulateRequest stays outside the try, so a failure of login or network reaches the caller as
    // an exception; only the backend's own error becomes false.
    try {
        EmulateInternalServerError();
        co_return true;
    } catch (const BackendException&) {
        co_return false;
    }
}

}  // namespace backend
