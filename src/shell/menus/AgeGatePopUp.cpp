/*
 * Times a press on a sheet and then runs the action that Open stored. The sheet and the veil
 * behind it share one parent layer, whose active flag is the record of whether the gate is open.
 * OnPointerDown notes the start time, Update compares it with the clock, and success and failure
 * both go through Reset, which forgets the press and the action and hides the layer.
 */
#include "shell/menus/AgeGatePopUp.h"

#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "shell/menus/SceneArt.h"

namespace shell {
namespace {

using namespace engine;

constexpr float kSecondsToHold = 3;
constexpr TextStyle kTitle{.face = FontFace::Title, .size = 40, .color = kInk};
constexpr TextStyle kContent{.face = FontFace::Reading, .size = 26, .color = kInk};

// Lies behind the gate, and closes it when it is pressed.
class AgeGateLocker final : public Control {
public:
    AgeGateLocker() { MarkAsSurface(); }

    void OnPointerDown(const PointerData&) override {
        Object().Parent()->GetComponentInChildren<AgeGatePopUp>()->Reset();
    }
};

}  // namespace

AgeGatePopUp& AgeGatePopUp::AddTo(Scene& scene) {
    const ui::Node sheet = ui::Icon("Sheet", "Scenes/Menus/AgeGate")
                               .At(kCenter)
                               .Size(540, 400)
                               .With<AgeGatePopUp>()
                               .Add({Caption("Title", "AgeGate.Title", kTitle, {0, 144}, 480),
                                     Caption("Content", "AgeGate.Content", kContent, {0, 70}, 480, 2)});
    SceneObject& layer = ui::Mount(GameLayer("AgeGate", {Veil().With<AgeGateLocker>(), sheet}), scene);
    layer.SetActive(false);
    return *layer.GetComponentInChildren<AgeGatePopUp>();
}

bool AgeGatePopUp::IsOpened() const {
    return Object().Parent()->IsActiveSelf();
}

void AgeGatePopUp::Open(PassThroughAction action) {
    m_Action = std::move(action);
    Object().Parent()->SetActive(true);
}

void AgeGatePopUp::Reset() {
    m_StartInputTime.reset();
    m_Action = nullptr;
    if (IsOpened()) Object().Parent()->SetActive(false);
}

void AgeGatePopUp::OnPointerDown(const PointerData&) {
    // A further press while one is being timed keeps the first start time.
    if (!m_StartInputTime) m_StartInputTime = Time::Now();
}

void AgeGatePopUp::OnPointerHeld(const PointerData& pointer) {
    if (!IsUnder(pointer)) Reset();
}

void AgeGatePopUp::Update() {
    // A press at 10.0 counts in the first update after 13.0; at exactly 13.0 it still waits.
    if (!m_StartInputTime || Time::Now() <= *m_StartInputTime + kSecondsToHold) return;
    // Taken out first, because Reset drops the stored action. Running it last lets it open the
    // gate again without the new action being cleared.
    const PassThroughAction action = std::move(m_Action);
    Reset();
    if (action) action();
}

}  // namespace shell
