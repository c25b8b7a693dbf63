/*
 * Maps each answer type to its provider and keeps the live requests, so that they can be ended
 * from either side: by the listener who lets go, or here for all at once.
 */
#include "hub/dialogs/UserDialogManager.h"

namespace hub {

using namespace engine;

void UserDialogManager::Initialize() {
    for (IUserDialogProvider<>* provider : providers) AddProvider(*provider);
}

void UserDialogManager::AddProvider(IUserDialogProvider<>& provider) {
    const std::type_info& type = provider.RequestType();
    // An existing entry stays as it was when the second provider is refused.
    if (!m_ProviderMap.emplace(type, &provider).second) {
        throw ArgumentError("The user dialog request type " + TypeName(type) + " has already a provider");
    }
}

void UserDialogManager::RemoveProvider(const IUserDialogProvider<>& provider) {
    const std::type_info& type = provider.RequestType();
    if (m_ProviderMap.erase(type) == 0) {
        throw ArgumentError("The user dialog request type " + TypeName(type) + " does not have a provider to remove");
    }
}

void UserDialogManager::DestroyAllRequests() {
    // The list is emptied first, so a listener who lets go during a cancel doesn't change the
    // vector being walked.
    for (const auto& request : std::exchange(*m_Requests, {})) request->Cancel();
}

void UserDialogManager::Dispose() {
    // Set before the rest, so that a request made while others are cancelled isn't enlisted.
    m_IsDisposed = true;
    DestroyAllRequests();
}

IUserDialogProvider<>* UserDialogManager::FindProvider(const std::type_info& answer) const {
    const auto found = m_ProviderMap.find(answer);
    return found != m_ProviderMap.end() ? found->second : nullptr;
}

Subscription UserDialogManager::Enlist(Subscription request) {
    if (m_IsDisposed) return {};
    const auto live = std::make_shared<Subscription>(std::move(request));
    m_Requests->push_back(live);
    // Captures the shared list rather than the manager, which may be gone by the time this runs.
    return Subscription([requests = m_Requests, live] {
        std::erase(*requests, live);
        live->Cancel();
    });
}

}  // namespace hub
