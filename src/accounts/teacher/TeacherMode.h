#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/container/Lifecycle.h"
#include "engine/core/Event.h"
#include "framework/persistence/IFullDataStorage.h"
#include "framework/persistence/IStateable.h"
#include "framework/persistence/StoredRecord.h"

namespace accounts {

struct TeacherModeState : framework::StoredRecord<TeacherModeState> {
    bool active = false;
    // Into the list of codes, from 0.
    int currentCodeIndex = 0;
    ENGINE_FIELDS(active, currentCodeIndex)

    bool operator==(const TeacherModeState& other) const {
        return active == other.active && currentCodeIndex == other.currentCodeIndex;
    }
};

// The switch that unlocks what only adults may do, and the codes that open it. It is kept across restarts.
// The codes rotate: the current one opens, a later one opens and becomes the current one, and earlier ones are spent.
// The last one always opens, and begins the list anew.
class TeacherMode : public engine::IInitializable,
                    public engine::IDisposable,
                    public framework::IStateable<TeacherModeState> {
public:
    using State = TeacherModeState;
    using TeacherModeEvent = engine::Event<bool>;
    using TeacherCodeEvent = engine::Event<>;
    static constexpr char storageKey[] = "TeacherMode";

    struct Settings {
        // All of one length, and none begins with 0: the keypad is read while it is being typed on.
        std::vector<int> codes;
        ENGINE_FIELDS(codes)
    };

    // `settings` may be none: no code then opens it.
    TeacherMode(framework::IFullDataStorage& dataStorage, const Settings* settings);

    bool Active() const { return m_State->active; }
    const std::vector<int>& Codes() const { return m_Settings.codes; }
    // The one that always opens. There must be one.
    int CodeReset() const { return m_Settings.codes.back(); }
    bool TesterMode() const { return false; }
    // ": 2" while the second code is the current one; empty for the first.
    std::string GetHumanizedCodeIndex() const;
    std::shared_ptr<State> GetState() override { return m_State; }

    void Initialize() override;
    void SetActive(bool active);
    void SetCurrentCode(int index);
    // Whether the code opens. A right one may become the current one.
    bool CheckCode(int code);
    bool TryToActivate(int code);
    void ForceActivation() { SetActive(true); }
    void Quit() { SetActive(false); }
    void SetState(std::shared_ptr<State> state) override;
    void SaveState();
    // From then on nobody hears of a change.
    void Dispose() override;

    // Only for a real change.
    TeacherModeEvent onTeacherModeChanged;
    TeacherCodeEvent onTeacherCodeChanged;

private:
    framework::IFullDataStorage& m_DataStorage;
    Settings m_Settings;
    std::shared_ptr<State> m_State = std::make_shared<State>();
};

}  // namespace accounts
