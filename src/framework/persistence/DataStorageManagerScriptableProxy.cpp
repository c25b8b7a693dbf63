/*
 * Forwards each call to the current manager, if there is one, and raises that manager's two events
 * again as its own. Listeners can therefore subscribe here before a manager exists and stay
 * subscribed when it is exchanged.
 */
#include "framework/persistence/DataStorageManagerScriptableProxy.h"

namespace framework {

void DataStorageManagerScriptableProxy::SetImplementation(IDataStorageManager* implementation) {
    m_Implementation = implementation;
    // The old subscriptions end first, so a replaced manager is no longer heard.
    m_OnPersisted.Cancel();
    m_OnChanged.Cancel();
    if (!implementation) return;
    // Passed by reference, so that listeners who join this proxy's event later are reached too. A
    // copy would know only those of this moment.
    m_OnPersisted = implementation->onDataModelPersisted.Subscribe(std::cref(onDataModelPersisted));
    m_OnChanged = implementation->onDataModelChanged.Subscribe(std::cref(onDataModelChanged));
}

IFullDataStorage* DataStorageManagerScriptableProxy::Get(const std::string& id) const {
    return m_Implementation ? m_Implementation->Get(id) : nullptr;
}

void DataStorageManagerScriptableProxy::SetEnabled(const std::string& id, bool enabled) {
    if (m_Implementation) m_Implementation->SetEnabled(id, enabled);
}

void DataStorageManagerScriptableProxy::SetDirty(const std::string& id, bool dirty) {
    if (m_Implementation) m_Implementation->SetDirty(id, dirty);
}

void DataStorageManagerScriptableProxy::PersistChanges() {
    if (m_Implementation) m_Implementation->PersistChanges();
}

}  // namespace framework
