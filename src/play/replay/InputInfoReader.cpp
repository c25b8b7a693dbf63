/*
 * Feeds a recorded list of gestures to the level, at most one event per Read, once the clock has
 * reached its record time. Start shifts the recording onto the engine's clock in m_LEvt, while
 * m_LInIf keeps the original times and the emit flags under the same indices. Pausing and late
 * drags change the times still to come, and overdue silent samples are passed over by moving
 * m_CurrentIndex. Start, StopRead and Stop all clear up through Forget.
 */
#include "play/replay/InputInfoReader.h"

#include <span>
#include <utility>

#include "actions/ActionManager.h"
#include "actions/Compose.h"
#include "engine/core/StaticReset.h"
#include "engine/core/Time.h"
#include "engine/imgui/GUI.h"
#include "gui/screen/GUIUtility.h"
#include "gui/text/TextManager.h"
#include "play/LevelController.h"
#include "play/replay/ActionPopupSolution.h"

namespace play {

using namespace engine;
using namespace gui;
using Type = MouseController::Type;

namespace {

// Between the last move and the question.
constexpr float kSecondsToLook = 2;
// How quickly the hand gets to an event that the level has kept waiting.
constexpr float kSecondsToCatchUp = 0.06f;
constexpr Vector2 kButtonsPlace{0.93f, 0.05f};
// Used when a button's picture can't be loaded.
constexpr Vector2 kButtonSize{64, 64};
// RemoveButtons finds the buttons by the names that AddButtons gave them, so both have to use
// these.
constexpr const char* kPlayPause = "PlayPause";
constexpr const char* kStop = "Stop";

const StaticReset reset{[] { InputInfoReader::m_SolutionTester = false; }};

// An event that is down but neither a click nor a drag move, such as DragStart, gets the pointing
// hand too.
const char* HandFor(const MouseController::Evt& evt) {
    if (evt.m_State != MouseController::State::Waiting) {
        if (evt.m_Type == Type::Clic || evt.m_Type == Type::DoubleClic) return "Images/Tutorial/HandClick";
        if (evt.m_Type == Type::DragMove) return "Images/Tutorial/HandDrag";
    }
    return "Images/Tutorial/HandPoint";
}

void Delay(std::span<MouseController::Evt> events, float seconds) {
    for (MouseController::Evt& evt : events) {
        evt.m_Time += seconds;
        evt.m_RecordTime += seconds;
    }
}

}  // namespace

InputInfoReader::InputInfoReader(LevelController& level, std::function<void()> restartLevel)
    : levelController(level), m_RestartLevel(std::move(restartLevel)) {}

bool InputInfoReader::Start(std::optional<LevelRecorder::Recording> recording) {
    if (!recording) {
        StopRead();
        return false;
    }
    Forget();
    m_LInIf = std::move(*recording);
    for (const LevelRecorder::InputInfo& info : m_LInIf) m_LEvt.push_back(info.ToEvt());
    // Recorded times count from 0: an event at 1.5, started when the clock says 20, falls due at
    // 21.5.
    Delay(m_LEvt, Time::Now());
    m_ReadMode = true;
    if (!m_SolutionTester) AddButtons();
    return true;
}

void InputInfoReader::AddButtons() {
    const auto add = [](const char* name, const char* picture) {
        const Texture* texture = Texture::Load(picture);
        auto button = std::make_shared<CVButton>(name, kButtonsPlace, texture ? texture->Size() : kButtonSize, texture);
        button->m_SelfDraw = false;
        ButtonManager::Instance().AddButton(button);
        return button;
    };
    m_BtPlayPause = add(kPlayPause, "Images/HUD/pause");
    // Both buttons share kButtonsPlace, so this one moves left by its own width.
    m_BtPlayPause->m_BtPixelInset.x = -m_BtPlayPause->m_Size.x;
    m_BtPlayPause->InputDown.Add(*this, [this] { Pause(); });
    m_BtStop = add(kStop, "Images/HUD/stop");
    m_BtStop->InputDown.Add(*this, [this] { Stop(); });
}

void InputInfoReader::RemoveButtons() {
    // The pointer is emptied as it is tested, so a second call removes nothing.
    if (std::exchange(m_BtPlayPause, nullptr)) ButtonManager::Instance().RemoveButtonNow(kPlayPause);
    if (std::exchange(m_BtStop, nullptr)) ButtonManager::Instance().RemoveButtonNow(kStop);
}

void InputInfoReader::Read() {
    if (m_PauseTimeStamp) return;
    if (ReadIsFinished()) {
        if (!m_SolutionTester && !std::exchange(m_HasOfferedReplay, true)) OfferReplay();
        return;
    }
    SkipOverdueSilence();
    if (m_LEvt[m_CurrentIndex].m_RecordTime > Time::Now()) return;

    if (m_LEvt[m_CurrentIndex].m_Type == Type::DragStart) ResetTime();
    // Moved on before the level gets the event: should that lead to Forget, the index stays at 0,
    // and the range check in IsPress copes with the emptied list.
    const std::size_t index = m_CurrentIndex++;
    levelController.UpdateWaiting_LL(m_LEvt[index], m_LInIf[index].m_DoEmit);
    // Afterwards: the level lifts every block as it takes an event, and a button may set one.
    if (IsPress(index)) Pressed(m_LEvt[index].m_Pos);
}

bool InputInfoReader::IsPress(std::size_t index) const {
    const auto isDown = [this](std::size_t at) { return m_LEvt[at].m_State != MouseController::State::Waiting; };
    return index > 0 && index < m_LEvt.size() && isDown(index) && !isDown(index - 1);
}

// Passes over samples that neither emit nor press, as long as the next one is overdue too. At
// 10.0, with silent samples at 9.7, 9.8, 9.9 and 10.1, it stops on 9.9. Without this, a backlog
// would be worked off at one event per call.
void InputInfoReader::SkipOverdueSilence() {
    while (m_CurrentIndex + 1 < m_LEvt.size() && !m_LInIf[m_CurrentIndex].m_DoEmit && !IsPress(m_CurrentIndex) &&
           m_LEvt[m_CurrentIndex].m_RecordTime < Time::Now() && m_LEvt[m_CurrentIndex + 1].m_RecordTime < Time::Now()) {
        ++m_CurrentIndex;
    }
}

// A drag that starts late is hurried by as much, or a swipe would have grown too old to count as one.
void InputInfoReader::ResetTime() {
    // A start with m_Time 5.0 that is taken at 5.3 gets 5.3 for both times, and a sample due at
    // 5.6 becomes due at 5.3. The later samples keep their m_Time.
    Evt& start = m_LEvt[m_CurrentIndex];
    const float lateness = Time::Now() - start.m_Time;
    start.m_Time = start.m_RecordTime = Time::Now();
    for (Evt& later : std::span(m_LEvt).subspan(m_CurrentIndex + 1)) later.m_RecordTime -= lateness;
}

void InputInfoReader::OfferReplay() {
    RemoveButtons();
    levelController.Actions().Add(actions::Serie({
        actions::Wait(kSecondsToLook),
        actions::Call([this] {
            levelController.Actions().Add(actions::Make<ActionPopupSolution>(
                TextManager::Instance().Get("Solution.Replay"), [this] { ReStart(); }, [this] { Stop(); }));
        }),
    }));
}

void InputInfoReader::Pause() {
    if (m_PauseTimeStamp) {
        // Only events not yet handed on are moved: after a pause from 12 to 15, one due at 12.5 is
        // due at 15.5.
        Delay(std::span(m_LEvt).subspan(m_CurrentIndex), Time::Now() - *m_PauseTimeStamp);
        m_PauseTimeStamp.reset();
    } else {
        m_PauseTimeStamp = Time::Now();
    }
    if (!m_BtPlayPause) return;
    m_BtPlayPause->m_Texture = Texture::Load(m_PauseTimeStamp ? "Images/HUD/play" : "Images/HUD/pause");
    m_BtPlayPause->m_ClickedTexture = m_BtPlayPause->m_Texture;
}

void InputInfoReader::Forget() {
    RemoveButtons();
    m_LEvt.clear();
    m_CurrentIndex = 0;
    m_HandPos.reset();
    m_HasOfferedReplay = false;
    m_PauseTimeStamp.reset();
    // The recogniser would go on with the recorded gesture.
    if (std::exchange(m_ReadMode, false)) levelController.Mouse().OverrideCurrentEvent({});
}

// Forget comes first, so that listeners to the event find the reader idle.
void InputInfoReader::StopRead() {
    Forget();
    m_StopEvent();
}

void InputInfoReader::Stop() {
    StopRead();
    m_RestartLevel();
}

void InputInfoReader::ReStart() {
    // Copied before the restart, so that nothing the callback does to m_LInIf can change what is
    // played next.
    LevelRecorder::Recording recording = m_LInIf;
    m_RestartLevel();
    Start(std::move(recording));
}

void InputInfoReader::OnGUI() {
    if (m_CurrentIndex > 0 && !ReadIsFinished()) {
        MoveHandTowards(m_LEvt[m_CurrentIndex]);
        DrawHand(m_LEvt[m_CurrentIndex]);
    }
    if (m_BtPlayPause) m_BtPlayPause->Draw();
    if (m_BtStop) m_BtStop->Draw();
}

// At the even pace that gets it there when the event is due. From where it is, so that no pause makes it jump.
void InputInfoReader::MoveHandTowards(const Evt& next) {
    if (!m_HandPos) m_HandPos = next.m_Pos;
    if (m_PauseTimeStamp) return;
    // The share of the way grows as the time runs out, which keeps the steps equal. With frames of
    // 0.02 and 0.08 left it is 0.2, then 0.25 of the remaining 0.8, which is 0.2 again. An overdue
    // event counts as 0.06 away.
    const float secondsLeft = next.m_RecordTime > Time::Now() ? next.m_RecordTime - Time::Now() : kSecondsToCatchUp;
    m_HandPos = Lerp(*m_HandPos, next.m_Pos, Time::DeltaTime() / (Time::DeltaTime() + secondsLeft));
}

void InputInfoReader::DrawHand(const Evt& next) const {
    const Texture* hand = Texture::Load(HandFor(next));
    if (!hand) return;
    // Drawn at half size and shifted by a third of that, so that the point lies inside the picture
    // and not at its corner.
    GUI::DrawTexture(GUIUtility::AdaptToScreenRect(Rect::At(*m_HandPos - hand->Size() / 6, hand->Size() / 2)), hand);
}

}  // namespace play
