#include "hub/profiles/ProfileSessionManager.h"

namespace hub {

using namespace engine;
using profiles::PlaySessionPtr;

namespace {

Task<> Execute(ProfileSessionManager::Command command) {
    if (!command) throw MissingObjectError("A family's play session lacks one of its commands");
    co_await command->Execute({}, {});
}

}  // namespace

Task<PlaySessionPtr> ProfileSessionManager::Session::Start() {
    Setup();
    co_await Execute(m_Commands.start);
    co_return PlaySession();
}

Task<PlaySessionPtr> ProfileSessionManager::Session::Reload() {
    if (!PlaySession()) throw InvalidOperationError("no play session");
    co_await Execute(m_Commands.reload);
    Setup();
    co_return PlaySession();
}

Task<PlaySessionPtr> ProfileSessionManager::Session::Quit() {
    co_await Execute(m_Commands.quit);
    co_return TakePlaySession();
}

Task<PlaySessionPtr> ProfileSessionManager::Session::TearDown() {
    if (m_Commands.teardown) co_await Execute(m_Commands.teardown);
    co_return TakePlaySession();
}

}  // namespace hub
