#pragma once

#include <memory>
#include <string>
#include <vector>

#include "backend/users/IGroupService.h"
#include "backend/users/UserInfo.h"
#include "engine/core/Record.h"
#include "framework/auth/IAuthenticator.h"

// What the offline services are made of: the people and classes, who is logged in, and how the network behaves.
// All three are records, so that settings can hold them and a deployment can change them.
namespace backend {

class IBackendUserStub {
public:
    virtual ~IBackendUserStub() = default;

    // The token that logs this user in.
    virtual const engine::Secret& AuthorizationToken() const = 0;
    virtual UserInfoPtr UserInfo() const = 0;
};

// Copies stand for the same user.
template <class T>
class BackendUserStub : public IBackendUserStub {
public:
    BackendUserStub() : BackendUserStub(T(), {}) {}
    BackendUserStub(T user, engine::Secret token)
        : m_User(std::make_shared<T>(std::move(user))), m_Token(std::move(token)) {}

    const std::shared_ptr<T>& User() const { return m_User; }
    const engine::Secret& AuthorizationToken() const override { return m_Token; }
    UserInfoPtr UserInfo() const override { return m_User; }

    void Fields(engine::FieldList& field) {
        field("user", *m_User);
        field("AuthorizationToken", m_Token);
    }

private:
    std::shared_ptr<T> m_User;
    engine::Secret m_Token;
};

using BackendStudentStub = BackendUserStub<UserStudentInfo>;
// Parents too.
using BackendTeacherStub = BackendUserStub<UserTeacherInfo>;

struct BackendGroupStub {
    std::string id;
    std::string name;
    std::string code;
    // The ids of users.
    std::vector<std::string> teachers;
    std::vector<std::string> students;
    ENGINE_FIELDS(id, name, code, teachers, students)
};

class IBackendStub {
public:
    virtual ~IBackendStub() = default;

    virtual std::vector<BackendStudentStub>& Students() = 0;
    virtual std::vector<BackendTeacherStub>& Teachers() = 0;
    virtual std::vector<BackendGroupStub>& Groups() = 0;
    // Only the activity reports heed it.
    virtual bool InternalServerError() const = 0;
    virtual void SetInternalServerError(bool fails) = 0;

    // The students, then the teachers.
    std::vector<const IBackendUserStub*> Users();
    GroupInfo GetGroupFromStub(const BackendGroupStub& group);
};

struct BackendStub : IBackendStub {
    std::vector<BackendStudentStub>& Students() override { return students; }
    std::vector<BackendTeacherStub>& Teachers() override { return teachers; }
    std::vector<BackendGroupStub>& Groups() override { return groups; }
    bool InternalServerError() const override { return internalServerError; }
    void SetInternalServerError(bool fails) override { internalServerError = fails; }

    std::vector<BackendStudentStub> students;
    std::vector<BackendTeacherStub> teachers;
    std::vector<BackendGroupStub> groups;
    bool internalServerError = false;
    ENGINE_FIELDS(students, teachers, groups, internalServerError)
};

class INetworkStub {
public:
    virtual ~INetworkStub() = default;

    // Seconds of frame time that a call takes.
    virtual float Delay() const = 0;
    virtual bool InternalError() const = 0;
    virtual bool NetworkError() const = 0;
    virtual void SetNetworkError(bool fails) = 0;
};

struct NetworkStub : INetworkStub {
    float Delay() const override { return delay; }
    bool InternalError() const override { return internalError; }
    bool NetworkError() const override { return networkError; }
    void SetNetworkError(bool fails) override { networkError = fails; }

    float delay = 0.5f;
    bool internalError = false;
    bool networkError = false;
    ENGINE_FIELDS(delay, internalError, networkError)
};

// Its token decides which of the users is logged in.
class IAuthenticatorStub : public framework::IAuthenticator {
public:
    virtual const engine::Secret& AuthToken() const = 0;
    virtual void SetAuthToken(engine::Secret token) = 0;
};

struct AuthenticatorStub : IAuthenticatorStub {
    explicit AuthenticatorStub(bool isReady = true) : canAuthenticate(isReady) {}

    bool CanAuthenticate() const override { return canAuthenticate; }
    void AuthenticateRequestHeaders(engine::WebHeaders& headers) const override;
    const engine::Secret& AuthToken() const override { return authToken; }
    void SetAuthToken(engine::Secret token) override { authToken = std::move(token); }

    void Fields(engine::FieldList& field) {
        field("canAuthenticate", canAuthenticate);
        field("AuthToken", authToken);
    }

    bool canAuthenticate;
    engine::Secret authToken;
};

}  // namespace backend
