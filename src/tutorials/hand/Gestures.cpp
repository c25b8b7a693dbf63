/*
 * Translates each gesture into the fields of a hand animation: places, durations, sound, carried
 * card. Only what differs from the defaults is written, so the hand must be a new one, or settings
 * of an earlier gesture would remain. Nothing moves until the caller starts it.
 */
#include "tutorials/hand/Gestures.h"

#include "equation/cards/CardElementString.h"

namespace tutorials {

using engine::Vector2;

namespace {

void SetPressedWay(MthTuto2MoveHandAnim& hand, Vector2 start, Vector2 end) {
    hand.m_StartPos = start;
    hand.m_EndPos = end;
    hand.m_IsPointingHand = false;
    hand.m_SoundName = "Sons/SndEff_Tuto_drag";
}

}  // namespace

void SetMoveToCardParams(MthTuto2MoveHandAnim& hand, Vector2 start, Vector2 end) {
    hand.m_StartPos = start;
    hand.m_EndPos = end;
    hand.SetDurations(0.333f, 0.666f, 0.5f);
}

void SetDragAndDropParams(MthTuto2MoveHandAnim& hand, Vector2 start, Vector2 end, const equation::Card* carried,
                          Vector2 offset) {
    SetPressedWay(hand, start, end);
    hand.SetDurations(0.333f, 0.666f, 0.333f);
    // Only a CardElementString has a face to carry. For a card of another kind m_TexCard stays
    // null, and the hand makes the same way alone.
    if (const auto* leaf = As<equation::CardElementString>(carried)) {
        hand.m_TexCard = leaf->Face();
        hand.m_TexZoom = leaf->m_ZG2;
        hand.m_TexOffsetPos = offset;
    }
}

void SetSwipeParams(MthTuto2MoveHandAnim& hand, Vector2 start, Vector2 end) {
    SetPressedWay(hand, start, end);
    hand.SetDurations(0, 0.1f, 0.15f);
    hand.m_HasSwipeTrail = true;
}

void SetSimpleTapParams(MthTuto2ClickHandAnim& hand, Vector2 place) {
    hand.m_ClickPos = place;
    hand.m_OptionDoubleClick = false;
}

void SetDoubleTapParams(MthTuto2ClickHandAnim& hand, Vector2 place) {
    hand.m_ClickPos = place;
    hand.m_OptionDoubleClick = true;
}

}  // namespace tutorials
