// What stands on the title screen, and where.

#include <fmt/core.h>

#include "engine/graphics/Camera.h"
#include "engine/scene/Scenes.h"
#include "hub/screens/appshub/HubButtons.h"
#include "shell/menus/AgeGatePopUp.h"
#include "shell/menus/SceneArt.h"
#include "shell/title/ExtrasPopup.h"
#include "shell/title/Firefly.h"
#include "shell/title/IntroMenu.h"

namespace shell {
namespace {

using namespace engine;

// The middle of each island's lower edge. They lie in an arch round the box, the nearer ones on top.
constexpr Vector3 kIslands[] = {{0.15f, 0.137f, 8},  {0.275f, 0.282f, 6}, {0.1f, 0.362f, 4},  {0.21f, 0.502f, 2},
                                {0.4f, 0.517f, 2},   {0.6f, 0.517f, 2},   {0.79f, 0.502f, 2}, {0.9f, 0.362f, 4},
                                {0.725f, 0.282f, 6}, {0.85f, 0.137f, 8}};
constexpr Vector2 kFireflies[] = {{0.2f, 0.4f},   {0.3f, 0.25f}, {0.75f, 0.45f},
                                  {0.82f, 0.28f}, {0.62f, 0.5f}, {0.12f, 0.52f}};
constexpr TextStyle kLargeButton{.face = FontFace::Title, .size = 48, .color = kPaper};

void AddScenery(Scene& scene) {
    PlacePanorama(scene.CreateObject("Fond"), "Images/IntroCV2/fondA");
    for (int number = 1; const Vector3 place : kIslands) {
        SceneObject& island = scene.CreateObject(fmt::format("Island{}", number));
        PlacePicture(island, fmt::format("Scenes/Intro/Island{}", number), {place.XY(), {0, 48}, place.z});
        PlacePicture(island.CreateChild("Landmarks"), fmt::format("Scenes/Intro/Landmarks{}", number),
                     {{}, {0, 80}, place.z + 0.5f});
        ++number;
    }
    PlacePicture(scene.CreateObject("LeavesLeft"), "Scenes/Intro/LeavesLeft", {kBottomLeft, {115, 110}, 10});
    PlacePicture(scene.CreateObject("LeavesRight"), "Scenes/Intro/LeavesRight", {kBottomRight, {-115, 110}, 10});
    PlacePicture(scene.CreateObject("ButQuit"), "Scenes/Intro/ButQuit", {kTopLeft, {50, -50}, 11, {68, 68}});
    for (const char* const hidden : {"ButEditor", "ButWeb"}) {
        PlacePicture(scene.CreateObject(hidden), "Scenes/Intro/ButQuit", {kTop, {0, -50}, 11});
    }
}

SceneObject& AddFireflies(Scene& scene) {
    SceneObject& swarm = scene.CreateObject("Fireflies");
    for (const Vector2 place : kFireflies) {
        SceneObject& firefly = swarm.CreateChild("Firefly");
        PlacePicture(firefly, "Scenes/Intro/Firefly", {.anchor = place, .z = 11});
        firefly.AddComponent<Firefly>().nervous = 0.002f;
    }
    return swarm;
}

ui::Node LargeButton(std::string name, std::string picture, std::string key) {
    return PictureButton(std::move(name), std::move(picture))
        .At(kBottom, {0, 76})
        .Pivot(kCenter)
        .Add({Caption("Label", std::move(key), kLargeButton, {0, 9}, 220)});
}

std::vector<BT_PopupExtras> ExtrasCards() {
    using enum BT_PopupExtras::PopupAction;
    return {{"Practice", "Scenes/Intro/ExtrasPractice", "Intro.SideB", ChangeSide},
            {"HallOfFame", "Scenes/Intro/ExtrasHallOfFame", "HallOfFame.Title", LoadScene, "ScHallOfFame"},
            {"About", "Scenes/Intro/ExtrasAbout", "About.Title", LoadScene, "ScAbout"}};
}

void Build(Scene& scene) {
    scene.CreateObject("Camera").AddComponent<Camera>();
    AddScenery(scene);

    IntroMenu& menu = scene.CreateObject("Menu").AddComponent<IntroMenu>();
    menu.m_SkelkZoom = 1.2f;
    // Any further, and neighbours would collide in a window of 4:3.
    menu.m_MaxIslandMvtDist = 0.008f;
    menu.m_IslandMvtSpeed = 0.00005f;
    menu.fireflies = AddFireflies(scene);

    const ui::Node play = LargeButton("Play", "Scenes/Intro/PlayButton", "Play").Into(menu.playButton);
    const ui::Node practice =
        LargeButton("Practice", "Scenes/Intro/PracticeButton", "Intro.Practice").Into(menu.practiceButton);
    const ui::Node gift =
        ui::Embed<BT_OpenPopupExtras>("Extras").At(kBottomRight, {-77, 65}).Pivot(kCenter).Into(menu.m_BtOpenExtra);
    menu.buttonCanvas = ui::Mount(GameLayer("Buttons", {play, practice}), scene);
    ui::Mount(GameLayer("Corner", {gift}), scene);
    // The only ways back into the family hub. Without one they stay away.
    const ui::Node planet = ui::Embed<hub::TovariFamilyAppsHubButton>("Apps").At(kTopRight, {-92, -8}).Size(80, 80);
    const ui::Node parents = ui::Embed<hub::TovariFamilySettingsButton>("Parents").At(kTopRight, {-16, -16});
    ui::Mount(GameLayer("FamilyCorner", {planet, parents}), scene);
    ui::Mount(ui::Embed<ExtrasPopup>("ExtrasPopup", ExtrasCards()).Into(menu.m_ExtrasPopup).Hidden(), scene);
    menu.m_AgeGatePopUp = AgeGatePopUp::AddTo(scene);
}

const SceneEntry entry{"Intro", Build};

}  // namespace
}  // namespace shell
