/*
 * Draws the notices that appear over the board: a speech bubble with a tail to the first box, a
 * banner that fades in and out, a tap picture with a sound, and the swing of a button. Places are
 * worked out in reference units and fitted to the screen when drawn. The bubble has two phases,
 * waiting and shown, and can be ended by stepping as well as by drawing. The banner takes its
 * fading and its end from one clock, and the swing restarts itself for ever.
 */
#include "board/animations/Announcements.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "actions/ActionInterpolate.h"
#include "actions/Compose.h"
#include "board/LevelFunc.h"
#include "board/RunningLevel.h"
#include "board/layout/SpeechRoom.h"
#include "engine/imgui/GUI.h"
#include "equation/cards/Card.h"
#include "equation/cards/CardLine.h"
#include "equation/catalogue/DrawPicture.h"
#include "gui/app/AudioManager.h"
#include "gui/input/MouseFingerAdv.h"
#include "gui/math/GeometryUtility.h"
#include "gui/screen/GUIUtility.h"
#include "gui/text/FontManager.h"

namespace board {

using namespace actions;
using namespace engine;
using gui::FontManager;
using gui::GeometryUtility;
using gui::GUIUtility;

namespace {

constexpr const char* kBubble = "Images/Tutorial/tuto1";
constexpr const char* kTail = "Images/Tutorial/tuto1Tail";
constexpr float kBubbleTilt = -12;
constexpr Color kPaper = Color::FromHex(0xfff6e2);
constexpr Color kPaperEdge = Color::FromHex(0xd5ac78);
constexpr float kPaperThickness = 5;
constexpr Color kInk = Color::FromHex(0x272a52);
constexpr Rect kCaptionRect{340, 60, 324, 106};
constexpr float kLeastSecondsToRead = 6;
constexpr float kBannerSeconds = 2.5f;
constexpr float kBannerFadeSeconds = 0.25f;
constexpr Vector2 kTapZoom{2.0f / 3, 2.0f / 3};

bool IsMiddlePressed() {
    return gui::MouseFingerAdv::InputButtonDown(
        GeometryUtility::ZoomRect(Rect::At({}, GUIUtility::DeviceSize()), 0.7f));
}

// Letters are sized for the window's height, and so is what they stand on: on a wide screen it leaves the cards free.
float ZoomForHeight() {
    // Never enlarges: a ratio of 0.75 gives 0.75, and 1.3 gives 1.
    return std::min(1.0f, GUIUtility::GetScreenRefRatio());
}

// Where it leaves the bubble.
float TailWidth() {
    return SizeOf(Texture::Load(kTail)).x * ZoomForHeight();
}

// Of the banner, which hangs from the middle of the upper edge: from where it would have its place on a 4:3 screen.
Rect FitBanner(const Rect& rect) {
    const Vector2 hook{GUIUtility::RefScreen.x / 2, 0};
    // Offsets from the hook shrink together with the size: at a zoom of 0.5, a corner 100 to the
    // left and 60 down moves to 50 and 30. A negative top stays above the screen.
    return Rect::At(hook + (rect.Position() - hook) * ZoomForHeight(), rect.Size() * ZoomForHeight());
}

void DrawOnBanner(const char* path, float zoom, float top) {
    const Texture* picture = Texture::Load(path);
    const Vector2 size = SizeOf(picture) * zoom;
    equation::DrawPicture(FitBanner(Rect::At({(GUIUtility::RefScreen.x - size.x) / 2, top}, size)), picture);
}

const Texture* TapPicture(ActionShowTap::TapType type) {
    return Texture::Load(type == ActionShowTap::TapType::DoubleTap ? "Images/Fx/DoubleTap" : "Images/Fx/Tap");
}

}  // namespace

void ActionBulleTuto::StartAction() {
    m_DoAction = true;
    m_Clock.Restart();
    if (!m_MustWait()) Show();
}

void ActionBulleTuto::Show() {
    m_IsShown = true;
    FindPlace();
}

void ActionBulleTuto::FindPlace() {
    // Noted before the search, so that a screen without boxes does not set off a new search at
    // every step. The old place then stays.
    m_Screen = GUIUtility::IpadScreen();
    const equation::CardList boxes = LevelFunc::FindAllX();
    if (boxes.empty()) return;
    const Vector2 size = SizeOf(Texture::Load(kBubble)) * ZoomForHeight();
    m_Speaker = boxes.front()->m_WG2;
    m_RctBulle = FindRoomForSpeech(m_Speaker, size, TailWidth());
}

bool ActionBulleTuto::Step() {
    if (!m_IsShown) {
        if (m_MustWait()) return true;
        // The player has moved while the bubble waited, so it ends without having been shown.
        if (RunningLevel::GetNbMove() > 0) return false;
        // Waiting uses up the duration, so it is stretched: if 8 of 10 seconds have passed, the
        // bubble now lasts until 14. kUntilTap is a mark and not a time, and must stay as it is.
        if (m_Duration != kUntilTap) m_Duration = std::max(m_Duration, m_Clock.Elapsed() + kLeastSecondsToRead);
        Show();
    }
    // In a window of another shape the cards go first.
    const RunningLevel& level = *RunningLevel::instance;
    // While the table or the line is still moving, the box's rectangle is not yet where the tail
    // should point.
    if (m_Screen != GUIUtility::IpadScreen() && !level.IsTableOutOfShape() && !level.GetEqtLine()->IsMoving()) {
        FindPlace();
    }
    const bool isTimeUp = m_Duration != kUntilTap && m_Clock.Reached(m_Duration);
    // A card from the deck is picked up outside the middle, and may have to go where the bubble is.
    return !isTimeUp && !IsMiddlePressed() && !RunningLevel::instance->DraggedCard();
}

bool ActionBulleTuto::OnGUI() {
    // A frame without a fixed step would miss the press.
    if (m_IsShown && IsMiddlePressed()) m_DoAction = false;
    // While waiting this answers true without drawing, which keeps the action going.
    if (!m_IsShown || !m_DoAction) return m_DoAction;

    const Rect bubble = GUIUtility::AdaptToScreenRect(m_RctBulle);
    const Vector2 body{bubble.width, bubble.height * 0.97f};
    const Rect text = Rect::Around(bubble.Position() + body / 2, body * 0.82f);
    // The order matters: the shifted edge goes under the bubble, and the paper tail goes over it,
    // so that it covers the bubble's rim and the two look like one piece.
    DrawTail(kPaperEdge, {0, kPaperThickness});
    GUI::DrawTexture(bubble, Texture::Load(kBubble));
    DrawTail(kPaper, {});
    const GUIScope scope{kInk};
    GUI::RotateAroundPivot(kBubbleTilt, text.Center());
    FontManager::GUILabelCenteredInRect(text, m_Message, FontManager::Type::Tuto, 3, FontManager::Localise::No);
    return true;
}

void ActionBulleTuto::DrawTail(Color paper, Vector2 shift) const {
    const Vector2 root = GUIUtility::AdaptToScreen(m_RctBulle.Center() + shift);
    const Vector2 way = GUIUtility::AdaptToScreen(m_Speaker.Center() + shift) - root;
    // The tail stops short of the box: with 300 between the centres and a box 100 high it is 240
    // long.
    const float reach = way.Magnitude() - 0.6f * GUIUtility::AdaptToScreenRect(m_Speaker).height;
    const float width = TailWidth() * GUIUtility::AdaptScreenWidthFactor();
    const GUIScope scope{paper};
    // The picture hangs straight down at 0 degrees. A box directly to the right of the bubble
    // gives -90.
    GUI::RotateAroundPivot(std::atan2(-way.x, way.y) * 180 / std::numbers::pi_v<float>, root);
    GUI::DrawTexture({root.x - width / 2, root.y, width, reach}, Texture::Load(kTail));
}

bool ActionNewPower::DoAction() {
    return !m_Clock.Reached(kBannerSeconds);
}

bool ActionNewPower::OnGUI() {
    // The nearer end of the time counts: 0.1 seconds after the start and 0.1 before the end both
    // give an alpha of 0.4.
    const float secondsFromEnd = std::min(m_Clock.Elapsed(), kBannerSeconds - m_Clock.Elapsed());
    const float alpha = Clamp01(secondsFromEnd / kBannerFadeSeconds);
    const GUIScope scope(Color::White().WithAlpha(alpha));
    DrawOnBanner("Images/MenuWin2/FondWin", 2, -200);
    DrawOnBanner("Images/Tutorial/NewPowerN", 1, 0);
    // The caption does not fade but appears between 0.25 and 2.25 seconds. Comparing with 1 is
    // exact because Clamp01 cuts off there.
    if (alpha == 1) {
        FontManager::GUILabelCenteredInRect(GUIUtility::AdaptToScreenRect(FitBanner(kCaptionRect)), "Play.NewPower",
                                            FontManager::Type::Title, 3, FontManager::Localise::Yes);
    }
    return true;
}

ActionShowTap::ActionShowTap(Vector2 centre, TapType type, float seconds)
    : ActionShowTexture(centre - Scale(SizeOf(TapPicture(type)), kTapZoom) / 2, kTapZoom, TapPicture(type), seconds) {}

void ActionShowTap::StartAction() {
    ActionShowTexture::StartAction();
    gui::AudioManager::PlayClip2D("Sons/SndTic2");
}

void ActionBtPhoto::StartAction() {
    const auto swing = [this](float from, float to, float seconds) {
        return Make<ActionInterpolate>(engine::Easing::Linear, from, to, seconds,
                                       [this](float angle) { m_Angle = angle; });
    };
    // DoAction comes here again for each round, and without this the steps would pile up.
    m_ActS.RemoveAllAction();
    // The angle goes 0, 10, -10, 10, 0 in 0.32 seconds and then rests, so a round takes 1.82
    // seconds. Each swing has to begin where the one before it ends, or the button would jump.
    for (const ActionPtr& step : std::initializer_list<ActionPtr>{
             swing(0, 10, 0.064f), swing(10, -10, 0.064f), swing(-10, 10, 0.128f), swing(10, 0, 0.064f), Wait(1.5f)}) {
        m_ActS.AddAction(step);
    }
    m_ActS.StartAction();
}

bool ActionBtPhoto::DoAction() {
    // A finished round starts the next at once, so this action does not end by itself; whoever
    // runs it has to remove it.
    if (!m_ActS.DoAction()) StartAction();
    return true;
}

}  // namespace board
