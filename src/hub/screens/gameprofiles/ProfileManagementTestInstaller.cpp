/*
 * Sets up a scene for trying the profile sheet, with a profile list, a stub service and, on
 * request, stored data, all owned by the installer. OnCreate loads the stored list first, then
 * works out what the service serves, and then builds the manager on both. The sheet refreshes
 * itself on start, so it has to have its manager by then.
 */
#include "hub/screens/gameprofiles/ProfileManagementTestInstaller.h"

#include "engine/scene/Scenes.h"
#include "framework/kit/FocusRing.h"
#include "framework/kit/Kit.h"
#include "hub/core/HubTexts.h"
#include "hub/core/Scenery.h"
#include "hub/screens/gameprofiles/GameProfileManagementViewController.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

namespace {

void AddFamily(ProfileManagementTestInstaller& installer) {
    for (const char* name : {"Ada", "Emil", "Noor"}) {
        installer.profiles.push_back({.profile = std::make_shared<profiles::Profile>(name, name)});
    }
}

const SceneEntry entry{
    "GameProfileManagementTest", [](Scene& scene) {
        UseHubTexts(scene);
        const Node sheet =
            Embed<GameProfileManagementViewController>("Profiles")
                .Set<GameProfileManagementViewController>([](auto& controller) { controller.refreshOnStart = true; })
                .With<ProfileManagementTestInstaller>()
                .Set<ProfileManagementTestInstaller>(AddFamily);
        Mount(ScreenLayer("Test", {Seascape({.wide = 60, .upright = 40}, {}), Safe({sheet})}), scene);
        Mount(FocusRing::Layer(), scene);
    }};

}  // namespace

void ProfileManagementTestInstaller::OnCreate() {
    if (testPersistence) {
        m_Storage.emplace("GameProfileManagementTest");
        if (clearPersistence) m_Storage->DeleteAll();
        m_Storer.emplace("Profiles", m_List, *m_Storage);
        m_Storer->Initialize();
    }
    // The service would take a kept child whom it doesn't know for one that has been deleted elsewhere.
    std::vector<profiles::ProfilePtr> served = m_List.Profiles();
    // A profile that the list already contains is skipped, so that the service doesn't get it
    // twice. Without stored children, the three stubs of the test scene are all served, as they
    // are enabled by default.
    for (const ProfileStub& stub : profiles) {
        if (stub.enabled && !m_List.Contains(*stub.profile)) served.push_back(stub.profile);
    }
    constexpr float kDelay = 0.1f;
    m_Service.emplace(std::move(served), kDelay);
    m_Manager.emplace(m_List, *m_Service, m_Synchronizers);
    // The sheet gets a plain pointer into m_Manager, which is valid only as long as this component
    // lives.
    Node::Get<GameProfileManagementViewController>(Object()).Manager = &*m_Manager;
}

}  // namespace hub
