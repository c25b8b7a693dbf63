#pragma once

#include <string>
#include <vector>

#include "profiles/sync/IProfileService.h"
#include "profiles/sync/ISyncProfileManager.h"
#include "profiles/sync/SynchronizerManager.h"

namespace profiles {

// Joins a plain list, a profile service and the synchronisers, all of which must outlive it. It keeps nothing itself.
// A profile gets its synchronisers when it is first synchronised, and loses them when it leaves the list.
class SyncProfileManager : public ISyncProfileManager, public engine::Owner {
public:
    SyncProfileManager(IProfileManager& manager, IProfileService& service,
                       ISynchronizerManager<IProfile>& synchronizerManager)
        : m_Manager(manager), m_Service(service), m_SynchronizerManager(synchronizerManager) {}
    ~SyncProfileManager() override { End(); }

    ProfileEvent& onAdded() override { return m_Manager.onAdded(); }
    ProfileEvent& onRemoved() override { return m_Manager.onRemoved(); }
    ProfileEvent& onUpdated() override { return m_Manager.onUpdated(); }
    ProfileEvent& onSelected() override { return m_Manager.onSelected(); }
    engine::Stream<ProfileManagerStatePtr> States() override { return m_Manager.States(); }
    const std::vector<ProfilePtr>& Profiles() const override { return m_Manager.Profiles(); }
    int Capacity() const override { return m_Manager.Capacity(); }
    ProfilePtr Current() const override { return m_Manager.Current(); }
    ProfilePtr Get(std::string_view id) const override { return m_Manager.Get(id); }
    ProfileManagerStatePtr GetState() override { return m_Manager.GetState(); }
    void Add(ProfilePtr profile) override { m_Manager.Add(std::move(profile)); }
    void AddMissing(const std::vector<ProfilePtr>& profiles) override { m_Manager.AddMissing(profiles); }
    void SetCurrent(ProfilePtr profile) override { m_Manager.SetCurrent(std::move(profile)); }
    void Update(ProfilePtr profile) override { m_Manager.Update(std::move(profile)); }
    void SetState(ProfileManagerStatePtr state) override { m_Manager.SetState(std::move(state)); }

    void Remove(ProfilePtr profile) override;
    void Clear() override;
    void RemoveKeepingSave(ProfilePtr profile) override;
    void ClearKeepingSaves() override;

    engine::Task<std::vector<ProfilePtr>> Synchronize(CancellationToken token, ErrorFilter ignore = {}) override;
    ProfileTask Synchronize(ProfilePtr profile, CancellationToken token) override;
    ProfileTask SynchronizedCreate(std::string nickname, CancellationToken token) override;
    ProfileTask SynchronizedDelete(ProfilePtr profile, CancellationToken token) override;
    ProfileTask SynchronizedAdd(ProfilePtr profile, CancellationToken token) override;
    ProfileTask SynchronizedAddAndSelect(ProfilePtr profile, CancellationToken token) override;
    ProfileTask SynchronizedRemove(ProfilePtr profile, CancellationToken token) override;
    ProfileTask SynchronizedUpdate(ProfilePtr profile, CancellationToken token) override;
    ProfileTask SynchronizedChange(ProfilePtr profile, Change change, CancellationToken token) override;

protected:
    IProfileService& Service() const { return m_Service; }

private:
    using Step = ProfileTask (SyncProfileManager::*)(ProfilePtr, CancellationToken);

    engine::Task<> ForEach(std::vector<ProfilePtr> profiles, Step step, ErrorFilter ignore, CancellationToken token);
    ProfileTask RemoveDeparted(ProfilePtr profile, CancellationToken token);

    IProfileManager& m_Manager;
    IProfileService& m_Service;
    ISynchronizerManager<IProfile>& m_SynchronizerManager;
};

}  // namespace profiles
