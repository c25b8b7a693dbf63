#include "accounts/mainmenu/AppUpdateNotifierView.h"

#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;
using enum AppUpdateNotifierViewState;

namespace {

// Each state is a clip that shows the child of its name alone.
const char* NameOf(AppUpdateNotifierViewState state) {
    switch (state) {
    case UpToDate: return "UpToDate";
    case AvailableUpdate: return "AvailableUpdate";
    case AvailableUpdateSeen: return "AvailableUpdateSeen";
    }
    throw ArgumentError("state");
}

AnimationClip ShowOnly(AppUpdateNotifierViewState state) {
    return {.pose = [name = NameOf(state)](SceneObject& badge, float) {
        for (SceneObject* sign : badge.Children()) sign->SetActive(sign->Name() == name);
    }};
}

}  // namespace

// clang-format off
Node AppUpdateNotifierView::Tree() {
    return Stack("UpdateBadge", {
        Icon(NameOf(UpToDate), "Icons/UpdateUpToDate"),
        Icon(NameOf(AvailableUpdate), "Icons/UpdateAvailable").Do(Swell).Hidden(),
        Icon(NameOf(AvailableUpdateSeen), "Icons/UpdateSeen").Hidden(),
    }).Size(48, 48).Clickable().Into(m_Button)
      .With<SpokenName>("Corvane.AppUpdateNotifier.UpdateAvailable.Title")
      .Animate(NameOf(UpToDate), ShowOnly(UpToDate))
      .Animate(NameOf(AvailableUpdate), ShowOnly(AvailableUpdate))
      .Animate(NameOf(AvailableUpdateSeen), ShowOnly(AvailableUpdateSeen)).Into(m_Animator);
}
// clang-format on

void AppUpdateNotifierView::SetState(AppUpdateNotifierViewState state) {
    if (std::exchange(m_State, state) != state) m_Animator->SetTrigger(NameOf(state));
}

void AppUpdateNotifierView::Start() {
    View::Start();
    m_Animator->SetTrigger(NameOf(m_State));
    m_Button->onClick.Add(*this, [this] { m_OnClick(); });
}

}  // namespace accounts
