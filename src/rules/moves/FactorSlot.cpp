/*
 * Places and animates a slot picture on the top or bottom edge of a sum's bracket. The constructor
 * fixes the geometry once, and the other methods derive their areas from that rectangle. The
 * running picture action doubles as the open state: Open creates it, and Close ends and drops it.
 */
#include "rules/moves/FactorSlot.h"

#include "gui/math/GeometryUtility.h"
#include "rules/moves/Move.h"

namespace rules {

using namespace actions;
using namespace engine;

namespace {

constexpr float kOpeningSeconds = 0.25f;
constexpr float kPictureZoom = 2;

}  // namespace

// The texture's initializer reads m_SlotIsAbove, so that field must stay declared before
// m_TexSlot.
FactorSlot::FactorSlot(equation::CardGroupAdd* sum, bool row)
    : m_ParentAdd(sum),
      m_SlotIsAbove(row == equation::kNumerator),
      m_TexSlot(Texture::Load(m_SlotIsAbove ? "Anims/brackets/FactorizeAreaMult" : "Anims/brackets/FactorizeAreaDiv")) {
    const Rect& bracket = sum->m_WG2;
    const Vector2 pictureSize = m_TexSlot ? Scale(sum->m_ZG2, m_TexSlot->Size()) : Vector2{};
    // Centred on the edge, at half the picture's size: an 80 by 40 picture gives a 40 by 20 slot,
    // which PictureArea doubles again. Without a texture the size is zero.
    m_SlotRect =
        Rect::Around({bracket.Center().x, m_SlotIsAbove ? bracket.y : bracket.YMax()}, pictureSize / kPictureZoom);
}

Rect FactorSlot::PictureArea() const {
    return gui::GeometryUtility::ZoomRect(m_SlotRect, kPictureZoom);
}

Vector2 FactorSlot::CardPlace() const {
    return m_SlotRect.Center() - m_ParentAdd->m_ZG2 * (gui::AppStatusManager::CardSize / 2);
}

void FactorSlot::Open() {
    if (IsOpen()) return;
    m_ActionShowSlot = MakeGrowingPicture(m_TexSlot, PictureArea(), kOpeningSeconds);
    board::RunningLevel::instance->Actions().Add(
        Parallel({Sound("Sons/SndEff_Factorization_door_open"), m_ActionShowSlot}));
}

void FactorSlot::Close() {
    // The picture has no end of its own, so dropping the pointer alone would leave it on the
    // screen.
    if (m_ActionShowSlot) m_ActionShowSlot->EndAction();
    m_ActionShowSlot = nullptr;
}

std::shared_ptr<ActionShowTexture> MakeGrowingPicture(const Texture* picture, const Rect& area, float seconds) {
    const auto growing = Make<ActionShowTexture>(Rect::At(area.Center(), {}), area, picture, seconds);
    // Set after construction, so that `seconds` governs only the growing and not how long the
    // picture stays.
    growing->m_TotalDuration = kForever;
    return growing;
}

}  // namespace rules
