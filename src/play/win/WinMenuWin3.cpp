/*
 * Plays the end-of-level popup as a timed sequence, redrawn in each frame. Open copies what it
 * needs from the won level; three cues from outside then start the halo, the medal with its stars,
 * and either the creature or the two equations. The cues set flags and start clocks, and OnGUI
 * works out from the elapsed time what to draw and how large. Layout derives the medal, its stars
 * and the place of the word of praise from the level's flags whenever they are needed. Close
 * clears the flags and hides the pictures, and Open runs it first.
 */
#include "play/win/WinMenuWin3.h"

#include <algorithm>
#include <array>
#include <span>
#include <string>

#include "board/RunningLevel.h"
#include "board/brackets/CardFuncBracket.h"
#include "board/layout/EquationInRow.h"
#include "board/scenery/MthDecorAvatar.h"
#include "engine/graphics/GUITexture.h"
#include "engine/imgui/GUI.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "gui/app/AppStatusManager.h"
#include "gui/app/ProfileContext.h"
#include "gui/screen/GUIUtility.h"
#include "gui/text/FontManager.h"
#include "gui/text/TextManager.h"
#include "levels/LevelPrototype.h"
#include "play/LevelResult.h"
#include "play/win/WinColors.h"

namespace play {

using namespace board;
using namespace engine;
using namespace equation;
using gui::FontManager;
using gui::GUIUtility;

namespace {

constexpr std::string_view kHalo = "VictoryHaloOpen";
constexpr std::string_view kButton = "ButPlay";
constexpr std::string_view kStamp = "BetterThanBest";

// In seconds; the moments count from the medal's appearance.
constexpr float kTempo = PopupPictures::kTempo;
constexpr float kHaloOpenDuration = 0.25f;
constexpr float kButtonMoment = 4 * kTempo;
constexpr float kButtonLanding = 0.15f;
constexpr float kStampMoment = 5 * kTempo;
constexpr float kStampLanding = 0.1f;
constexpr float kStampTextMoment = 5.5f * kTempo;

// What goes with one medal. The span points into the constant arrays below, so a layout can be
// returned by value without copying the names.
struct MedalLayout {
    std::string_view medal;
    std::span<const std::string_view> stars;
    std::optional<float> praiseShift;  // of the word above the second star, in screen widths right of the middle
};

constexpr std::array<std::string_view, 1> kOneStar{"EtoileM1_1"};
constexpr std::array<std::string_view, 2> kTwoStars{"EtoileM2_1", "EtoileM2_2"};
constexpr std::array<std::string_view, 3> kThreeStars{"EtoileM3_1", "EtoileM3_2", "EtoileM3_3"};

const levels::LevelPrototype& Level() {
    return *RunningLevel::instance->levelPrototype;
}

MedalLayout Layout() {
    // Tried from the richest medal down, so a level with both flags set gets three stars. A shift
    // of 0 still draws the word, in the middle; no shift at all means no word.
    if (Level().m_ShowStarNbCoup) return {"Medal3", kThreeStars, 0.0f};
    if (Level().m_ShowStarYum) return {"Medal2", kTwoStars, 0.0537f};
    return {"Medal1", kOneStar, std::nullopt};
}

// An untidy answer is not shown back to the player: the tidy one teaches more.
CardLine* MakeResultLine() {
    // With two stars or more the player's own line is copied. Below that a new line is built, with
    // x on one side and a copy of the level's best solution on the other.
    if (LevelResult::instance->starCount >= 2) return RunningLevel::instance->GetEqtLine()->Clone();
    auto* unknown = MakeCard<CardGroupAdd>();
    unknown->Add(MakeCard<CardElementString>("x", CardType::Transparent));
    return MakeCard<CardLine>(unknown, Level().m_BestSolution->Clone());
}

// `top` is a fraction of the screen's height.
void DrawInRow(CardLine& line, float top) {
    const Vector2 screen = GUIUtility::IpadScreen();
    const Rect row{0, screen.y * top, screen.x, screen.y * GUIUtility::GetScreenRefRatio() * 0.26f};
    LineUp(line);
    board::DrawInRow(line, row, screen.y * 0.13f);
}

}  // namespace

WinMenuWin3::WinMenuWin3(const gui::AppStatusManager& status)
    : m_Pictures("Prefab/MenuWin"), m_ActionAnimExplosion(status) {}

bool WinMenuWin3::HasFinished() const {
    return m_SinceOpen.Passed(kTempo);
}

bool WinMenuWin3::IsButtonPlayerEnabled() const {
    return m_Pictures.Exists() && m_Pictures[kButton].IsEnabled();
}

void WinMenuWin3::Open(int nextLevel, bool levelChanged) {
    CardFuncBracket::GetInstance().Start();
    // Has to come before the new values are set: Close wipes the flags and both equations, and
    // needs the old m_IsNewPowerUnlocked to know whether the avatar's text must go.
    Close();
    m_SinceOpen.Restart();
    m_IsNewPowerUnlocked = !Level().m_NewPowerKey.empty();
    m_Level = nextLevel;
    m_DoTransform = levelChanged;
    // On this side both equations stay null, which later makes ActivateSkelkDisplay and OnGUI
    // choose the creature.
    if (gui::ProfileContext::m_IsSideA) return;

    // Now, before the box eats the answer.
    m_StartEqt = Level().m_EqtLine->Clone();
    m_ResultEqt = MakeResultLine();
}

void WinMenuWin3::Close() {
    m_Pictures.HideAll();
    if (m_IsNewPowerUnlocked) MthDecorAvatar::GetInstance().HideText();
    m_DoMenuWinDisplay = m_IsNewPowerUnlocked = m_IsActionAnimExplosionStarted = false;
    // Drops the pointers without deleting the cards, which live among the level's own.
    m_StartEqt = m_ResultEqt = nullptr;
}

void WinMenuWin3::OnDestroy() {
    Close();
    m_ActionAnimExplosion.EndAction();
}

void WinMenuWin3::ActivateHaloOpen() {
    // A repeated cue while the halo is showing is ignored, so the fade does not start over.
    if (!m_Pictures.Exists() || m_Pictures[kHalo].IsEnabled()) return;
    m_SinceHalo.Restart();
    m_Pictures[kHalo].SetEnabled(true);
    // Sets the opacity at once, so that the halo is not seen with the one left from its last use
    // before OnGUI next runs.
    FadeHaloIn();
}

void WinMenuWin3::ActivateMenuDisplay() {
    // The stars, the button and the stamp are all timed from here, not from Open.
    m_SinceMenu.Restart();
    m_DoMenuWinDisplay = true;
    if (m_Pictures.Exists()) m_Pictures[Layout().medal].SetEnabled(true);
}

void WinMenuWin3::ActivateSkelkDisplay() {
    if (!m_ResultEqt) m_ActionAnimExplosion.StartAction(m_Level, m_DoTransform);
    m_IsActionAnimExplosionStarted = true;
}

void WinMenuWin3::OnGUI() {
    if (!m_Pictures.Exists()) return;
    m_Pictures.FitToWindow();
    FadeHaloIn();

    // Before the creature, which covers the medal at the height of its growth.
    if (m_DoMenuWinDisplay) DrawPraise();
    if (m_IsActionAnimExplosionStarted && m_ResultEqt) {
        DrawEquations();
    } else if (m_IsActionAnimExplosionStarted) {
        m_ActionAnimExplosion.OnGUI();
    }
    // What follows reads m_SinceMenu, which means nothing for this level until ActivateMenuDisplay
    // has restarted it.
    if (!m_DoMenuWinDisplay) return;

    const float elapsed = m_SinceMenu.Elapsed();
    m_Pictures.FlyStarsIn(Layout().stars, LevelResult::instance->starCount, elapsed);
    DrawStamp(elapsed);
    DrawPlayButton(elapsed);
}

void WinMenuWin3::FadeHaloIn() {
    m_Pictures[kHalo].color.a = m_SinceHalo.Progress(kHaloOpenDuration) * GUITexture::kPlainColor.a;
}

void WinMenuWin3::DrawEquations() {
    // A static flag, shared by the card lines and not put back here.
    CardLineList::m_ShowEqual = true;
    // At a screen ratio of 1 a row is 0.26 of the height: this one runs from 0.052 to 0.312 and
    // the next starts at 0.325, so they do not overlap. Open makes both lines together, so a
    // result implies a start.
    DrawInRow(*m_StartEqt, 0.052f);
    DrawInRow(*m_ResultEqt, 0.325f);
}

void WinMenuWin3::DrawStamp(float elapsed) {
    const LevelResult& result = *LevelResult::instance;
    if (elapsed <= kStampMoment || result.starCount < 3 || !result.BetterThanBestSolution()) return;
    // The landing is timed from the first frame that draws the stamp, so a slow frame around
    // kStampMoment does not swallow its beginning.
    if (!m_SinceFirstStamp) m_SinceFirstStamp.emplace();
    DrawLanding(kStamp, m_SinceFirstStamp->Progress(kStampLanding));
    if (elapsed <= kStampTextMoment) return;

    const GUIScope ink(kPraiseColor);
    // The font is chosen before the text is measured, as the size depends on it.
    FontManager::UseFont(FontManager::Type::Tuto, 2);
    const std::string text = gui::TextManager::Instance().Get("Win.BetterThanPossible");
    const Vector2 size = GUIUtility::MeasureString(text);
    // A copy, so that the alignment does not change the skin's label for others.
    GUIStyle style = GUI::Skin().label;
    style.alignment = TextAnchor::UpperCenter;
    GUI::Label(Rect::At(m_Pictures.PlaceOf(kStamp).Center() - Vector2{size.x / 3, size.y / 2}, size), text, style);
}

void WinMenuWin3::DrawPlayButton(float elapsed) {
    if (elapsed <= kButtonMoment) return;
    // Renewed in each frame, even once the button has landed, so that the place follows a change
    // of the window.
    m_RButtonPlayNext = m_Pictures.PlaceOf(kButton);
    if (IsButtonPlayerEnabled()) return;

    const float progress = (elapsed - kButtonMoment) / kButtonLanding;
    DrawLanding(kButton, progress);
    // From the next frame on the enabled picture stands in for the hand-drawn one, and
    // IsButtonPlayerEnabled turns true. Both show in this frame, so the button does not flicker.
    if (progress >= 1) m_Pictures[kButton].SetEnabled(true);
}

void WinMenuWin3::DrawPraise() const {
    const std::optional<float> shift = Layout().praiseShift;
    if (!shift) return;
    const Vector2 screen = GUIUtility::IpadScreen();
    const float ratio = GUIUtility::GetScreenRefRatio();
    const Vector2 size = Vector2{80, 75} * ratio;
    // The shift grows with the screen ratio like the box itself. At a ratio of 1 the second
    // medal's 0.0537 puts the word's centre at 0.5537 of the width.
    const Rect place = Rect::At({screen.x * (0.5f + *shift * ratio) - size.x / 2, screen.y * 0.6f}, size);
    const GUIScope ink(kPraiseColor);
    FontManager::GUILabelCenteredInRect(GUIUtility::AdaptToScreenRect(place), "Play.Yum", FontManager::Type::Title, 3,
                                        FontManager::Localise::Yes);
}

// The picture comes down onto its place from twice its size.
void WinMenuWin3::DrawLanding(std::string_view picture, float progress) const {
    const Rect place = m_Pictures.PlaceOf(picture);
    // Progress 0 gives twice the size, 0.5 gives 1.5 times and 1 the plain size, about a fixed
    // centre. The clamp keeps a late frame from shrinking the picture further.
    GUI::DrawTexture(Rect::Around(place.Center(), place.Size() * (2 - Clamp01(progress))), m_Pictures[picture].texture);
}

}  // namespace play
