#pragma once

#include <functional>
#include <string>
#include <utility>

#include "actions/ActionSerie.h"
#include "equation/cards/CardFwd.h"

namespace play {

// Presents the running level's equation: the box stands alone for a moment, then the other cards spin into place.
// The real cards are hidden and deaf until then. A message comes up in a bubble with them, and stays to be read.
class ActionAnimEqtStart final : public actions::ActionBase {
public:
    // The message is in the player's language already; an empty one shows no bubble. It waits for as long as it must.
    ActionAnimEqtStart(float bubbleSeconds, std::string message, std::function<bool()> mustMessageWait)
        : m_TimeToWait(bubbleSeconds), m_Message(std::move(message)), m_MustMessageWait(std::move(mustMessageWait)) {}

    void StartAction() override;
    bool DoAction() override;
    bool OnGUI() override;
    void EndAction() override;

private:
    void Speak() const;
    // Floats a copy in the card's place, and answers how it comes in; none for the box.
    actions::ActionPtr Present(equation::Card* card);

    float m_TimeToWait;
    std::string m_Message;
    std::function<bool()> m_MustMessageWait;
    bool m_DoAction = false;
    equation::CardLine* m_Eqt = nullptr;  // none once the real cards are back
    equation::CardList m_Copies;
    actions::ActionSerie m_ActS;
};

}  // namespace play
