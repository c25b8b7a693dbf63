/*
 * Plays out what a call to a server goes through before a service stub gives its answer: a check
 * of the authenticator, a wait, then the failures that the network stub asks for. The caller is
 * found by comparing the authenticator's token with those of the users in the backend stub, so a
 * change of token changes who is calling.
 */
#include "backend/stubs/BackendServiceStub.h"

#include "backend/http/BackendErrors.h"
#include "backend/users/AuthenticatorUtility.h"
#include "engine/tasks/Waits.h"

namespace backend {

using namespace engine;

Secret BackendServiceStub::AuthorizationToken() const {
    return m_AuthenticatorStub ? m_AuthenticatorStub->AuthToken() : Secret();
}

void BackendServiceStub::SetAuthenticator(framework::IAuthenticator* authenticator) {
    // For any other kind of authenticator the cast gives null; EmulateRequest then fails as it
    // does with no authenticator at all.
    m_AuthenticatorStub = dynamic_cast<IAuthenticatorStub*>(authenticator);
}

Task<> BackendServiceStub::EmulateRequest(CancellationToken token) {
    EmulateAuthenticator();
    co_await EmulateNetwork(token);
}

void BackendServiceStub::EmulateAuthenticator() const {
    std::exception_ptr failure;
    if (!AuthenticatorUtility::CanAuthenticate(m_AuthenticatorStub, failure)) std::rethrow_exception(failure);
}

Task<> BackendServiceStub::EmulateNetwork(CancellationToken token) {
    if (m_Network) co_await Delay(m_Network->Delay(), token);
    // It may have been taken away during the wait.
    if (!m_Network) co_return;
    // With both failures switched on, this one wins and the network error isn't reached.
    if (m_Network->InternalError()) {
        throw BackendException(HttpStatusCode::InternalServerError, "Emulated internal server error");
    }
    if (m_Network->NetworkError()) throw BackendNetworkException("Emulated network error");
}

UserInfoPtr BackendServiceStub::EmulateGetUser() const {
    const IBackendUserStub* user = GetUser();
    if (!user) throw BackendException(HttpStatusCode::Unauthorized, "Emulated");
    return user->UserInfo();
}

void BackendServiceStub::EmulateInternalServerError() const {
    if (m_Backend.InternalServerError()) throw BackendException(HttpStatusCode::InternalServerError, "Emulated");
}

const IBackendUserStub* BackendServiceStub::GetUser(const Secret& token) const {
    for (const IBackendUserStub* user : m_Backend.Users()) {
        // Students are compared before teachers, so a token that two users share finds the
        // student.
        if (user->AuthorizationToken() == token) return user;
    }
    return nullptr;
}

StudentPtr BackendServiceStub::FindStudent(const std::string& id) const {
    for (const BackendStudentStub& student : m_Backend.Students()) {
        // Only students are searched: the id of a teacher gives null.
        if (student.User()->Id() == id) return student.User();
    }
    return nullptr;
}

}  // namespace backend
