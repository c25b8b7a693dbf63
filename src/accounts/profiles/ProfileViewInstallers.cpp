/*
 * Wires profile views to the refreshers that fill them. A ProfileViewContext makes a container at
 * its start, binds the views it finds, lets its installer add a refresher, and then initialises
 * the lot. Disposing of that container ends the arrangement.
 */
#include "accounts/profiles/ProfileViewInstallers.h"

#include "accounts/profiles/ProfileExtensions.h"
#include "accounts/profiles/ProfileViewRefreshers.h"
#include "engine/core/Log.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"

namespace accounts {

using namespace engine;

namespace {

void BindRefresherOf(Container& container, const profiles::ProfilePtr& profile) {
    // The refresher keeps only a reference to the profile, so the profile must outlive it; the
    // maker holds a pointer of its own.
    container.BindMadeBy<ProfileViewRefresher>(
        [profile](Container& from) { return from.Create<ProfileViewRefresher>(*profile); });
}

}  // namespace

void ProfileViewerInstaller::InstallBindings(Container& container) const {
    const auto data =
        std::make_shared<ProfileViewData>(ToViewData(*profile, container.Resolve<ProfileAvatarBundle>(), false));
    Log::Info(fmt::format("====> (7) profile {0}, profileViewData.avatar {1}, profile.avatar {2}", profile->ToString(),
                          data->avatar ? data->avatar->Name() : "", GetAvatar(*profile)));
    container.BindInstance(data);
    BindRefresherOf(container, profile);
}

void ProfileViewRefresherInstaller::InstallBindings(Container& container) const {
    // This flag wins: a profile given along with it is ignored.
    if (refreshOnSelected) {
        container.Bind<CurrentProfileSelectedViewRefresher>();
    } else if (profile) {
        BindRefresherOf(container, profile);
    } else {
        container.Bind<CurrentProfileViewRefresher>();
    }
}

void ProfileUserRefresherInstaller::InstallBindings(Container& container) const {
    container.Bind<ProfileUserViewRefresher>();
}

void ProfileViewContext::Start() {
    const std::shared_ptr<Container>& scenes = Object().GetScene().GetContainer();
    // A scene without a container falls back on the kept one. With neither, the new container has
    // no parent to ask.
    const std::shared_ptr<Container>& home = scenes ? scenes : Scenes::Kept().GetContainer();
    m_Container = std::make_shared<Container>(home ? Container::Parents{home} : Container::Parents{});
    // Refreshers take their list of views when they are constructed, so the views are bound before
    // anything is initialised.
    for (IProfileView* view : Object().GetComponentsInChildren<IProfileView>()) {
        m_Container->BindBorrowed(*view);
    }
    m_Install(*m_Container);
    m_Container->Initialize();
}

void ProfileViewContext::OnDestroy() {
    // There is no container if the object goes before its start.
    if (m_Container) m_Container->Dispose();
}

}  // namespace accounts
