#pragma once

#include <memory>
#include <string_view>

#include "engine/core/Logger.h"
#include "tutorials/MthTutoBase.h"

namespace engine {
class Texture;
}

namespace tutorials {

// Runs the tutorial of a play screen's level, one step at a time. It never holds the level up.
// Without a step it does nothing and draws nothing.
class MthTutoMgr {
public:
    // None before StartTuto, after EndTuto, and for a name that the registry doesn't know.
    MthTutoBase* CurrentTuto() const { return m_CurrentTuto.get(); }
    // It has had a step at some time.
    bool IsRunning() const { return m_TutoIsOpened; }
    bool HasHintTuto() const { return m_CurrentTuto && m_CurrentTuto->HasHint(); }

    // A step that is still there is dropped without being ended.
    void StartTuto(std::string_view name);
    void RestartTuto();
    void DoUndoTuto();
    void DoHintTuto();
    // While something else has the player's attention, the step takes back its hand and its move, and shows nothing.
    void SetPaused(bool paused) { m_IsPaused = paused; }
    // Also sends away the cinema bars, which would keep the input blocked.
    void EndTuto();

    void FixedUpdate();
    void OnGUI();

private:
    void OpenTuto();
    void GUICurrentTuto();

    engine::Logger m_Logger{"MthTutoMgr"};
    std::unique_ptr<MthTutoBase> m_CurrentTuto;
    bool m_TutoIsOpened = false;
    bool m_IsPaused = false;
    const engine::Texture* m_TexFond = nullptr;
};

}  // namespace tutorials
