#include "accounts/support/LoginDesk.h"

#include "engine/tasks/Combine.h"

namespace test {
namespace {

using namespace engine;
using namespace profiles;
using backend::UserInfoPtr;

// A child's save: a word on the desk's list, which it takes off only when it is told to forget.
class Save : public SynchronizerBase<IProfile> {
public:
    Save(ProfilePtr child, LoginDesk& desk) : SynchronizerBase<IProfile>(std::move(child), {}, {}), m_Desk(desk) {}

protected:
    Task<SynchronizationState> SynchronizeState(SynchronizationState state, int, CancellationToken token) override {
        const std::string id = Entity()->Id();
        m_Desk.story.push_back("send " + id);
        const std::exception_ptr failure = m_Desk.cloud[id];
        if (ErrorAs<OperationCancelled>(failure)) co_await WithCancellation(TaskCompletionSource().GetTask(), token);
        co_await NextFrame(token);
        if (failure) throw SynchronizationException(state, failure);
        co_return SynchronizationState::Synchronized;
    }
    void ForgetLocal() override { m_Desk.saves.erase(Entity()->Id()); }

private:
    LoginDesk& m_Desk;
};

}  // namespace

Task<UserInfoPtr> FakeSession::RefreshSession(CancellationToken token) {
    co_await (stalls ? WithCancellation(TaskCompletionSource().GetTask(), token) : NextFrame(token));
    if (refreshFailure) std::rethrow_exception(refreshFailure);
    expired = false;
    co_return user;
}

Task<UserInfoPtr> FakeSession::Login(CancellationToken token) {
    co_await (stalls ? WithCancellation(TaskCompletionSource().GetTask(), token) : NextFrame(token));
    if (loginFailure) std::rethrow_exception(loginFailure);
    SetUser(std::make_shared<backend::UserStudentInfo>("maja", "Maja"));
    co_return user;
}

Task<UserInfoPtr> FakeSession::Logout(CancellationToken, bool) {
    if (!user) throw backend::LoginAccessException("No user to sign out");
    const UserInfoPtr former = user;
    SetUser(nullptr);
    co_return former;
}

void FakeSession::LoadSession() {
    if (loadFailure) std::rethrow_exception(loadFailure);
}

LoginDesk::LoginDesk() {
    list.onRemoved().Add(bench, [this](const ProfilePtr& child) { story.push_back("off the list " + child->Id()); });
    login.OnCurrentUserChanged.Add(
        bench, [this](const UserInfoPtr& user) { story.push_back(user ? "logged in " + user->Id() : "logged out"); });
}

ProfilePtr LoginDesk::Seat(const std::string& id) {
    const auto child = std::make_shared<Profile>(id, id);
    saves.insert(id);
    // As a listed child has its synchroniser.
    bench.Await(list.SynchronizedAddAndSelect(child, {}));
    story.clear();
    return child;
}

std::string LoginDesk::Listed() const {
    std::string ids;
    for (const ProfilePtr& child : list.Profiles()) ids += child->Id() + " ";
    return ids;
}

void LoginDesk::Stores::SetEnabled(const std::string& id, bool enabled) {
    enabled ? (void)desk.storesOff.erase(id) : (void)desk.storesOff.insert(id);
}

Task<> LoginDesk::Ways::Quit() {
    desk.story.push_back("leave");
    return CompletedTask();
}

std::shared_ptr<IProfileSynchronizerFactory> LoginDesk::MakeSynchronizers() {
    return std::make_shared<FuncFactory<ProfileSynchronizerPtr, ProfilePtr>>(
        [this](const ProfilePtr& child) { return std::make_shared<Save>(child, *this); });
}

}  // namespace test
