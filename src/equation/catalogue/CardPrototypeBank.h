#pragma once

#include <string_view>
#include <vector>

#include "equation/cards/CardFwd.h"
#include "equation/catalogue/CardPrototype.h"
#include "equation/catalogue/LazyTexture.h"

namespace equation {

// The catalogue of all kinds of card, with a few ready-made cards and the pictures of the signs.
// It fills itself when it is first asked for a kind, that is when the first leaf card is made.
// Its cards belong to no level: compare with them, or put a clone on the board.
class CardPrototypeBank {
public:
    // Fills the catalogue and makes the ready-made cards. Does nothing the second time.
    static void Initialize();

    static const std::vector<CardPrototype>& Prototypes();

    // The kind for a value text ("a", "-12") or a catalogue name in a style. Throws when there is none.
    static const CardPrototype* FindCardPto(std::string_view nameSimple, CardType style);

    // As FindCardPto, but answers none when there is no such kind.
    static const CardPrototype* TryFindCardPto(std::string_view nameSimple, CardType style);

    // The picture of the kind that bears exactly this name; with "-" in front, the turned one.
    static const engine::Texture* FindTexture(std::string_view name);

    // Lets go of the pictures of every kind but the box.
    static void FlushAllTexture();

    // Fills the two palettes with fresh cards of a style.
    static void CreateLCardNumLetter(CardType style);

    static inline CardList letterCards;  // a to e, x and the bubble
    static inline CardList numberCards;  // 0 to 9

    static inline CardElementString* m_CardKey = nullptr;  // the box, "x"
    static inline CardElementNumber* m_CardZero = nullptr;
    static inline CardElementNumber* m_CardOne = nullptr;
    static inline CardElementNumber* m_CardMinusOne = nullptr;
    static inline CardElementBubble* m_CardBubble = nullptr;
    static inline CardHole* m_CardHole = nullptr;
    static inline CardCreateCard* m_CardCreateCard = nullptr;
    static inline CardElementString* m_CardGauffre = nullptr;  // marks where a card is about to go

    static inline const LazyTexture m_TexButtonEqual{"Images/Fx/MultDivT/egal_t2"};
    static inline const LazyTexture m_TexButtonPlus{"Images/Fx/MultDivT/CT06"};
    static inline const LazyTexture m_TexButtonMinus{"Images/Fx/MultDivT/CT05"};
};

}  // namespace equation
