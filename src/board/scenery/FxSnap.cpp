/*
 * Draws an animated beam between two points and the same end picture over both of them. The
 * template registered here hands the two materials to the component, and GetInstance makes the
 * shared object from it. SetPos only stores the points and ShowFx only switches the object, so
 * nothing appears until DrawGUI runs with the object active and two different points.
 */
#include "board/scenery/FxSnap.h"

#include <cmath>
#include <string>

#include "engine/imgui/GUI.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/SceneObject.h"
#include "gui/screen/GUIUtility.h"

namespace board {

using namespace engine;
using gui::GUIUtility;

namespace {

constexpr float kBeamWidth = 30;
constexpr Vector2 kEndSize{30, 30};
constexpr float kSecondsPerFrame = 0.1f;
constexpr int kColumns = 4;
constexpr int kRows = 2;

const ObjectTemplate snap{std::string{FxSnap::kTemplate}, [](SceneObject& object) {
                              object.AddComponent<FxSnap>(Material{.mainTexture = Texture::Load("Anims/FxSnap/Beam")},
                                                          Material{.mainTexture = Texture::Load("Anims/FxSnap/End")});
                          }};

// Eight frames of 0.1 seconds loop every 0.8. At 0.55 seconds the frame is 5, thus column 1 and
// row 1, and its part of the sheet starts at (0.25, 0.5).
Rect SheetFrame(float seconds) {
    constexpr Vector2 kSize{1.0f / kColumns, 1.0f / kRows};
    const int frame = static_cast<int>(seconds / kSecondsPerFrame) % (kColumns * kRows);
    const int row = frame / kColumns;
    return Rect::At(Scale({static_cast<float>(frame % kColumns), static_cast<float>(row)}, kSize), kSize);
}

}  // namespace

FxSnap::FxSnap(const Material& beam, const Material& ends) : m_BeamTexMat(beam), m_SnapOriginTexMat(ends) {}

FxSnap& FxSnap::GetInstance() {
    static Ref<FxSnap> instance;
    if (!instance) {
        instance = ObjectTemplate::Instantiate(kTemplate)->GetComponent<FxSnap>();
        instance->Object().KeepAcrossScenes();
        instance->ShowFx(false);
    }
    return *instance;
}

void FxSnap::ShowFx(bool show) {
    Object().SetActive(show);
}

void FxSnap::SetPos(Vector2 from, Vector2 to) {
    m_FromPos = from;
    m_ToPos = to;
}

void FxSnap::DrawGUI() const {
    // Equal ends leave the beam no length and no direction.
    if (!Object().IsActiveInHierarchy() || m_FromPos == m_ToPos) return;
    DrawBeam();
    for (const Vector2 end : {m_FromPos, m_ToPos}) {
        GUI::DrawTexture(GUIUtility::AdaptToScreenRect(Rect::Around(end, kEndSize)), m_SnapOriginTexMat.mainTexture,
                         m_SnapOriginTexMat);
    }
}

// The picture hangs straight down from the start, and is then turned towards the end.
void FxSnap::DrawBeam() const {
    // Both ends are adapted before the subtraction, so that length and angle hold in device
    // pixels.
    const Vector2 from = GUIUtility::AdaptToScreen(m_FromPos);
    const Vector2 way = GUIUtility::AdaptToScreen(m_ToPos) - from;
    const float width = kBeamWidth * GUIUtility::AdaptScreenWidthFactor();
    const GUIScope scope;
    // The picture already points down, which is 90 degrees where y grows downwards. An end to the
    // right has angle 0 and so turns it by -90.
    GUI::RotateAroundPivot(std::atan2(way.y, way.x) * kRadToDeg - 90, from);
    GUI::DrawTexture({from.x - width / 2, from.y, width, way.Magnitude()}, m_BeamTexMat.mainTexture, m_BeamTexMat,
                     SheetFrame(m_Clock.Elapsed()));
}

}  // namespace board
