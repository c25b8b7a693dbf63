/*
 * Changes how visible a card is, at once, after a delay or by a cross-fade. The fade is split
 * between two paths: Step lowers the card's opacity and finally sets the new picture, while OnGUI
 * draws that picture over the card with the opacity the card has lost. They meet in m_Color.a and
 * m_DoAction.
 */
#include "board/animations/ActionCardShow.h"

#include <algorithm>

#include "engine/graphics/Texture.h"
#include "engine/imgui/GUI.h"
#include "equation/cards/CardElementString.h"
#include "gui/screen/GUIUtility.h"

namespace board {

using namespace engine;
using namespace equation;

bool ActionCardShow::DoAction() {
    m_Card->m_ShowCard = m_Visibility == Visibility::Shown;
    return false;
}

bool ActionAnimCardDisapear::DoAction() {
    constexpr float kDelay = 1;
    if (!m_Clock.Reached(kDelay)) return true;
    m_Card->m_ShowCard = false;
    return false;
}

ActionCardFadeTex::ActionCardFadeTex(CardElementString* card, const Texture* texture, float seconds, float fraction)
    : ActionCardScript(card), m_FadeTex(texture), m_Time(seconds), m_FadePourcentage(fraction) {}

void ActionCardFadeTex::StartAction() {
    m_DoAction = true;
    m_AbortFade = false;
    m_Card->m_Color.a = 1;
    m_Clock.Restart();
}

bool ActionCardFadeTex::Step() {
    constexpr float kFaintest = 0.05f;
    const float progress = m_Clock.Progress(m_Time);
    if (progress >= 1 || m_AbortFade) {
        m_Card->m_Color.a = 1;
        Cast<CardElementString>(m_Card)->m_TexOverride = m_FadeTex;
        return false;
    }
    m_Card->m_Color.a = std::max(1 - progress, kFaintest);
    // The flag is read in the next step, so the opacity reached here is still drawn once. With a
    // fraction of 0.5 over 2 s, the fade stops in the step after the first one at or past 1 s.
    m_AbortFade = progress >= m_FadePourcentage;
    return true;
}

bool ActionCardFadeTex::OnGUI() {
    if (!m_DoAction) {
        EndAction();
        return false;
    }
    // Without a picture the card still fades, but nothing is drawn over it.
    if (!m_FadeTex) return true;
    const Rect rect = Rect::At(m_Card->GetGlobalPos(), Scale(m_FadeTex->Size(), m_Card->m_ZG2));
    const GUIScope scope(GUI::Color().WithAlpha(1 - m_Card->m_Color.a));
    GUI::DrawTexture(gui::GUIUtility::AdaptToScreenRect(rect), m_FadeTex);
    return true;
}

void ActionCardFadeTex::EndAction() {
    // Step has just put the opacity back to 1; this sets the final one. A full fade has a fraction
    // of 1 and stays opaque.
    m_Card->m_Color.a = m_FadePourcentage;
}

}  // namespace board
