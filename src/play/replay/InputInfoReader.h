#pragma once

#include <cstddef>
#include <functional>
#include <optional>
#include <vector>

#include "engine/core/Event.h"
#include "engine/tasks/Owner.h"
#include "gui/widgets/ButtonManager.h"
#include "play/replay/LevelRecorder.h"

namespace play {

class LevelController;

// Plays a recording into a level in the place of the player's finger, with a hand and buttons to pause and stop.
// At the end it offers to play it again. Until it is started it does nothing.
// It lasts as long as its screen, so that it can restart the level from its own code.
class InputInfoReader : public engine::Owner {
public:
    // The level designers' tester plays through a chapter: there are no buttons, and no question at the end.
    static inline bool m_SolutionTester = false;

    InputInfoReader(LevelController& level, std::function<void()> restartLevel);

    bool IsReading() const { return m_ReadMode; }
    bool ReadIsFinished() const { return m_CurrentIndex >= m_LEvt.size(); }

    // On a level that has just been started. Without a recording it only does StopRead, and answers false.
    bool Start(std::optional<LevelRecorder::Recording> recording);
    // Hands the level the event that is due; once a frame while the level waits for a move.
    void Read();
    // Pauses, or goes on.
    void Pause();
    // Gives the finger back to the player.
    void StopRead();
    // The same, on a restarted level.
    void Stop();
    void ReStart();
    // For the start of a level: drops the replay without a word.
    void Forget();
    void OnGUI();

    // Raised by StopRead, and so on every way out of a replay but a restart.
    engine::Event<> m_StopEvent;
    // The recorded finger has come down, in reference units. For buttons: they don't listen to gestures.
    engine::Event<engine::Vector2> Pressed;

private:
    using Evt = gui::MouseController::Evt;

    void AddButtons();
    void RemoveButtons();
    bool IsPress(std::size_t index) const;
    void SkipOverdueSilence();
    void ResetTime();
    void OfferReplay();
    void MoveHandTowards(const Evt& next);
    void DrawHand(const Evt& next) const;

    LevelController& levelController;
    std::function<void()> m_RestartLevel;

    LevelRecorder::Recording m_LInIf;
    std::vector<Evt> m_LEvt;  // the same, on the engine's clock
    std::size_t m_CurrentIndex = 0;
    bool m_ReadMode = false;
    bool m_HasOfferedReplay = false;
    std::optional<float> m_PauseTimeStamp;     // none while it runs
    std::optional<engine::Vector2> m_HandPos;  // only for the eye: the level gets the events as recorded

    gui::ButtonPtr m_BtPlayPause;
    gui::ButtonPtr m_BtStop;
};

}  // namespace play
