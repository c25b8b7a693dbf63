#pragma once

#include <string_view>

namespace accounts {

// Who uses this device. Teachers and parents take the same ways nearly everywhere.
// The numbers are on players' disks.
enum class UserType { Student = 0, Teacher = 1, Parent = 2 };

constexpr std::string_view ToString(UserType userType) {
    switch (userType) {
    case UserType::Student: return "Student";
    case UserType::Teacher: return "Teacher";
    case UserType::Parent: return "Parent";
    }
    return "Unknown";
}

class IUserTypeManager {
public:
    virtual ~IUserTypeManager() = default;

    virtual accounts::UserType UserType() const = 0;
    virtual void SetUserType(accounts::UserType userType) = 0;
};

class IUserTypeObserver {
public:
    virtual ~IUserTypeObserver() = default;
    // At the start, and after each change.
    virtual void OnUserType(UserType userType) = 0;
};

}  // namespace accounts
