/*
 * Lays out the main menu and registers the template of its title. Tree nests the parts that Notes
 * and TutorArrow build, and Into stores the nodes that the header's accessors hand out. Most of
 * the placements have a second form after Or, for upright screens.
 */
#include "accounts/mainmenu/MainMenuView.h"

#include "accounts/base/Scenery.h"
#include "backend/releases/AppVersionDisplayer.h"
#include "engine/scene/ObjectTemplate.h"
#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

namespace {

// The path is the default of titleResourcePath in the controller's settings, by which the
// controller instantiates it into the title container. Another path here would need the same
// change there.
const ObjectTemplate title{"Navigation/Title_UI",
                           [](SceneObject& object) { MountOn(Icon("Title", "School/Title"), object); }};

}  // namespace

// clang-format off
Node MainMenuView::Tree() {
    // The decor stands outside Safe and before it, apart from the parts that must stay within the
    // safe area. The title keeps its ratio of 3 to 1 in both forms: 450 by 150, and 300 by 100.
    return ScreenLayer("MainMenu", {
        Stack("CustomDecor").Into(m_CustomDecorContainer),
        Safe({
            Stack("Title").At(kTop, {0, -48}).Size(450, 150)
                .Or(Upright().Offset({0, -76}).Size(300, 100)).Into(m_TitleContainer),
            Stage("Stage", {
                Embed<ProfileSelectorView>("ProfileSelector").Into(m_ProfileSelector),
            }).Into(m_Pedestal, "Pedestal"),
            Notes(),
            SecondaryButton("Profiles", "Corvane.Profiles.Title", "Icons/Group")
                .At(kBottomRight, {-16, 16}).Height(64)
                .Or(Upright().Offset({-8, 12}).Height(56)).Into(m_ProfilesButton),
            TutorArrow().Hidden().Into(m_TutorArrow),
        }),
    });
}

Node MainMenuView::Notes() {
    return Row("Notes", {.gap = 4}, {
        RoundButton("About", Tone::Paper, "Icons/Info", 48).With<SpokenName>("Corvane.About").Into(m_AboutButton),
        Embed<AppUpdateNotifierView>("UpdateBadge").Into(m_UpdateBadge),
        Text("Version", kNote).Into(m_Version),
    }).At(kBottomLeft, {16, 16}).Height(48)
      .With<backend::AppVersionDisplayer>()
      .Set<backend::AppVersionDisplayer>([this](backend::AppVersionDisplayer& displayer) {
          // The displayer writes to the label that the row stores in m_Version.
          displayer.text = m_Version;
          displayer.mode = backend::AppVersionDisplayer::Mode::Version;
      });
}

Node MainMenuView::TutorArrow() {
    // The offsets depend on each other and on the Profiles button. The mascot ends at 216 + 240 =
    // 456 and the hint begins at 474; upright it is 396 and 414, again 18 apart. The button ends
    // at 16 + 64 = 80 and the arrow begins at 84; upright it is 68 and 72. PassThrough leaves the
    // taps to what lies beneath.
    return Stack("TutorArrow", {
        Figure("Mascot", "School/Mascot").At(kBottom, {0, 216}).Size(240, 240)
            .Or(Upright().Offset({0, 228}).Size(168, 168)),
        Speech("Hint", kTitle, "Corvane.Profiles.Empty").At(kBottom, {0, 474}).Or(Upright().Offset({0, 414})),
        Icon("Arrow", "School/TutorArrow").At(kBottomRight, {-52, 84}).Size(140, 140)
            .Or(Upright().Offset({-24, 72}).Size(96, 96)).Do(Dip),
    }).PassThrough();
}
// clang-format on

}  // namespace accounts
