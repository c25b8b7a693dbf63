#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "equation/cards/Card.h"
#include "equation/catalogue/CardPrototype.h"
#include "equation/catalogue/LazyTexture.h"

namespace actions {
class ActionBase;
}

namespace equation {

// A leaf: a card with a value text ("a", "-x") and the picture that the catalogue has for it in the card's style.
// A text that begins with "-" is the card turned over. Numbers, bubbles, holes and created cards are leaves too.
// Making one for which the catalogue has no kind throws.
class CardElementString : public Card {
public:
    static constexpr CardClass kClass = CardClass::String;

    CardElementString(std::string_view value, CardType style);

    CardElementString* Clone() const override;
    // A copy, turned over.
    CardElementString* GetOpposite() const;

    // Pictures don't combine with letters; numbers and groups combine with anything.
    static bool AreCompatibleTypeForSimplification(const Card* first, const Card* second);

    bool IsGauffre() const { return m_StrValue == "Gauffre"; }
    bool IsIdentic(const Card* other) const override;
    bool IsIdentic_Undo(const Card* other) const override { return IsIdentic(other); }
    bool IsSameValue(const Card* other) const override;
    bool IsOppositeValue(const Card* other) const override;
    // By the two value texts alone, whatever the styles.
    bool IsOppositeValue_LL(const CardElementString* other) const;
    ComparedAbsoluteValue CompareAbsoluteValue(const Card* other) const override;
    int CountElt() const override { return 1; }
    void CollectCard(CardList& found, const CardElementString* pattern, LookInCpx look) override;

    std::string Print() const override { return m_StrValue; }
    std::string PrintAsJSON() const override;
    std::string ToString() const override;

    // The picture that the card shows now.
    const engine::Texture* Face() const;

    void SetValue(std::string_view value);
    void Turn() override;
    // A new product of -1 and a copy of this card, which stays as it is.
    Card* Negate() override;
    void Lock(bool locked) { m_Locked = locked; }

    engine::Vector2 ComputeLocal() override;
    void DrawShadow() override;
    void DrawCardOnly() override;
    // Draws the face into a rectangle in device pixels.
    virtual void DrawCardOnly_LL(const engine::Rect& device);
    void ReloadTex() override;
    void Kill() override;

    static inline const LazyTexture m_TexSnap{"Images/Fx/halo"};
    static inline const LazyTexture m_TexSnapSelected{"Images/Fx/halo4"};

    const CardPrototype* prototype = nullptr;  // none only for a number beyond the catalogue
    std::string m_StrValue;
    bool m_Locked = false;  // wears a lock and can't be dragged

    // Shown in place of the kind's picture while it is set. Copies don't take it.
    const engine::Texture* m_TexOverride = nullptr;
    // Drawn over the face until its OnGUI answers false.
    std::shared_ptr<actions::ActionBase> m_ActionDraw;

    // Selects the constructors that Clone uses, which need no look-up in the catalogue.
    struct CopyOf {};
    CardElementString(CopyOf, const CardElementString& source);

protected:
    // Without a value yet.
    CardElementString(CardClass cardClass, CardType style);

    void TakeValue(std::string_view value, const CardPrototype* kind);
    ComparedAbsoluteValue CompareBySameAndOpposite(const Card* other) const;

private:
    engine::Vector2 Margin() const;
};

}  // namespace equation
