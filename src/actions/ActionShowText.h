#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "actions/ActionBase.h"
#include "actions/PosTarget.h"
#include "actions/Stopwatch.h"
#include "actions/Tint.h"
#include "engine/core/Color.h"
#include "engine/core/Geometry.h"
#include "gui/text/FontManager.h"

namespace actions {

enum class Reveal { AtOnce, LetterByLetter };

// Shows a text in the player's language for a while, in reference units.
// Left alone it writes itself letter by letter, to the sound of a pencil.
// It ends in whichever pass, stepping or drawing, first finds its time over.
class ActionShowText : public ActionBase {
public:
    using FontType = gui::FontManager::Type;

    // Standing still, with its top left corner at `position`.
    ActionShowText(engine::Vector2 position, FontType font, int fontSize, std::string text, float duration,
                   engine::Color tint = kNoTint, Reveal reveal = Reveal::LetterByLetter);
    // Moving.
    ActionShowText(engine::Vector2 start, engine::Vector2 end, FontType font, int fontSize, std::string text,
                   float duration);
    // Fading.
    ActionShowText(engine::Vector2 position, FontType font, int fontSize, float startAlpha, float endAlpha,
                   std::string text, float duration);
    // Centred in a rectangle, in a smaller font if need be.
    ActionShowText(const engine::Rect& rect, FontType font, int fontSize, std::string text, float duration,
                   engine::Color tint, Reveal reveal);

    void SetStartingPos(engine::Vector2 position);

    void StartAction() override;
    bool DoAction() override;
    bool OnGUI() override;

    std::string m_Text;
    bool m_UseTextMgr = true;  // False: m_Text is the text itself, not its key.
    FontType m_SkinType;
    int m_SkinSize;
    engine::Color m_TextColor;
    float m_HowLong;
    std::vector<PosTarget> m_LPosTarget;
    bool m_LetterByLetter;
    float m_NbLetterPerSec = 30;
    float m_TexteAlpha = 0;            // The tilt about the top left corner, in degrees.
    bool m_CenterInRect = false;       // Such a text neither moves nor appears letter by letter.
    bool m_DisplayLeftToRight = true;  // False: right-aligned, and revealed from its end.
    float m_Width = 500;
    float m_Height = 300;

    // The present pose.
    engine::Vector2 m_Pos;
    float m_Alpha = 1;

private:
    void TakePose();
    std::string_view RevealedPart(std::string_view text) const;
    void DrawRunningText(const engine::Rect& deviceRect) const;

    Stopwatch m_Clock;
};

}  // namespace actions
