/*
 * Builds the scene of the parents' settings and decides what is in front: one of two pages chosen
 * by tabs, the panel about a child, or the views about the learning path and all games. Tabs
 * choose a page by its title, and OnCurrentPageChanged brings the heading and the tabs in line
 * with the current page. Web addresses, whoever asks for them, pass through Browse, which drops
 * calls that follow each other too quickly.
 */
#include "hub/screens/settings/SettingsPageController.h"

#include "engine/app/Application.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/scene/Scenes.h"
#include "framework/kit/Kit.h"
#include "hub/core/BackendSettings.h"
#include "hub/core/HubTexts.h"
#include "hub/core/Scenery.h"
#include "hub/core/ScreenOrientationUtility.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/screens/settings/AccountView.h"
#include "hub/screens/settings/AllGamesView.h"
#include "hub/screens/settings/InfiniteScroll.h"
#include "hub/screens/settings/LearningPath.h"
#include "hub/screens/settings/ProfileEditView.h"
#include "hub/screens/settings/SettingsProfileListView.h"
#include "hub/screens/widgets/PageHeader.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

namespace {

const SceneEntry scene{"TovariSettingsPage", [](Scene& settings) {
                           UseHubTexts(settings);
                           Mount(Embed<SettingsPageController>("Settings"), settings);
                           Mount(FocusRing::Layer(), settings);
                       }};

}  // namespace

// clang-format off
Node SettingsPageController::Tree() {
    // Fills `pages` while the views are set up. InitialPageTitle searches that list, so it can be
    // asked only afterwards.
    const auto page = [this](PageView& view) { pages.emplace_back(view); };
    return ScreenLayer("Settings", {
        Seascape(kSettingsHorizon, {}),
        Boats(),
        Safe({
            Tabs(),
            Embed<AccountView>("Account").At(kCenter, {0, 20}).Size(976, 512)
                .Or(Upright().Fill({132, 12, 76})).Set<AccountView>(page),
            Embed<MyKidsView>("Kids").At(kCenter, {0, 14}).Size(976, 524)
                .Or(Upright().Fill({140, 12, 76})).Set<MyKidsView>(page).Hidden(),
            PageTitle("Title").With<LocalizeText>().Into(titleText),
        }),
        Embed<ProfileEditView>("Profile").Hidden().Into(profileEditView),
        Safe({BackButton("Back").OnClick([this] { OnBackButtonPressed(); })}),
        Embed<LearningPathValuePropositionView>("LearningPath").Hidden().Into(learningPathValuePropositionView),
        Embed<ShowAllGamesViewController>("AllGames").Into(showAllGamesCanvas),
    }).Then([this](SceneObject& page) {
        // The button belongs to the tree of ProfileEditView, and the view it needs is a child of
        // this page. Here both exist, so this is the place to join them.
        auto& entry = *page.GetComponentInChildren<LearningPathButton>();
        entry.learningPathValuePropositionView = learningPathValuePropositionView;
    });
}

Node SettingsPageController::Tabs() {
    // The title is also the key by which SetPage finds the page, so it must equal what the page
    // returns from Title(), such as "my-kids" for MyKidsView.
    const auto tab = [this](const char* name, const std::string& title, const char* icon) {
        return Tab(name, title, icon).Size(kAll, kAll).Set<Toggle>([this, title](Toggle& toggle) {
            // Changing tabs switches one toggle on and another off. Only the one going on may
            // choose a page.
            toggle.onValueChanged.Add(*this, [this, title](bool on) { if (on) SetPage(title); });
        });
    };
    return Row("Tabs", {.gap = 8}, {
        tab("AccountTab", "account", "Icons/Account"),
        tab("KidsTab", "my-kids", "Icons/Group"),
    }).With<ToggleGroup>().At(kTopRight, {-16, -22}).Size(420, 52)
        .Or(Upright().At(kTop, {0, -76}).Size(kAll - 24, 48));
}
// clang-format on

Node SettingsPageController::Boats() {
    constexpr float kSpeed = 0.4f;
    Nodes boats;
    // Each name serves twice, for the node and for its picture: "Boat1" shows "Hub/Strip/Boat1".
    for (const char* boat : {"Boat1", "Boat2", "Boat3", "Boat4", "Boat5", "Boat6"}) {
        boats.push_back(Icon(boat, std::string("Hub/Strip/") + boat).Size(140, 130).Or(Upright().Size(84, 78)));
    }
    return InfiniteScroll::Strip("Strip", 90, 30, std::move(boats), kSpeed)
        .At(kBottom)
        .Size(kAll, 130)
        .Or(Upright().Height(78));
}

// Looks for the account by its type, so its place in `pages` doesn't matter. The result is used
// unchecked, which requires an AccountView among the pages.
std::string SettingsPageController::InitialPageTitle() const {
    const auto isAccount = [](const Ref<PageView>& page) { return dynamic_cast<AccountView*>(page.Get()); };
    return (*std::ranges::find_if(pages, isAccount))->Title();
}

void SettingsPageController::Start() {
    PageViewController::Start();
    ScreenOrientationUtility::ForcePortrait();
}

void SettingsPageController::OnCurrentPageChanged() {
    titleText->SetReference(CurrentPage()->Title());
    // With two pages, whatever isn't the account must be the children. A third page would need its
    // own case here.
    const char* const tab = CurrentPage()->Title() == InitialPageTitle() ? "AccountTab" : "KidsTab";
    for (Toggle* toggle : Object().GetComponentInChildren<ToggleGroup>()->Toggles()) {
        // With a notification the toggle would call SetPage again for the page that has just
        // become the current one.
        if (toggle->Object().Name() == tab) toggle->SetOnWithoutNotify(true);
    }
}

void SettingsPageController::OnBackButtonPressed() {
    if (profileEditView->Object().IsActiveSelf()) {
        profileEditView->Close();
        // OpenProfileSettings has replaced the heading with the child's nickname, so the title of
        // the page below is put back.
        return titleText->SetReference(CurrentPage()->Title());
    }
    TovariFamilyManager& manager = *TovariFamilyManager::Instance();
    // The first press sets the flag, and further ones end here while the scene is already
    // changing.
    if (std::exchange(m_IsLeaving, true)) return;
    switch (manager.SettingsOrigin) {
    case SettingsOrigin::Launchpad: return manager.GoToLaunchpadMenu(false);
    case SettingsOrigin::IslandsOverview: return manager.GoToIslandsOverview();
    }
    // Reached only if the origin matched neither case. Without this, Back would not respond to
    // another press.
    m_IsLeaving = false;
    Log::Error(fmt::format("Origin of setting page was not specified or not supported: {}",
                           static_cast<int>(manager.SettingsOrigin)));
}

void SettingsPageController::OpenProfileSettings(const profiles::ProfilePtr& profile) {
    profileEditView->SetProfile(profile);
    learningPathValuePropositionView->SetProfile(profile);
    // A nickname is no key of the hub's texts, so it goes straight to the label instead of through
    // SetReference.
    titleText->Text().SetText(profile->Nickname());
    profileEditView->Object().SetActive(true);
}

void SettingsPageController::openShowGamesView() {
    showAllGamesCanvas->ShowView();
}

// --- Outside the program

void SettingsPageController::OpenUrl(const std::string& url) {
    Browse(url);
}

// The address is looked up like a text, so each language can lead to a page of its own.
void SettingsPageController::OpenUrlLocalized(const std::string& urlKey) {
    const std::string address = TovariFamilyManager::Instance()->LocalizeText(urlKey);
    Log::Info(address);
    OpenUrl(address);
}

void SettingsPageController::OpenDeleteAccount() {
    // Browse returns false for a call that came too soon, or if the address couldn't be opened.
    // The program then keeps running.
    if (Browse(TovariFamilyManager::Instance()->BackendSettings().deleteAccountEndpoint)) Application::Quit();
}

bool SettingsPageController::Browse(const std::string& url) {
    constexpr float kSecondsForABrowser = 1;
    const float now = Time::RealTime();
    // Opened at 10.0, a call at 10.6 is dropped and one at 11.0 goes through. The initial -1 means
    // that nothing was opened yet, so the first call passes even within the first second.
    if (m_BrowsedAt >= 0 && now - m_BrowsedAt < kSecondsForABrowser) return false;
    // Set before the result is known, so a failed attempt also starts the wait. Dropped calls
    // don't get this far and don't prolong it.
    m_BrowsedAt = now;
    return Application::OpenUrl(url);
}

}  // namespace hub
