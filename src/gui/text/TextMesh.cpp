/*
 * Draws a text at an object's place in the world through the GUI, keeps it translated and can
 * shrink it to a width. The three components meet on one object: the localizer writes into the
 * mesh, and the constraint measures the mesh and changes the object's scale, from which the
 * letters take their height.
 */
#include "gui/text/TextMesh.h"

#include <algorithm>

#include "engine/graphics/Camera.h"
#include "engine/imgui/GUI.h"
#include "engine/scene/SceneObject.h"
#include "gui/text/LineBreaking.h"
#include "gui/text/TextManager.h"

namespace gui {

using namespace engine;

float TextMesh::Width() const {
    // Measuring at one fixed size keeps the width independent of camera and window. A text 220
    // pixels wide at 44, with letters 0.5 units high, is 220 / 44 * 0.5 = 2.5 units wide.
    constexpr int kMeasuringSize = 44;
    return StyleOfSize(kMeasuringSize).CalcSize(text).x / kMeasuringSize * LetterHeight();
}

void TextMesh::OnGUI() {
    const Camera* camera = Camera::Seeing(Object().m_Layer);
    const int pixels = camera ? RoundToInt(LetterHeight() * camera->PixelsPerUnit()) : 0;
    // Also covers the case without a camera, where `pixels` is 0, so the pointer is not used
    // below.
    if (pixels < 1) return;
    const GUIStyle style = StyleOfSize(pixels);
    GUI::Label(Rect::Around(camera->WorldToPixel(Object().Position()), style.CalcSize(text)), text, style);
}

float TextMesh::LetterHeight() const {
    return characterSize * Object().WorldScale().y;
}

GUIStyle TextMesh::StyleOfSize(int pixels) const {
    return {.font = face ? Font::Get(*face, pixels) : FontManager::GetFont(fontType, 0).font,
            .fontSize = pixels,
            .textColor = color,
            .alignment = TextAnchor::MiddleCenter};
}

void TextMeshLocalizer::SetText(std::string_view text) {
    if (auto* mesh = Object().GetComponent<TextMesh>()) mesh->text = BreakLine(text, NbrMaxCharPerLine);
}

void TextMeshLocalizer::Update() {
    if (m_LastTextMgrLanguage != TextManager::Instance().CurrentLanguage()) Translate();
}

void TextMeshLocalizer::Translate() {
    // If the flag is off from the start, the stored language stays `Max`, so switching it on later
    // translates at the next `Update`.
    if (!m_UseTextMgr) return;
    m_LastTextMgrLanguage = TextManager::Instance().CurrentLanguage();
    SetText(TextManager::Instance().Get(Key));
}

void TextMeshConstraints::Start() {
    constexpr float kStep = 0.1f;
    // A little more than a step, so that rounding cannot leave a scale of next to nothing.
    constexpr float kSmallestToShrink = kStep * 1.01f;
    const TextMesh* mesh = Object().GetComponent<TextMesh>();
    Vector3& scale = Object().m_LocalScale;
    // Runs once, so a longer text set later is not shrunk. From scale 1, a width of 3 and a target
    // of 2 take four steps: 0.7 still gives 2.1, 0.6 gives 1.8. At a scale of about 0.1 it stops,
    // even if the text is still too wide.
    while (mesh && mesh->Width() > m_TargetWidth && std::min(scale.x, scale.y) > kSmallestToShrink) {
        scale = scale - Vector3{kStep, kStep, kStep};
    }
}

}  // namespace gui
