#include "hub/profiles/ProfileSystemInstaller.h"

#include "hub/core/TovariFamilyManager.h"
#include "hub/profiles/ProfileManagerStorer.h"
#include "hub/profiles/ProfileSessionManager.h"
#include "profiles/sync/ProfileServiceStub.h"
#include "profiles/sync/SyncProfileManager.h"

namespace hub {

using namespace engine;
using namespace profiles;

void ProfileSystemInstaller::Install(TovariFamilyManager& manager, framework::IDataStorage& storage, IUserIdProvider&,
                                     IAuthenticatorProvider&, TovariFamilyProductSettings&, BackendSettings&) {
    m_Manager = &manager;
    const auto list = ResolveProfileManager();
    const auto storer = std::make_shared<ProfileManagerStorer>(settings.profileManagerStorageKey, *list, storage);
    storer->Initialize();
    const auto service = std::make_shared<ProfileServiceStub>(list->Profiles(), 0.1f);
    manager.ProfileSynchronizerManager =
        std::make_shared<ProfileSynchronizerManager>(std::make_shared<ProfileSynchronizerFactoryStub>());
    manager.ProfileManager = std::make_shared<SyncProfileManager>(*list, *service, *manager.ProfileSynchronizerManager);
    manager.ProfileSessionManager = ResolveProfileSessionManager();
    manager.ProfileStateManagerFactory = ResolveProfileStateManagerFactory();
    manager.Foundations.push_back(list);
    manager.Foundations.push_back(service);
    manager.Disposables.push_back(storer);
}

const std::shared_ptr<ProfileManager>& ProfileSystemInstaller::ResolveProfileManager() {
    if (!m_ProfileManager) m_ProfileManager = std::make_shared<ProfileManager>(settings.capacity);
    return m_ProfileManager;
}

const std::shared_ptr<IProfileSessionManager>& ProfileSystemInstaller::ResolveProfileSessionManager() {
    if (!m_ProfileSessionManager) {
        m_ProfileSessionManager = std::make_shared<hub::ProfileSessionManager>(
            *ResolveProfileManager(),
            hub::ProfileSessionManager::Commands{startProfile, quitProfile, reloadProfile, tearDownProfile});
    }
    return m_ProfileSessionManager;
}

}  // namespace hub
