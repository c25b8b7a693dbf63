/*
 * Lets a card fade to another picture and back through a series of timed fades, then restores it
 * or swaps it for a transparent letter. Stepping runs the series, and drawing ends the action once
 * m_DoAction is off. The end may be reached twice, and only the first call has an effect.
 */
#include "board/animations/ActionXTransformation.h"

#include <utility>

#include "board/animations/ActionCardShow.h"
#include "equation/cards/CardElementString.h"

namespace board {

using namespace equation;

ActionXTransformation::ActionXTransformation(CardElementString* card, float seconds, const engine::Texture* fadeTexture,
                                             int loops, Outcome outcome)
    : ActionCardScript(card),
      m_Leaf(card),
      m_TextureOrignale(card->Face()),
      m_TextureFade(fadeTexture),
      m_ElapseTime(seconds),
      m_NbrLoop(loops),
      m_Outcome(outcome) {}

void ActionXTransformation::StartAction() {
    const auto addFade = [this](const engine::Texture* picture, float seconds, float fraction) {
        m_ActSerie.AddAction(actions::Make<ActionCardFadeTex>(m_Leaf, picture, seconds, fraction));
    };
    // With two loops of 0.5 seconds the fades last 1 + 0.5 + 1 + 0.5 seconds, and half a second
    // more if the card stays transformed.
    for (int loop = 0; loop < m_NbrLoop; ++loop) {
        addFade(m_TextureFade, 2 * m_ElapseTime, 1);
        addFade(m_TextureOrignale, m_ElapseTime, 0.5f);
    }
    if (m_NbrLoop == 0 || m_Outcome == Outcome::StayTransformed) addFade(m_TextureFade, m_ElapseTime, 1);
    m_DoAction = true;
    m_ActSerie.StartAction();
}

bool ActionXTransformation::OnGUI() {
    if (!m_DoAction) {
        EndAction();
        return false;
    }
    m_ActSerie.OnGUI();
    return true;
}

// Drawing and stepping may both come here.
void ActionXTransformation::EndAction() {
    m_DoAction = false;
    // Emptying m_Leaf makes a second call return at the next line.
    CardElementString* card = std::exchange(m_Leaf, nullptr);
    if (!card) return;
    card->m_TexOverride = nullptr;
    card->SetAlpha(1);
    if (m_Outcome != Outcome::StayTransformed || !card->parent) return;

    // The sign survives: "-x" stays "-x", and whatever else the card held becomes "x".
    auto* letter = MakeCard<CardElementString>(card->m_StrValue == "-x" ? "-x" : "x", CardType::Transparent);
    letter->CopyPosInfo(card);
    card->parent->ReplaceChild(card, letter);
}

}  // namespace board
