#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "engine/core/Record.h"
#include "framework/persistence/StoredRecord.h"

namespace backend {

// Who is logged in. A pointer to one may be a field of a stored record, and comes back as the kind that it was.
class IUserInfo : public framework::StoredObject {
public:
    virtual const std::string& Id() const = 0;
    virtual std::string UserName() const = 0;
};

using UserInfoPtr = std::shared_ptr<IUserInfo>;

class UserInfoBase : public IUserInfo {
public:
    const std::string& Id() const override { return id; }
    virtual void SetUserName(std::string_view name) = 0;

    // By value. A student never equals a teacher.
    friend bool operator==(const UserInfoBase& a, const UserInfoBase& b) { return a.Equals(b); }

protected:
    explicit UserInfoBase(std::string userId) : id(std::move(userId)) {}

    std::string id;

private:
    bool Equals(const UserInfoBase& other) const;
};

class UserStudentInfo : public UserInfoBase {
public:
    explicit UserStudentInfo(std::string userId = {}, std::string loginIdentifier = {})
        : UserInfoBase(std::move(userId)), identifier(std::move(loginIdentifier)) {}

    std::string UserName() const override { return identifier; }
    void SetUserName(std::string_view name) override { identifier = name; }

    engine::Json ToJson() const override;
    static UserStudentInfo FromJson(const engine::Json& data);
    ENGINE_FIELDS(id, identifier)

private:
    std::string identifier;
};

// A teacher or a parent.
class UserTeacherInfo : public UserInfoBase {
public:
    explicit UserTeacherInfo(std::string userId = {}, std::string first = {}, std::string last = {},
                             std::string address = {})
        : UserInfoBase(std::move(userId)),
          firstName(std::move(first)),
          lastName(std::move(last)),
          email(std::move(address)) {}

    const std::string& FirstName() const { return firstName; }
    const std::string& LastName() const { return lastName; }
    const std::string& Email() const { return email; }
    std::string FullName() const { return firstName + " " + lastName; }
    std::string UserName() const override { return FullName(); }
    // Keeps the first two words.
    void SetUserName(std::string_view name) override;
    std::string ToString() const;

    engine::Json ToJson() const override;
    static UserTeacherInfo FromJson(const engine::Json& data);
    ENGINE_SNAKE_CASE_FIELDS(id, firstName, lastName, email)

private:
    std::string firstName;
    std::string lastName;
    std::string email;
};

using StudentPtr = std::shared_ptr<UserStudentInfo>;
using TeacherPtr = std::shared_ptr<UserTeacherInfo>;

}  // namespace backend
