#include "hub/screens/settings/AllGamesView.h"

#include "engine/canvas/CanvasGroup.h"
#include "framework/kit/Kit.h"
#include "hub/core/Scenery.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/screens/launchpad/FamilyCatalogue.h"
#include "hub/screens/launchpad/TovariFamilyManagerAppSwitchExtension.h"
#include "hub/screens/widgets/PageHeader.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

namespace {

// From the settings, which lie at the host's own depth.
constexpr int kInFront = depth::kHostScreen - 2;
constexpr int kBehind = depth::kHostScreen + 2;

constexpr Vector2 kCell{464, 136};
constexpr Vector2 kUprightCell{351, 100};

}  // namespace

// --- One app

// clang-format off
Node GameItem::Tree() {
    constexpr TextStyle kName = Type(FontFace::Title, 28, 22);
    constexpr TextStyle kNote = Type(FontFace::Reading, 20, 16);
    return Row("Game", {.padding = {0, 20, 6, 16}, .gap = 16}, {
        Icon("Icon").Size(96, 96).Or(Upright().Size(68, 68)).Into(icon),
        Column("Names", {}, {
            Text("Name", kName).Align(kLeft).Height(38).Or(Upright().Height(32)).Into(title),
            Text("Note", kNote).Tint(kCalm).Align(kLeft).Height(28).Or(Upright().Height(24)).Into(subTitle),
        }).Grow(),
        RoundButton("Open", Tone::Secondary, "Icons/Download", 64).Or(Upright().Size(52, 52))
            .Into(button).Into(buttonIcon, "Sign"),
    }).Plate({"Kit/Tile", border::kTile}).Or(Upright().Padding({0, 12, 6, 12}).Gap(12));
}
// clang-format on

void GameItem::SetData(LaunchpadAppItem item) {
    TovariFamilyManager& manager = *TovariFamilyManager::Instance();
    appData = std::move(item);
    icon->SetPicture(appData.appIcon);
    isDownloaded = TovariFamilyManagerAppSwitchExtension::IsAppInstalled(manager, appData);
    buttonIcon->SetPicture(isDownloaded ? "Icons/Launch" : "Icons/Download");
    RefreshText();
    subscription = manager.OnLocaleChangedObservable().Subscribe([this](const Unit&) { RefreshText(); });
    button->onClick.Add(*this,
                        [this, &manager] { TovariFamilyManagerAppSwitchExtension::OpenApp(manager, appData, [] {}); });
}

void GameItem::RefreshText() {
    const TovariFamilyManager& manager = *TovariFamilyManager::Instance();
    title->SetText(appData.GetDisplayName());
    subTitle->SetText(isDownloaded ? manager.LocalizeText("launchpad_installed")
                                   : manager.LocalizeText("launchpad_menu_age", {appData.ageSpan}));
}

// --- All of them

Node ShowAllGamesCategories::Tree() {
    const Node games = Grid("Games", {.gap = 20, .cell = kCell})
                           .Or(Upright().AsGrid({.gap = 10, .align = kTop, .cell = kUprightCell}))
                           .Height(kAll)
                           .Into(includedGames);
    return Scroll("Section", games);
}

void ShowAllGamesCategories::Start() {
    for (const LaunchpadAppItem& item : appItems) {
        Node::Get<GameItem>(Mount(Embed<GameItem>(item.CurrentPlatformUri()), *includedGames)).SetData(item);
    }
    includedGames->Parent()->SetActive(true);
}

// clang-format off
Node ShowAllGamesViewController::Tree() {
    const auto offerAll = [](ShowAllGamesCategories& games) { games.appItems = FamilyCatalogue::Load().appItems; };
    return Layer("AllGames", kBehind, {
        Seascape(kSettingsHorizon, {}),
        Safe({
            Embed<ShowAllGamesCategories>("Section").Set<ShowAllGamesCategories>(offerAll)
                .At(kCenter, {0, 14}).Size(976, 524).Or(Upright().Fill({80, 12, 12})),
            PageTitle("Title", "all_games").Width(600).Or(Upright().Width(280)),
            BackButton("Close").OnClick([this] { CloseView(); }),
        }),
    }).Fill().Alpha(0).PassThrough();
}
// clang-format on

void ShowAllGamesViewController::ShowView() {
    Show(true);
}

void ShowAllGamesViewController::CloseView() {
    Show(false);
}

// There is no need to draw it while it lies behind, and neither a finger nor a key may reach it there.
void ShowAllGamesViewController::Show(bool shown) {
    Object().GetComponent<Canvas>()->SetDepth(shown ? kInFront : kBehind);
    CanvasGroup& group = *Object().GetComponent<CanvasGroup>();
    group.alpha = shown ? 1 : 0;
    group.blocksRaycasts = shown;
}

}  // namespace hub
