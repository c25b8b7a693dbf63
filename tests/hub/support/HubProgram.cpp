#include "hub/support/HubProgram.h"

#include "engine/app/CommandLine.h"
#include "engine/core/Time.h"
#include "framework/core/Commands.h"
#include "framework/settings/Deployment.h"
#include "hub/launch/IntroScene.h"
#include "hub/profiles/ProfileSystemInstaller.h"
#include "standin/CloudStandIn.h"

namespace test {

using namespace engine;
using namespace profiles;

namespace {

struct TextState : IProfileStateManager {
    TextState(std::map<std::string, std::string>& texts, std::string profile) : saves(texts), id(std::move(profile)) {}

    CommitPtr GetState() override {
        return saves.contains(id) ? std::make_shared<Commit>(saves.at(id), MetadataMap()) : nullptr;
    }
    Stream<CommitPtr> Commits() override {
        return Stream<CommitPtr>::Create([](const auto&) { return Subscription(); });
    }
    void SetState(CommitPtr commit) override { commit ? void(saves[id] = commit->Data()) : void(saves.erase(id)); }
    void Dispose() override {}

    std::map<std::string, std::string>& saves;
    std::string id;
};

struct TextProfiles : hub::ProfileSystemInstaller {
    explicit TextProfiles(std::map<std::string, std::string>& texts)
        : states(std::make_shared<FuncFactory<ProfileStateManagerPtr, ProfilePtr>>(
              [&texts](const ProfilePtr& profile) { return std::make_shared<TextState>(texts, profile->Id()); })) {}

    std::shared_ptr<IProfileStateManagerFactory> ResolveProfileStateManagerFactory() override { return states; }

    std::shared_ptr<IProfileStateManagerFactory> states;
};

}  // namespace

HubProgram::HubProgram(Servers servers)
    : m_Deployment(servers == Servers::Family ? Deployment() : "{}"),
      m_Intro("TovariFamilyIntro", [this](Scene& scene) { hub::BuildIntroScene(scene, [this] { return Product(); }); }),
      m_Game("Game", [](Scene&) {}) {
    this->servers.Add<standin::CloudStandIn>();
    Serve(std::ref(this->servers));
}

hub::TovariFamilyProductSettings HubProgram::Product() {
    const auto load = [](const char* scene) {
        return std::make_shared<framework::LoadSceneCommand>(scene, LoadSceneMode::Single);
    };
    hub::TovariFamilyProductSettings product = hub::TovariFamilyProductSettings::Load();
    product.profileSystemInstaller = std::make_shared<TextProfiles>(saves);
    product.profileSystemInstaller->startProfile = load("Game");
    product.profileSystemInstaller->reloadProfile = load("Game");
    product.profileSystemInstaller->quitProfile = load("TovariFamilyGameMenu");
    if (change) change(product);
    return product;
}

void HubProgram::Start() {
    framework::Deployment::Use(m_Deployment);
    CommandLine::Read(std::vector<std::string>{isOnline ? "--online" : "--offline"});
    Time::SetUtcNow(Time::UtcNow() + m_SinceFirstStart);
    Scenes::Load("TovariFamilyIntro");
    RunFrames();
}

void HubProgram::StartAgain(std::chrono::hours later) {
    m_SinceFirstStart += later;
    Restart();
    Start();
}

bool HubProgram::Reaches(const std::string& scene, float mostSeconds) {
    return RunUntil([&] { return Scenes::Active().Name() == scene; }, mostSeconds);
}

}  // namespace test
