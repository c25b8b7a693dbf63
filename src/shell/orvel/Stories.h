#pragma once

#include "actions/ActionManager.h"
#include "shell/orvel/OrvelMenu.h"

namespace shell {

// A story on a dark screen, with a button that skips it, as Escape does.
// It ends once, however often that is asked for.
class Story : public OrvelMenu {
protected:
    virtual void OnFinished() = 0;

    void Finish();
    void LoadFirstLevel();
    void DrawStoryboard(int index) const;

    void Update() override;

private:
    void OnButtonBackButtonClicked() final { Finish(); }
};

// The companion tells in two lines what the game is about, and then waits to be skipped.
// That leads to the first level, or back to the level map that it was opened from.
class ScIntroOrvelMovie final : public Story {
public:
    static constexpr const char* kScene = "IntroOrvelMovie";
    // The level map clears it.
    static inline bool m_IsLaunchedFromProfile = true;

private:
    void Start() override;
    void FixedUpdate() override;
    void OnGUI() override;
    void OnFinished() override;

    actions::ActionManager actionManager;
};

}  // namespace shell
