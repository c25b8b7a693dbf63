/*
 * Draws a text for a set time, and can move or fade it between two key frames. TakePose samples
 * these into m_Pos and m_Alpha at the start and in each step, and OnGUI draws what was sampled. A
 * text given a rectangle is centred there and stays still; the others go through DrawRunningText,
 * which can turn them, align them right and reveal them letter by letter.
 */
#include "actions/ActionShowText.h"

#include <utility>

#include "engine/core/Strings.h"
#include "engine/imgui/GUI.h"
#include "gui/app/AudioManager.h"
#include "gui/screen/GUIUtility.h"
#include "gui/text/TextManager.h"

namespace actions {

using namespace engine;
using gui::FontManager;

namespace {

constexpr float kRightAlignedWidth = 350;

}  // namespace

ActionShowText::ActionShowText(Vector2 position, FontType font, int fontSize, std::string text, float duration,
                               Color tint, Reveal reveal)
    : m_Text(std::move(text)),
      m_SkinType(font),
      m_SkinSize(fontSize),
      m_TextColor(tint),
      m_HowLong(duration),
      m_LPosTarget{{.m_P = position}, {.m_P = position, .m_Time = duration}},
      m_LetterByLetter(reveal == Reveal::LetterByLetter),
      m_Pos(position) {}

ActionShowText::ActionShowText(Vector2 start, Vector2 end, FontType font, int fontSize, std::string text,
                               float duration)
    : ActionShowText(start, font, fontSize, std::move(text), duration) {
    // The last key frame lies at the full duration, so the text is on its way for as long as it
    // shows.
    m_LPosTarget.back().m_P = end;
}

ActionShowText::ActionShowText(Vector2 position, FontType font, int fontSize, float startAlpha, float endAlpha,
                               std::string text, float duration)
    : ActionShowText(position, font, fontSize, std::move(text), duration) {
    // Both key frames keep the same position, so only the alpha changes.
    m_Alpha = m_LPosTarget.front().m_Alpha = startAlpha;
    m_LPosTarget.back().m_Alpha = endAlpha;
}

ActionShowText::ActionShowText(const Rect& rect, FontType font, int fontSize, std::string text, float duration,
                               Color tint, Reveal reveal)
    : ActionShowText(rect.Position(), font, fontSize, std::move(text), duration, tint, reveal) {
    m_Width = rect.width;
    m_Height = rect.height;
    m_CenterInRect = true;
}

void ActionShowText::SetStartingPos(Vector2 position) {
    // The key frame is replaced whole, so its alpha returns to the default as well.
    if (!m_LPosTarget.empty()) m_LPosTarget.front() = {.m_P = position};
    m_Pos = position;
}

void ActionShowText::StartAction() {
    m_Clock.Restart();
    // Taken at once, so that a frame drawn before the first step already has the starting pose.
    TakePose();
    if (m_LetterByLetter) gui::AudioManager::PlayClip2D("Sons/tutorial_scribble", 1);
}

bool ActionShowText::DoAction() {
    if (m_Clock.Reached(m_HowLong)) return false;
    TakePose();
    return true;
}

void ActionShowText::TakePose() {
    // The constructor has set the place for good, and the key frames are not consulted.
    if (m_CenterInRect) return;
    const PosTarget pose = SampleKeyFrames(m_LPosTarget, m_Clock.Elapsed());
    m_Pos = pose.m_P;
    m_Alpha = pose.m_Alpha;
}

bool ActionShowText::OnGUI() {
    // Tested here as well as in DoAction, so that a frame drawn after the time is up but before
    // the next step shows nothing.
    if (m_Clock.Reached(m_HowLong)) return false;
    const GUIScope scope(TintOrCurrent(m_TextColor).WithAlpha(m_Alpha));
    const Vector2 size{m_DisplayLeftToRight ? m_Width : kRightAlignedWidth, m_Height};
    const Rect rect = gui::GUIUtility::AdaptToScreenRect(Rect::At(m_Pos, size));
    if (m_CenterInRect) {
        FontManager::GUILabelCenteredInRect(rect, m_Text, m_SkinType, m_SkinSize,
                                            m_UseTextMgr ? FontManager::Localise::Yes : FontManager::Localise::No);
    } else {
        DrawRunningText(rect);
    }
    return true;
}

void ActionShowText::DrawRunningText(const Rect& deviceRect) const {
    FontManager::UseFont(m_SkinType, m_SkinSize);
    // A copy, so that the alignment set below does not stay in the shared skin.
    GUIStyle style = GUI::Skin().label;
    if (!m_DisplayLeftToRight) style.alignment = TextAnchor::MiddleRight;
    // Looked up before the reveal, which has to count the letters of the shown text and not those
    // of its key.
    const std::string text = m_UseTextMgr ? gui::TextManager::Instance().Get(m_Text) : m_Text;
    // Has to precede the label, since the rotation acts on what is drawn after it.
    if (m_TexteAlpha != 0) GUI::RotateAroundPivot(m_TexteAlpha, deviceRect.Position());
    GUI::Label(deviceRect, RevealedPart(text), style);
}

std::string_view ActionShowText::RevealedPart(std::string_view text) const {
    const int length = CountCharacters(text);
    // At 20 letters per second and 0.27 seconds this is 5.4, cut to 5.
    const int shown = TruncateToInt(m_NbLetterPerSec * m_Clock.Elapsed());
    if (!m_LetterByLetter || shown < 0 || shown >= length) return text;
    if (m_DisplayLeftToRight) return FirstCharacters(text, shown);
    // Right-aligned text is revealed from its end. With 10 characters and shown at 3, the first 6
    // are skipped and the last 4 drawn. The skipped part is measured by its size in the string, so
    // a character of several bytes is not split.
    return text.substr(FirstCharacters(text, length - shown - 1).size());
}

}  // namespace actions
