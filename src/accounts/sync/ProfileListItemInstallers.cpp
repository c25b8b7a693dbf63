#include "accounts/sync/ProfileListItemInstallers.h"

#include "accounts/base/BindShared.h"
#include "accounts/profiles/ProfileViewInstallers.h"
#include "accounts/sync/SynchronizationStatusViewController.h"
#include "engine/scene/Scenes.h"

namespace accounts {

using namespace engine;

namespace {

class RowFactory : public ProfileListItemView::Factory {
public:
    explicit RowFactory(ui::Node prefab) : m_Prefab(std::move(prefab)) {}

    ProfileListItemView* Create(const profiles::ProfilePtr& profile) override {
        SceneObject& row = Mount(m_Prefab, Scenes::Active());
        row.AddComponent<ProfileViewContext>(ProfileListItemViewInstaller{profile});
        return &ui::Node::Get<ProfileListItemView>(row);
    }

private:
    ui::Node m_Prefab;
};

}  // namespace

void ProfileListItemViewFactoryInstaller::InstallBindings(Container& container) const {
    container.BindInstance(std::make_shared<RowFactory>(profileListItemViewPrefab)).As<ProfileListItemView::Factory>();
}

void ProfileListItemViewInstaller::InstallBindings(Container& container) const {
    BindShared(container, profile);
    ProfileViewRefresherInstaller{profile}.InstallBindings(container);
}

void ProfileListItemSynchonizationStatusInstaller::InstallBindings(Container& container) const {
    if (!synchronizer) return statusView->SetVisible(false);
    BindShared(container, synchronizer).As<profiles::ISynchronizer<>>();
    container.BindBorrowed<ISynchronizationStatusView>(*statusView);
    container.Bind<SynchronizationStatusViewController>();
}

void ProfileListItemViewWithSynchronizationInstaller::InstallBindings(Container& container) const {
    ProfileListItemViewInstaller{profileSynchronizer->Entity()}.InstallBindings(container);
    ProfileListItemSynchonizationStatusInstaller{statusView, profileSynchronizer}.InstallBindings(container);
}

}  // namespace accounts
