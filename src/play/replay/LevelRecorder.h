#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/JsonFwd.h"
#include "gui/input/MouseController.h"

namespace play {

// Writes down the gestures of a game, so that the real rules can play it again as the level's solution.
// Record on a 4:3 window, which is what a replay is shown on, and let the board come to rest between moves.
// Left alone it records nothing.
class LevelRecorder {
public:
    enum class RecordState { STOP, RECORDING };

    // One gesture event. Places are in reference units, and both times count from the start of the recording.
    struct InputInfo {
        // Raises an error when a key is missing or holds the wrong kind of value.
        static InputInfo FromJson(const engine::Json& data);
        engine::Json ToJson() const;
        gui::MouseController::Evt ToEvt() const;

        bool operator==(const InputInfo&) const = default;

        bool m_DoEmit = false;  // only these events reach the rules
        gui::MouseController::State m_State{};
        gui::MouseController::Type m_Type{};
        engine::Vector2 m_Pos;
        engine::Vector2 m_StartPos;
        float m_Time = 0;
        float m_RecordTime = 0;  // when a replay hands it on
    };

    using Recording = std::vector<InputInfo>;

    explicit LevelRecorder(const gui::MouseController& mouse) : mouseController(mouse) {}

    // The resource that holds a level's solution, such as "LevelCV2/Records/Ch03-Lvl12". Both indices count from 0.
    static std::string ShippedPath(std::string_view bundleKey, int chapterIndex, int levelIndex);
    // The level designers' file of that name.
    static std::filesystem::path TargetPath(std::string_view name);

    // From a resource, and from the designers' file: none when there is none. A broken one raises a FormatError.
    static std::optional<Recording> Load(std::string_view resourcePath);
    static std::optional<Recording> LoadFromTarget(std::string_view name);
    // From its text, with the places scaled to the standard screen in use.
    static Recording Load_LL(std::string_view text);

    bool IsRecording() const { return m_State == RecordState::RECORDING; }
    const Recording& Recorded() const { return m_LInputInfo; }
    // What Load_LL reads.
    std::string ToText() const;
    void Save(std::string_view name) const;

    void StartRecord();
    void StopRecord() { m_State = RecordState::STOP; }
    // Once a frame while recording.
    void Record();
    // A blinking mark while recording.
    void OnGUI() const;

private:
    bool RepeatsLastSample(const InputInfo& sample) const;

    const gui::MouseController& mouseController;
    Recording m_LInputInfo;
    RecordState m_State = RecordState::STOP;
    float m_TimeStart = 0;
};

}  // namespace play
