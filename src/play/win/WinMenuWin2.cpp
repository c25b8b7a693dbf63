/*
 * Runs the popup on two clocks. m_SinceOpen, restarted by Open, times the stars, the button and
 * the announcement; m_SinceMeal, set by ActivateMenuDisplay, holds back the rest until the box of
 * the end animation has gone. OnGUI lays everything out afresh in each pass, while the size of the
 * message and the avatar's text are settled once per opening and dropped by Close.
 */
#include "play/win/WinMenuWin2.h"

#include <algorithm>
#include <array>

#include "board/RunningLevel.h"
#include "board/scenery/MthDecorAvatar.h"
#include "engine/graphics/GUITexture.h"
#include "engine/imgui/GUI.h"
#include "gui/screen/GUIUtility.h"
#include "gui/text/FontManager.h"
#include "gui/text/TextManager.h"
#include "levels/LevelPrototype.h"
#include "play/LevelResult.h"
#include "play/win/WinColors.h"

namespace play {

using namespace board;
using namespace engine;
using gui::GUIUtility;

namespace {

constexpr std::array<std::string_view, 3> kStars{"Etoile1", "Etoile2", "Etoile3"};
constexpr float kTempo = PopupPictures::kTempo;
// This is 1.6 s after opening; a third star lands at 0.8 s.
constexpr float kAnnouncementMoment = 8 * kTempo;
constexpr float kRaysDegreesPerSecond = 10;
// Faint, since they lie over the whole popup.
constexpr Color kRaysTint = Color::White().WithAlpha(0.3f);
constexpr int kLargestMessage = 3;
// In reference units.
constexpr float kMessageWidth = 380;
// After the cue, in seconds.
constexpr float kBoxStillStays = 0.2f;

const levels::LevelPrototype& Level() {
    return *RunningLevel::instance->levelPrototype;
}

// Why a star is missing, if any is.
const char* MessageKey() {
    const LevelResult& result = *LevelResult::instance;
    if (!Level().m_ShowStarYum && !Level().m_ShowStarNbCoup) return "LevelComplete";
    // Useless cards are named before useless moves, so a player with both is told of the cards.
    if (result.percentSimplification < 1) return "UselessCards";
    return Level().m_ShowStarNbCoup && !result.HadNoUselessMoves() ? "UselessMoves" : "LevelComplete";
}

}  // namespace

WinMenuWin2::WinMenuWin2() : m_Pictures("Prefab/MenuWinOrvel") {}

bool WinMenuWin2::HasFinished() const {
    return m_SinceOpen.Passed(kTempo);
}

void WinMenuWin2::Open(int, bool) {
    // Has to come before the flag is set below, since Close clears it. It also lets a second Open
    // start from a blank state.
    Close();
    m_SinceOpen.Restart();
    m_IsNewPowerUnlocked = !Level().m_NewPowerKey.empty();
}

void WinMenuWin2::Close() {
    m_Pictures.HideAll();
    // The avatar's text is hidden only after a win that unlocked a power, so the flag is tested
    // before it is cleared.
    if (m_IsNewPowerUnlocked) MthDecorAvatar::GetInstance().HideText();
    m_IsNewPowerUnlocked = m_IsTextDisplayed = false;
    m_SinceMeal.reset();
    m_MessageSize.reset();
}

void WinMenuWin2::OnDestroy() {
    Close();
}

void WinMenuWin2::ActivateMenuDisplay() {
    // A repeated cue would start the wait again.
    m_SinceMeal.emplace();
}

void WinMenuWin2::OnGUI() {
    if (!m_Pictures.Exists()) return;
    const float elapsed = m_SinceOpen.Elapsed();
    m_Pictures.FitToWindow();
    m_Pictures.FlyStarsIn(kStars, LevelResult::instance->starCount, elapsed);
    // The button appears after one beat whether or not the meal is over. Its place is taken again
    // in each pass, so the area to tap follows a resize.
    if (HasFinished()) {
        m_Pictures["ButPlay"].SetEnabled(true);
        m_RButtonPlayNext = m_Pictures.PlaceOf("ButPlay");
    }
    if (!m_SinceMeal || !m_SinceMeal->Passed(kBoxStillStays)) return;
    m_Pictures["VictoryPic"].SetEnabled(true);
    if (m_IsNewPowerUnlocked && elapsed > kAnnouncementMoment) AnnounceNewPower(elapsed - kAnnouncementMoment);
    DrawMessage();
}

// Measures in the font in use, so the caller selects one first. All the possible messages count,
// so that the letters have the same size whichever one is shown.
float WinMenuWin2::MeasureThreeMessages() {
    float widest = 0;
    for (const char* key : {"LevelComplete", "UselessMoves", "UselessCards"}) {
        widest = std::max(widest, GUIUtility::MeasureString(gui::TextManager::Instance().Get(key)).x);
    }
    return widest;
}

// Tries sizes 3, 2 and 1 and takes the first in which the widest message fits. If none does, it
// answers 0, which is not measured.
int WinMenuWin2::FindGoodSkinForMessage() {
    int size = kLargestMessage;
    for (; size > 0; --size) {
        gui::FontManager::UseFont(gui::FontManager::Type::Title, size);
        if (MeasureThreeMessages() <= kMessageWidth * GUIUtility::AdaptScreenWidthFactor()) break;
    }
    return size;
}

void WinMenuWin2::DrawMessage() {
    if (!m_MessageSize) m_MessageSize = FindGoodSkinForMessage();
    gui::FontManager::UseFont(gui::FontManager::Type::Title, *m_MessageSize);
    // A copy, so that the changes below don't reach the shared skin.
    GUIStyle style = GUI::Skin().label;
    style.alignment = TextAnchor::MiddleCenter;
    style.wordWrap = false;
    const GUIScope ink(kPraiseColor);
    GUI::Label(MessagePlace(), gui::TextManager::Instance().Get(MessageKey()), style);
}

// Above the picture and under an announcement.
Rect WinMenuWin2::MessagePlace() {
    const Rect picture = m_Pictures.PlaceOf("VictoryPic");
    // For a picture 200 high with its top at y 300, the message gets the 80 above it, from y 220
    // to 300.
    const Vector2 size{kMessageWidth * GUIUtility::AdaptScreenWidthFactor(), picture.height * 0.4f};
    return Rect::At({picture.Center().x - size.x / 2, picture.y - size.y}, size);
}

// The rays are drawn by hand because they turn; the template's picture only lends its texture and
// size. Dividing the free height by 1.8 puts them a little below the middle: 360 free gives 200
// above, not 180.
void WinMenuWin2::AnnounceNewPower(float elapsed) {
    const GUITexture& rays = m_Pictures["VictoryRays"];
    const Vector2 size = rays.pixelInset.Size();
    const Vector2 room = GUIUtility::DeviceSize() - size;
    const Rect place = Rect::At({room.x / 2, room.y / 1.8f}, size);
    const GUIScope scope{kRaysTint};
    GUI::RotateAroundPivot(elapsed * kRaysDegreesPerSecond, place.Center());
    GUI::DrawTexture(place, rays.texture);

    // The rays need drawing in every pass, but the text is set just once per opening.
    if (m_IsTextDisplayed) return;
    m_IsTextDisplayed = true;
    Speech speech{.key = Level().m_NewPowerKey,
                  .color = Color::Black(),
                  .top = 10,
                  .border = 10 * std::min(1.0f, GUIUtility::AdaptScreenWidthFactor())};
    // In a small window the letters are large for it, and would cover the message.
    const Rect message = MessagePlace();
    // The frame may reach into the top sixth of the message's area: for one from y 210 to 300, the
    // limit is 255 - 30 = 225. The loop below shrinks the letters until the frame ends above it,
    // or stops at size 0 even if it doesn't.
    const float bottom = message.Center().y - message.height / 3;
    while (speech.fontSize > 0 && MthDecorAvatar::FrameOf(speech).YMax() > bottom) --speech.fontSize;
    MthDecorAvatar::GetInstance().SetText(speech);
}

}  // namespace play
