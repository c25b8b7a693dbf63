/*
 * Builds the settings dialog, whose reset button must be held for three seconds before the reset
 * command runs. Tree makes the nodes and stores the button, Inject looks for the command, and
 * Start joins the two, so the tree has to be built before Start.
 */
#include "accounts/status/SettingMenuView.h"

#include "accounts/sessions/ResetProgressionCommand.h"
#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"
#include "framework/views/ViewSwitches.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

namespace {

constexpr float kSecondsToReset = 3;

}  // namespace

// clang-format off
Node SettingMenuView::Tree() {
    return DialogLayer("Settings", {
        Backdrop("Overlay"),
        Sheet("Sheet", 480, Seal("Icons/Settings", kPlum), {
            Text("Title", kTitle, "Corvane.Settings.Title"),
            Stack("ResetProgression", {
                ProgressRing("Ring", kStop).At(kCenter).Add({
                    RoundButton("Reset", Tone::Danger, "Icons/Reset", 104)
                        .With<SpokenName>("Corvane.Settings.ResetProgression").At(kCenter)
                        .With<TimedButton>(kSecondsToReset).Into(m_ResetProgression),
                }).Then([this](SceneObject& ring) {
                    // The button is a child of the ring and must already be stored by Into when
                    // this runs. It gets the ring's Fill picture as its background.
                    m_ResetProgression->background = Node::Get<Picture>(ring, "Fill");
                }),
            }).Height(152),
            Text("Hint", kBody, "Corvane.Settings.ResetProgression"),
            CloseButton("Close").With<SpokenName>("Corvane.Spoken.Close").OnClick([this] { SetVisible(false); }),
        }),
    }).Then(framework::HideOnOverlay);
}
// clang-format on

void SettingMenuView::Inject(Container& container) {
    // A missing command is allowed here, which is why the handler in Start tests the pointer.
    m_ResetProgressionCommand = container.TryResolve<IResetProgressionCommand>();
}

void SettingMenuView::Start() {
    View::Start();
    // Tied to the end of the timer and not to a click, so a short press resets nothing.
    m_ResetProgression->TimerEnd.Add(*this, [this](TimedButton&) {
        if (m_ResetProgressionCommand) m_ResetProgressionCommand->Execute({}, {});
    });
}

}  // namespace accounts
