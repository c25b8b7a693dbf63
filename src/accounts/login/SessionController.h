#pragma once

#include "backend/login/ILoginAccessController.h"
#include "engine/tasks/Owner.h"
#include "profiles/sync/ISyncProfileManager.h"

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

// Takes every profile off the list, and tells those who follow the list of each. The saves wait for the children.
void RemoveAllKeepingSaves(profiles::ISyncProfileManager& profileManager);
// The same after a login, for what an earlier user has left.
void CleanUnwantedProfiles(profiles::ISyncProfileManager& profileManager);

}  // namespace accounts
