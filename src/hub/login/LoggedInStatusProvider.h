#pragma once

#include "hub/core/Session.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/tokens/ILoginAccessController.h"

namespace hub {

class ILoggedInStatusProvider {
public:
    virtual ~ILoggedInStatusProvider() = default;

    virtual bool IsUserLoggedIn() const = 0;
    virtual bool IsStubUser() const = 0;
};

// For code that only wants to know whether the family has an account, and whether that is an anonymous one. For a
// product's own code; ours asks the `ILoginAccessController`.
class LoggedInStatusProvider final : public ILoggedInStatusProvider {
public:
    // It must outlive this.
    explicit LoggedInStatusProvider(const TovariFamilyManager& manager) : m_Manager(manager) {}

    bool IsUserLoggedIn() const override { return m_Manager.LoginAccessController->LoggedIn(); }
    bool IsStubUser() const override { return m_Manager.Session && m_Manager.Session->Data.IsStubUser(); }

private:
    const TovariFamilyManager& m_Manager;
};

}  // namespace hub
