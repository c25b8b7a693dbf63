// The way through the hub while its screens are being built: one button each. Whoever brings the real scene takes its
// row away here.

#include "framework/kit/FocusRing.h"
#include "framework/kit/Kit.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/screens/HubTexts.h"
#include "hub/screens/Scenery.h"

namespace hub {
namespace {

using namespace engine;
using namespace framework::kit;

using Way = void (*)(TovariFamilyManager&);

SceneEntry PlainScene(const std::string& name, const std::string& titleKey, const std::string& buttonKey, Way way) {
    return {
        name, [=](Scene& scene) {
            UseHubTexts(scene);
            const auto leave = [way] { way(*TovariFamilyManager::Instance()); };
            Mount(ScreenLayer(
                      name, {Seascape({.wide = 60, .upright = 40}, {}),
                             Column("Panel", {.padding = 36, .gap = 24},
                                    {Text("Title", kTitle, titleKey), PrimaryButton("Next", buttonKey).OnClick(leave)})
                                 .Plate(kSheet)
                                 .At(kCenter)
                                 .MaxWidth(420)}),
                  scene);
            Mount(FocusRing::Layer(), scene);
        }};
}

const SceneEntry gameMenu = PlainScene("TovariFamilyGameMenu", "who_plays_title", "next",
                                       [](TovariFamilyManager& manager) { manager.GoToIslandsOverview(); });

}  // namespace
}  // namespace hub
