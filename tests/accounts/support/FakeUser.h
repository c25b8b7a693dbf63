#pragma once

#include "accounts/base/UserType.h"
#include "backend/login/ILoginAccessController.h"

namespace test {

// Somebody who is logged in, or nobody. Nothing asks a server.
struct FakeLogin : backend::ILoginAccessController {
    backend::UserInfoPtr CurrentUser() const override { return user; }
    bool LoggedIn() const override { return user != nullptr; }
    bool LoggingIn() const override { return false; }
    bool SessionExpired() const override { return hasRunOut; }

    engine::Task<backend::UserInfoPtr> RefreshSession(engine::CancellationToken) override {
        return engine::CompletedTask(user);
    }
    engine::Task<backend::UserInfoPtr> Login(engine::CancellationToken) override { return engine::CompletedTask(user); }
    engine::Task<backend::UserInfoPtr> Logout(engine::CancellationToken, bool) override {
        const backend::UserInfoPtr gone = user;
        ChangeTo(nullptr);
        return engine::CompletedTask(gone);
    }
    void LoadSession() override {}

    void ChangeTo(backend::UserInfoPtr newUser) {
        user = std::move(newUser);
        OnCurrentUserChanged(user);
    }

    backend::UserInfoPtr user;
    bool hasRunOut = false;
};

struct FakeUserType : accounts::IUserTypeManager {
    explicit FakeUserType(accounts::UserType userType = accounts::UserType::Teacher) : type(userType) {}

    accounts::UserType UserType() const override { return type; }
    void SetUserType(accounts::UserType userType) override { type = userType; }

    accounts::UserType type;
};

}  // namespace test
