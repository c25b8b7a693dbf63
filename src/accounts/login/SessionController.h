#pragma once

#include "backend/login/ILoginAccessController.h"
#include "engine/tasks/Owner.h"

namespace accounts {

// What stands in front of the login session: it leaves to the session what it doesn't do itself, and passes on its
// news. So whoever listens to one of them hears of every user.
class SessionController : public backend::ILoginAccessController, public engine::Owner {
public:
    ~SessionController() override { End(); }

    backend::UserInfoPtr CurrentUser() const override { return m_Session.CurrentUser(); }
    bool LoggedIn() const override { return m_Session.LoggedIn(); }
    bool LoggingIn() const override { return m_Session.LoggingIn(); }
    bool SessionExpired() const override { return m_Session.SessionExpired(); }
    engine::Task<backend::UserInfoPtr> RefreshSession(engine::CancellationToken cancellationToken) override {
        return m_Session.RefreshSession(std::move(cancellationToken));
    }
    void LoadSession() override { m_Session.LoadSession(); }

protected:
    explicit SessionController(backend::ILoginAccessController& session) : m_Session(session) {
        session.OnCurrentUserChanged.Add(*this,
                                         [this](const backend::UserInfoPtr& user) { OnCurrentUserChanged(user); });
    }

    backend::ILoginAccessController& Session() const { return m_Session; }

private:
    backend::ILoginAccessController& m_Session;
};

}  // namespace accounts
