#pragma once

#include <functional>
#include <memory>

#include "engine/container/Container.h"
#include "engine/scene/Component.h"
#include "profiles/model/Profile.h"

namespace accounts {

// Binds what one profile's views show, and the refresher that keeps them up to date.
struct ProfileViewerInstaller {
    void InstallBindings(engine::Container& container) const;

    profiles::ProfilePtr profile;
};

// Binds the refresher of the given profile, or without one that of the current profile. Where several profiles are
// listed, set `refreshOnSelected`: else an update of any of them shows up.
struct ProfileViewRefresherInstaller {
    void InstallBindings(engine::Container& container) const;

    profiles::ProfilePtr profile{};
    bool refreshOnSelected = false;
};

// Binds the refresher that shows who is logged in.
struct ProfileUserRefresherInstaller {
    void InstallBindings(engine::Container& container) const;
};

// Gives the profile views on and below its object a refresher, in a container of their own that goes with them:
//     Embed<StatusMenu>("Menu").With<ProfileViewContext>(ProfileUserRefresherInstaller())
class ProfileViewContext final : public engine::Component {
public:
    template <class Installer>
    explicit ProfileViewContext(Installer installer)
        : m_Install([installer](engine::Container& container) { installer.InstallBindings(container); }) {}

private:
    void Start() override;
    void OnDestroy() override;

    std::function<void(engine::Container&)> m_Install;
    std::shared_ptr<engine::Container> m_Container;
};

}  // namespace accounts
