#pragma once

#include "backend/stubs/ServiceStubs.h"

// Stubs as settings of their own, for data that several installers share:
//     const SettingsAsset<ScriptableNetworkStub> slowNetwork{"NetworkStub"};
// Our offline school shares none.
namespace backend {

struct BackendScriptableStub : IBackendStub {
    std::vector<BackendStudentStub>& Students() override { return stub.Students(); }
    std::vector<BackendTeacherStub>& Teachers() override { return stub.Teachers(); }
    std::vector<BackendGroupStub>& Groups() override { return stub.Groups(); }
    bool InternalServerError() const override { return stub.InternalServerError(); }
    void SetInternalServerError(bool fails) override { stub.SetInternalServerError(fails); }

    BackendStub stub;
    ENGINE_FIELDS(stub)
};

struct AuthenticatorScriptableStub : IAuthenticatorStub {
    bool CanAuthenticate() const override { return stub.CanAuthenticate(); }
    void AuthenticateRequestHeaders(engine::WebHeaders& headers) const override {
        stub.AuthenticateRequestHeaders(headers);
    }
    const engine::Secret& AuthToken() const override { return stub.AuthToken(); }
    void SetAuthToken(engine::Secret token) override { stub.SetAuthToken(std::move(token)); }

    AuthenticatorStub stub;
    ENGINE_FIELDS(stub)
};

struct ScriptableNetworkStub : INetworkStub {
    float Delay() const override { return stub.Delay(); }
    bool InternalError() const override { return stub.InternalError(); }
    bool NetworkError() const override { return stub.NetworkError(); }
    void SetNetworkError(bool fails) override { stub.SetNetworkError(fails); }

    NetworkStub stub;
    ENGINE_FIELDS(stub)
};

// This stub has no data of its own, so a setting has nothing to hold but the stub itself.
using ActivityReportServiceScriptableStub = ActivityReportServiceStub;

}  // namespace backend
