#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "equation/catalogue/CardType.h"
#include "equation/catalogue/LazyTexture.h"

namespace equation {

// One kind of card in the catalogue: its two names, its style and its pictures, still or animated.
// Shared by all cards of the kind, so nothing that concerns one card is ever written here.
// Pictures load when they are first asked for.
class CardPrototype {
public:
    using CardType = equation::CardType;

    // Frames "Anims/<folder>/<picture name>0001" and so on. The last frame is held for the rest of the cycle.
    struct Animation {
        std::string m_DirName;
        int m_NbImage = 1;
        int m_NbSkippedImage = 1;  // only every n-th frame is shown
        float m_HowLongPerImage = 0.2f;
        float m_HowLong = 2;  // seconds a cycle
    };

    CardPrototype(std::string name, std::string simplifiedName, std::string texName, std::string texInvName,
                  std::optional<Animation> animation = std::nullopt);

    static CardType GetCardTypeFromSimplifiedName(std::string_view simplifiedName);
    static bool GetIsTransparentFromCardType(CardType style) { return style == CardType::Transparent; }

    bool IsAnim() const { return m_Animation.has_value(); }

    // The face-up or the turned picture; of an animation, the frame that the frame clock has reached.
    const engine::Texture* GetTexture(bool isRecto) const;

    // The glyph of one digit, -9 to 9, of a number that has two.
    const engine::Texture* GetNumericTexture(int digit) const;

    // Lets go of the pictures; they are looked up again on their next use.
    void FlushTexture() const;

    std::string m_CardName;        // the token in a level's text: "C1", "N3L", "Key"
    std::string m_SimplifiedName;  // the value text and the style's suffix: "a", "3L", "x"
    std::string m_TexName;
    std::string m_TexInvName;
    int m_DecalCardX = 0;  // margin of the picture to the right of the visible card
    int m_DecalCardY = 0;  // and below it
    CardType m_CardType;
    bool m_IsTransparent;  // casts no shadow

private:
    struct Face {
        std::string path;
        std::optional<LazyTexture> picture{};  // none before its first use
    };

    static const engine::Texture* LoadResource(Face& face, std::string_view description);
    int CurrentFrame() const;
    std::string PathOf(const std::string& picture, int frame) const;

    std::optional<Animation> m_Animation;
    mutable std::vector<Face> m_Faces;  // face up and turned, frame after frame; empty until first use
};

// The named definition of a card that is composed of others, as a level may bring its own.
struct ComplexCardPrototype {
    // A line of a list that starts at `ypos`, in device pixels.
    void OnGUI(int num, int ypos) const;

    std::string m_CardName;
    std::string m_Definition;  // an expression text
};

}  // namespace equation
