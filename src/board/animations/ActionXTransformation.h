#pragma once

#include "actions/ActionSerie.h"
#include "board/animations/ActionCardBase.h"

namespace engine {
class Texture;
}

namespace board {

// Fades a card into another picture and half way back, a number of times: this is how the box becomes x.
// Afterwards it is itself again, or a see-through x has taken its place. Other cards of its kind are not touched.
class ActionXTransformation : public ActionCardScript {
public:
    enum class Outcome { BackToItself, StayTransformed };

    ActionXTransformation(equation::CardElementString* card, float seconds, const engine::Texture* fadeTexture,
                          int loops, Outcome outcome);

    void StartAction() override;
    bool OnGUI() override;
    void EndAction() override;

private:
    bool Step() override { return m_ActSerie.DoAction(); }

    equation::CardElementString* m_Leaf;  // none after the end
    const engine::Texture* m_TextureOrignale;
    const engine::Texture* m_TextureFade;
    float m_ElapseTime;
    int m_NbrLoop;
    Outcome m_Outcome;
    actions::ActionSerie m_ActSerie;
};

}  // namespace board
