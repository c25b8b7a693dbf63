#include "tutorials/hand/Gestures.h"

#include "equation/cards/CardElementString.h"

namespace tutorials {

using engine::Vector2;

namespace {

std::unique_ptr<MthTuto2MoveHandAnim> Moving(Vector2 start, Vector2 end, MthTutoTextArrow::Phases phases) {
    auto hand = std::make_unique<MthTuto2MoveHandAnim>();
    hand->m_StartPos = start;
    hand->m_EndPos = end;
    hand->m_Phases = phases;
    return hand;
}

std::unique_ptr<MthTuto2MoveHandAnim> Dragging(Vector2 start, Vector2 end, MthTutoTextArrow::Phases phases) {
    auto hand = Moving(start, end, phases);
    hand->m_IsPointingHand = false;
    hand->m_SoundName = "Sons/SndEff_Tuto_drag";
    return hand;
}

Hand Tapping(Vector2 place, bool isDouble) {
    auto hand = std::make_unique<MthTuto2ClickHandAnim>();
    hand->m_ClickPos = place;
    hand->m_OptionDoubleClick = isDouble;
    return hand;
}

}  // namespace

Hand MoveToCard(Vector2 start, Vector2 end) {
    return Moving(start, end, {0.333f, 0.666f, 0.5f});
}

Hand DragAndDrop(Vector2 start, Vector2 end, const equation::Card* carried, Vector2 offset) {
    auto hand = Dragging(start, end, {0.333f, 0.666f, 0.333f});
    if (const auto* leaf = As<equation::CardElementString>(carried)) {
        hand->m_TexCard = leaf->Face();
        hand->m_TexZoom = leaf->m_ZG2;
        hand->m_TexOffsetPos = offset;
    }
    return hand;
}

Hand Swipe(Vector2 start, Vector2 end, MthTutoTextArrow::Phases phases) {
    auto hand = Dragging(start, end, phases);
    hand->m_HasSwipeTrail = true;
    return hand;
}

Hand SimpleTap(Vector2 place) {
    return Tapping(place, false);
}

Hand DoubleTap(Vector2 place) {
    return Tapping(place, true);
}

Hand FadeIn(Vector2 place) {
    auto hand = std::make_unique<MthTuto2FadePointingAnim>();
    hand->m_StartPos = place;
    hand->m_StartAlpha = 0;
    hand->m_EndAlpha = 1;
    return hand;
}

Hand FadeOut(Vector2 place, float secondsBefore) {
    auto hand = std::make_unique<MthTuto2FadePointingAnim>();
    hand->m_StartPos = place;
    hand->m_WaitBeforeFadeDuration = secondsBefore;
    return hand;
}

}  // namespace tutorials
