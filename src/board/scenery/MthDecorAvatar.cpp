#include "board/scenery/MthDecorAvatar.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <utility>

#include "engine/core/StaticReset.h"
#include "engine/imgui/GUI.h"
#include "equation/cards/Card.h"
#include "equation/catalogue/DrawPicture.h"
#include "gui/screen/GUIUtility.h"
#include "gui/text/FontManager.h"
#include "gui/text/TextManager.h"

namespace board {

using namespace engine;
using gui::FontManager;
using gui::GUIUtility;

namespace {

struct StateDisplay {
    const char* name;
    int frames;
    float seconds;
};

// In the order of the states.
constexpr std::array<StateDisplay, 4> kStateDisplays{{
    {"Idle", 2, 2},
    {"Kill0", 1, 0.5f},
    {"XminX", 1, 1},
    {"DeckToAdd", 1, 1},
}};

// Where its mouth is in the picture of the state Kill0.
constexpr Vector2 kMouth{122, 126};
constexpr int kLargestFont = 3;
constexpr float kDefaultRoomBelowSpeech = 200;
// The round corners of the box's picture, which must neither stretch nor cut into the text.
constexpr int kFrameCorner = 32;
constexpr float kFrameScale = 0.5f;

const StateDisplay& DisplayOf(AvatarState state) {
    return kStateDisplays.at(static_cast<std::size_t>(state));
}

float FrameScale() {
    return kFrameScale * GUIUtility::AdaptScreenWidthFactor();
}

// How much wider and higher a frame is than the box with the text.
Vector2 AroundText() {
    return Vector2{2, 0.5f} * (kFrameCorner * FrameScale());
}

// Beside the tools, if the level has any: their button must be seen, above all in the lesson that shows it.
float LeftOfCorner() {
    const Rect tools = RunningLevel::instance ? RunningLevel::instance->ToolBarRect() : Rect{};
    return tools.width > 0 ? tools.XMax() : 0;
}

const StaticReset reset{[] { MthDecorAvatar::GetInstance() = {}; }};

}  // namespace

MthDecorAvatar& MthDecorAvatar::GetInstance() {
    static MthDecorAvatar avatar;
    return avatar;
}

const Texture* MthDecorAvatar::GetCurStateTex() const {
    if (!m_IsStarted) return nullptr;
    const StateDisplay& display = DisplayOf(m_CurState);
    std::string path = fmt::format("Images/AvatarOrvel/avatar_{}", display.name);
    if (display.frames > 1) {
        const float frame = m_StateClock.Progress(display.seconds) * static_cast<float>(display.frames);
        path += std::to_string(std::min(static_cast<int>(frame) + 1, display.frames));
    }
    return Texture::Load(path);
}

void MthDecorAvatar::GoToState(State state) {
    if (m_CurState == State::Kill0 && state != State::Kill0) ResetPos();
    m_CurState = state;
    m_IsStarted = true;
    m_StateClock.Restart();
}

void MthDecorAvatar::SetPosOnCard(const equation::Card* card) {
    m_AvatarDisplayOffsetPos = card->m_WG2.Center() - kMouth;
}

Rect MthDecorAvatar::FrameOf(const Speech& speech) {
    const Vector2 screen = GUIUtility::IpadScreen();
    const float top = speech.top == Speech::kDefaultTop ? screen.y - kDefaultRoomBelowSpeech : speech.top;
    const Vector2 anchor = GUIUtility::AdaptToScreen({(speech.isCentered ? screen.x / 2 : 0) + speech.xOffset, top});

    FontManager::UseFont(FontManager::Type::Title, speech.fontSize);
    Vector2 size = GUIUtility::MeasureString(gui::TextManager::Instance().Get(speech.key));
    // A sentence that is too long for the window is set in a smaller font.
    size.x = std::min(size.x, GUIUtility::DeviceSize().x - 2 * (speech.border + AroundText().x));
    const Rect box = Rect::At(anchor - Vector2{size.x / 2, 0}, size).Grown(speech.border);
    return Rect::Around(box.Center(), box.Size() + AroundText());
}

void MthDecorAvatar::SetText(Speech speech) {
    m_Speech = std::move(speech);
    m_Speech.fontSize = std::min(m_Speech.fontSize, kLargestFont);
    m_SpeechClock.Restart();
}

void MthDecorAvatar::HideText() {
    m_Speech.duration = 0;
    m_SpeechClock.Restart();
}

void MthDecorAvatar::FixedUpdate() {
    if (m_IsStarted && m_StateClock.Passed(DisplayOf(m_CurState).seconds)) GoToState(State::Idle);
    UpdateTextDisplay();
}

void MthDecorAvatar::UpdateTextDisplay() {
    if (m_SpeechClock.Passed(m_Speech.duration)) m_Speech.key.clear();
}

void MthDecorAvatar::OnGUI() const {
    DrawSpeech();
    const Texture* picture = m_ShowAvatar ? GetCurStateTex() : nullptr;
    if (!picture) return;
    if (m_AvatarDisplayOffsetPos != Vector2{}) {
        return equation::DrawPicture(Rect::At(m_AvatarDisplayOffsetPos, picture->Size()), picture);
    }
    // A wide window is lower, and in its corner the avatar would else reach over the cards.
    const Vector2 size = picture->Size() * std::min(1.0f, GUIUtility::GetScreenRefRatio());
    equation::DrawPicture(Rect::At({LeftOfCorner(), GUIUtility::IpadScreen().y - size.y}, size), picture);
}

void MthDecorAvatar::DrawSpeech() const {
    if (!IsSpeaking()) return;
    const Rect frame = FrameOf(m_Speech);
    GUI::DrawTextureSliced(frame, Texture::Load("Images/Fx/Dialog_Bg"),
                           {kFrameCorner, kFrameCorner, kFrameCorner, kFrameCorner}, FrameScale());
    const GUIScope scope{m_Speech.color};
    const Rect box = Rect::Around(frame.Center(), frame.Size() - AroundText());
    FontManager::GUILabelCenteredInRect(box, m_Speech.key, FontManager::Type::Title, m_Speech.fontSize,
                                        FontManager::Localise::Yes);
}

}  // namespace board
