#pragma once

#include <array>
#include <string>
#include <vector>

#include "equation/catalogue/CardType.h"
#include "levels/LevelPrototype.h"
#include "leveltools/panels/PanelButton.h"

namespace equation {
class CardPrototype;
}
namespace play {
class LevelController;
}

namespace leveltools {

// The panel on which a designer chooses the level's deck: all cards, those of the equation, or a choice from a second
// panel that shows every letter and digit. The deck on the board follows, and the level's list with it.
class BtDeck final : public PanelButton {
public:
    explicit BtDeck(play::LevelController& level);

private:
    using DeckMode = levels::LevelPrototype::DeckMode;

    // Cards of one style, in two rows: face up, and turned over.
    struct Palette {
        std::vector<const equation::CardPrototype*> kinds;
        float top;
        float gap;
    };

    void InitSelected();
    bool IsPressedInPanel() const override;
    void OnClosed() override;

    void DrawPanel() override;
    bool DrawMode(int place, std::string_view label, DeckMode mode) const;
    void DrawCards();
    void ShowAllCards(const Palette& palette);
    void DrawCard(const equation::CardPrototype& kind, bool isRecto, engine::Vector2 corner);

    void TakeMode(DeckMode mode);
    void DealSelectedCards();

    play::LevelController& m_Level;
    std::vector<Palette> m_Palettes;
    // As the level's list names them; turned cards begin with "-".
    std::vector<std::string> m_SelectedCardsPositiv;
    std::vector<std::string> m_SelectedCardsNegativ;
    bool m_Open2 = false;
    engine::Vector2 m_ScrollValue;  // in device pixels
};

}  // namespace leveltools
