#pragma once

#include "play/screen/TutorialRunner.h"
#include "tutorials/MthTutoMgr.h"

namespace play {

// The game's own tutorials, as a play screen drives them. None of them freezes the level.
class LevelTutorials final : public TutorialRunner {
public:
    bool HasUnfinishedStep() const override { return Step() && !Step()->IsFinished(); }
    bool HasMoveOnBoard() const override { return Step() && Step()->HasMoveOnBoard(); }
    bool HasBanner() const override { return Step() && Step()->HasBanner(); }
    bool HasHintTuto() const override { return m_Runner.HasHintTuto(); }

    void StartTuto(const std::string& name) override { m_Runner.StartTuto(name); }
    void SetStepEnabled(bool enabled) override {
        if (Step()) Step()->SetEnabled(enabled);
    }
    void RestartTuto() override { m_Runner.RestartTuto(); }
    void DoUndoTuto() override { m_Runner.DoUndoTuto(); }
    void DoHintTuto() override { m_Runner.DoHintTuto(); }
    void SetPaused(bool paused) override { m_Runner.SetPaused(paused); }
    void EndTuto() override { m_Runner.EndTuto(); }

    void FixedUpdate() override { m_Runner.FixedUpdate(); }
    void OnGUI() override { m_Runner.OnGUI(); }

private:
    tutorials::MthTutoBase* Step() const { return m_Runner.CurrentTuto(); }

    tutorials::MthTutoMgr m_Runner;
};

}  // namespace play
