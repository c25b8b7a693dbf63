// Every screen of the family hub, in each of its languages and shapes.

#include <gmock/gmock.h>

#include <fmt/core.h>

#include "framework/kit/Kit.h"
#include "hub/core/HubTexts.h"
#include "hub/core/LocalizationProvider.h"
#include "hub/dialogs/UserDialogManager.h"
#include "hub/login/LoginAccessControllerStub.h"
#include "hub/profiles/ProfileExtensions.h"
#include "hub/screens/dialogs/RateAppDialog.h"
#include "hub/screens/gameprofiles/TovariAccountManagementView.h"
#include "hub/screens/login/LoginScreenView.h"
#include "hub/screens/login/SharedLoginScreenView.h"
#include "hub/screens/profiles/ProfileCreateSceneView.h"
#include "hub/screens/profiles/ProfileSheetBehaviour.h"
#include "hub/screens/settings/LearningPath.h"
#include "hub/screens/video/VideoScreenView.h"
#include "hub/support/HubProgram.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace {

using namespace engine;
using namespace framework::kit;
using namespace hub;
using test::HubProgram;
using testing::IsEmpty;

struct ScreenCase {
    const char* name;
    // Brings the hub, with its children, to what is looked at.
    std::function<void(HubProgram& hub)> open;
};

// For what is only a part of a scene.
void Show(HubProgram& hub, const Node& part) {
    const SceneEntry stage{"Stage", [&](Scene& scene) {
                               UseHubTexts(scene);
                               Mount(ScreenLayer("Screen", {part}), scene);
                           }};
    Scenes::Load("Stage");
    hub.RunFrames(2);
}

void ShowProfileSheet(HubProgram& hub) {
    Show(hub, Embed<ProfileSheetBehaviour>("ProfileSheet"));
    Node::Get<Animator>(*SceneObject::Find("ProfileSheet")).SetBool(ProfileSheetBehaviour::IsVisible, true);
    hub.RunFor(0.4f);
}

void ShowLaunchpad(HubProgram& hub) {
    Scenes::Load("TovariFamilyLaunchpad");
    hub.RunFor(1);
}

void ShowChildrenInSettings(HubProgram& hub) {
    Scenes::Load("TovariSettingsPage");
    hub.RunFrames(3);
    hub.Tap("KidsTab");
    hub.RunFrames(3);
}

// Over another scene, as ever.
void ShowCreation(HubProgram& hub) {
    Scenes::Load(ProfileCreateSceneView::kScene, LoadSceneMode::Additive);
    hub.RunFor(0.5f);
    Scenes::FindComponent<ProfileCreateSceneView>()->EnableSkipOption(true);
}

template <class View>
View& ShowLogin(HubProgram& hub) {
    Scenes::Load("TovariFamilyLoginMenu");
    hub.RunFrames(2);
    View& view = *Scenes::FindComponent<View>();
    view.SetVisible(true);
    return view;
}

void ShowChoices(HubProgram& hub) {
    hub.Manager().GoToTovariFamilyLoginMenu(LoginScreenLaunchData::Actions::ChooseSignupLoginOrSkip, true, false, {},
                                            {});
    hub.RunUntil([&] { return hub.Sees("AuthenticationChoicesDialog/Skip"); });
    hub.RunFor(0.5f);
}

void ShowGameMenu(HubProgram& hub, const char* scene) {
    Scenes::Load(scene);
    hub.RunFor(0.5f);
    if (hub.Sees("ParentsGateDialog")) hub.Type("1980");
    hub.RunFor(1.5f);
}

void AskForRating(HubProgram& hub) {
    RateAppeDialogExtension::RequestRateApp(*hub.Manager().UserDialogManager).Add(hub, {});
    hub.RunFor(0.3f);
}

const ScreenCase kScreens[] = {
    {"Rating", AskForRating},
    {"Feedback",
     [](HubProgram& hub) {
         AskForRating(hub);
         hub.Tap("No");
     }},
    {"LearningPath",
     [](HubProgram& hub) {
         Show(hub, Embed<LearningPathValuePropositionView>("LearningPath"));
         hub.RunFor(3);
     }},
    {"LoginShared", [](HubProgram& hub) { ShowLogin<SharedLoginScreenView>(hub).SetUser("kim.larsen@mail.example"); }},
    {"LoginBrowser", [](HubProgram& hub) { ShowLogin<LoginScreenView>(hub).AttemptAuthentication(); }},
    {"LoginCancel",
     [](HubProgram& hub) {
         ShowLogin<LoginScreenView>(hub).AttemptAuthentication();
         hub.RunFor(4);
     }},
    {"LoginError", [](HubProgram& hub) { ShowLogin<LoginScreenView>(hub).ShowError("Request timeout"); }},
    {"LoginChoices", ShowChoices},
    {"LoginBenefits",
     [](HubProgram& hub) {
         ShowChoices(hub);
         hub.Tap("AuthenticationChoicesDialog/Skip");
     }},
    {"Islands",
     [](HubProgram& hub) {
         Scenes::Load("TovariFamilyIslandsOverview");
         hub.RunFor(1);
     }},
    {"AppsHub",
     [](HubProgram& hub) {
         Scenes::Load("TovariFamilyAppsHub");
         hub.RunFor(0.5f);
         hub.Drag({700, 300}, {180, 300});
     }},
    {"Launchpad", ShowLaunchpad},
    {"LaunchpadDrawer",
     [](HubProgram& hub) {
         ShowLaunchpad(hub);
         // Another app, which is not installed.
         hub.PressKey(Key::Left);
         hub.RunFor(1);
         hub.Tap("LearnMore");
         hub.RunFor(0.5f);
     }},
    {"Settings", [](HubProgram&) { Scenes::Load("TovariSettingsPage"); }},
    {"Video",
     [](HubProgram& hub) {
         Scenes::Load("TovariFamilyVideo");
         hub.RunFrames(3);
         auto& view = *Scenes::FindComponent<VideoScreenView>();
         view.SkipButton().SetVisible(true);
         view.SubtitleDisplayer().LoadFromString(
             "00:00.000 --> 00:09.000\nSoon the pictures become letters, and the letters become numbers.");
         view.SubtitleDisplayer().UpdateForTime(1);
     }},
    {"SettingsWithoutAccount",
     [](HubProgram& hub) {
         const auto login = std::make_shared<LoginAccessControllerStub>(nullptr, *hub.Manager().Session);
         login->currentUserIsStubUser = true;
         hub.Manager().Foundations.push_back(std::exchange(hub.Manager().LoginAccessController, login));
         Scenes::Load("TovariSettingsPage");
     }},
    {"SettingsGames",
     [](HubProgram& hub) {
         Scenes::Load("TovariSettingsPage");
         hub.RunFrames(3);
         hub.Tap("Left/Games");
     }},
    {"SettingsChildren", ShowChildrenInSettings},
    {"SettingsChild",
     [](HubProgram& hub) {
         ShowChildrenInSettings(hub);
         hub.Tap(hub.Manager().ProfileManager->Profiles().back()->Id());
     }},
    {"SettingsDetails",
     [](HubProgram& hub) {
         ShowChildrenInSettings(hub);
         hub.Tap(hub.Manager().ProfileManager->Profiles().back()->Id());
         hub.RunFrames(3);
         hub.Tap("Who/Edit");
     }},
    {"Onboarding", [](HubProgram&) { Scenes::Load("OnboardingProfile"); }},
    {"GameMenu",
     [](HubProgram& hub) {
         ShowGameMenu(hub, "TovariFamilyGameMenu");
         Scenes::FindComponent<TovariAccountManagementView>()->InitializeButtons("anne-charlotte.moe@post.example.com",
                                                                                 5, true, true);
     }},
    {"GameMenuNewName",
     [](HubProgram& hub) {
         const auto children = hub.Manager().ProfileManager;
         children->SynchronizedDelete(children->Profiles().back(), {});
         ShowGameMenu(hub, "TovariFamilyGameMenu");
         hub.Tap("Create");
         hub.RunFor(2);
     }},
    {"QuickMenu", [](HubProgram& hub) { ShowGameMenu(hub, "TovariFamilyQuickGameMenu"); }},
    {"YearGate", [](HubProgram& hub) { hub.Manager().GoTroughParentGate({}, {}); }},
    {"ShapeGate", [](HubProgram&) { Scenes::Load("TovariFamilyParentGate"); }},
    {"ChildrenOfATest", [](HubProgram&) { Scenes::Load("GameProfileManagementTest"); }},
    {"CreateName",
     [](HubProgram& hub) {
         ShowCreation(hub);
         hub.Type("Nickname", "Mathilda-Jo");
         hub.Manager().UserDialogManager->DestroyAllRequests();
     }},
    {"CreateAge",
     [](HubProgram& hub) {
         ShowCreation(hub);
         hub.Type("Nickname", "Mathilde");
         hub.Tap("Name/Next");
     }},
    {"CreatePicture",
     [](HubProgram& hub) {
         ShowCreation(hub);
         hub.Type("Nickname", "Mathilde");
         hub.Tap("Name/Next");
         hub.Type("Years", "8");
         hub.Tap("Age/Next");
     }},
    {"ProfileSheet", ShowProfileSheet},
    {"ProfileSheetEditor",
     [](HubProgram& hub) {
         ShowProfileSheet(hub);
         hub.Tap("Edit");
     }},
};

// The last name is nearly as long as one may be.
void AddChildren(HubProgram& hub) {
    for (const auto& [name, avatar] : {std::pair{"Ada", "panda"},
                                       {"Emil", "robot"},
                                       {"Noor", ""},
                                       {"Mathilda", "Crab"},
                                       {"Anne-Charlotte Moe", "astronaut"}}) {
        SetAvatar(*hub.Await(hub.Manager().ProfileManager->SynchronizedCreate(name, {})), avatar);
    }
    hub.Manager().ProfileManager->SetCurrent(hub.Manager().ProfileManager->Profiles().front());
}

class HubScreens : public testing::TestWithParam<ScreenCase> {};

TEST_P(HubScreens, HasNoFaultInAnyLanguageOrShape) {
    HubProgram hub;
    hub.Start();
    ASSERT_TRUE(hub.Reaches("OnboardingProfile"));
    AddChildren(hub);
    LocalizationSettings& languages = hub.Manager().LocalizationProvider->Settings();
    GetParam().open(hub);
    hub.RunFor(0.5f);
    for (const auto& [width, height] : {std::pair{1024, 768}, {1920, 1080}, {390, 844}}) {
        hub.Resize(width, height);
        for (const std::string& language : languages.AvailableLocales()) {
            languages.SelectLocale(language);
            hub.RunFor(0.1f);
            EXPECT_THAT(hub.ScreenFaults(), IsEmpty()) << language << " at " << width;
            if (language == "en") hub.Screenshot(fmt::format("hub-{}-{}", GetParam().name, width));
        }
    }
}

// With all that it waits for: servers, files, motions, the next scene.
TEST_P(HubScreens, MayGoAtAnyMoment) {
    for (const int frames : {1, 5}) {
        HubProgram hub;
        hub.Start();
        ASSERT_TRUE(hub.Reaches("OnboardingProfile"));
        AddChildren(hub);
        GetParam().open(hub);
        hub.Tap(Vector2{512, 690});
        hub.RunFrames(frames);
        Scenes::Load("Game");
        hub.RunFor(1);
    }
}

INSTANTIATE_TEST_SUITE_P(, HubScreens, testing::ValuesIn(kScreens),
                         [](const auto& info) { return std::string(info.param.name); });

}  // namespace
