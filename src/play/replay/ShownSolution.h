#pragma once

#include <optional>
#include <string>

#include "engine/core/Event.h"
#include "play/replay/InputInfoReader.h"

namespace play {

// The state of showing a level's recorded solution, which outlasts the restarts that a replay needs.
// Meanwhile the screen is 4:3 in any window, between side bars, so that the recorded finger finds its cards.
// It ends when the reader stops, and at the latest when it is destroyed.
class ShownSolution {
public:
    explicit ShownSolution(InputInfoReader& reader);
    ShownSolution(const ShownSolution&) = delete;
    ~ShownSolution() { End(); }

    bool IsShowing() const { return m_Recording.has_value(); }

    // Before the level is started. A missing or broken recording shows nothing.
    void Begin(const std::string& resourcePath);
    // After the level has been started.
    void StartReplay();
    void End();

private:
    void LeaveReferenceScreen();

    InputInfoReader& m_Reader;
    engine::Subscription m_ReaderStopped;
    std::optional<LevelRecorder::Recording> m_Recording;
};

}  // namespace play
