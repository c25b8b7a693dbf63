/*
 * Joins the separate lists of the backend stub into the views that the services need, and writes
 * the login token into request headers.
 */
#include "backend/stubs/BackendStub.h"

#include "engine/web/WebRequest.h"

namespace backend {

std::vector<const IBackendUserStub*> IBackendStub::Users() {
    std::vector<const IBackendUserStub*> users;
    // These pointers lead into the lists themselves, so adding or removing a student or teacher
    // can leave them dangling.
    for (const BackendStudentStub& student : Students()) users.push_back(&student);
    for (const BackendTeacherStub& teacher : Teachers()) users.push_back(&teacher);
    return users;
}

GroupInfo IBackendStub::GetGroupFromStub(const BackendGroupStub& group) {
    GroupInfo info{group.id, group.name, group.code};
    for (const BackendStudentStub& student : Students()) {
        // Walking the students, not the group's ids, gives each student once, in the order of
        // Students(), and passes over ids that no student has.
        if (std::ranges::count(group.students, student.User()->Id()) > 0) info.profiles.push_back(*student.User());
    }
    return info;
}

void AuthenticatorStub::AuthenticateRequestHeaders(engine::WebHeaders& headers) const {
    if (!authToken.IsEmpty()) headers.Add("Authorization", "Bearer " + authToken.Reveal());
}

}  // namespace backend
