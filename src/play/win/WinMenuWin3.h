#pragma once

#include <optional>

#include "actions/Stopwatch.h"
#include "equation/cards/CardFwd.h"
#include "play/win/ActionAnimExplosion2.h"
#include "play/win/PopupPictures.h"
#include "play/win/WinMenuBase.h"

namespace play {

// The win popup of the first edition: a glow round the opening box, then the creature, a medal into which the
// stars fly one by one, and the button that goes on. On the practice side the equation and its answer take the
// creature's place. After Open it shows nothing until the end animation gives its cues.
class WinMenuWin3 : public WinMenuBase {
public:
    // Its pictures join the active scene.
    explicit WinMenuWin3(const gui::AppStatusManager& status);

    bool HasFinished() const override;
    bool IsButtonPlayerEnabled() const override;

    // After LevelResult::ComputeResult.
    void Open(int nextLevel, bool levelChanged) override;
    void Close() override;
    void OnGUI() override;
    void OnDestroy() override;

    void ActivateHaloOpen() override;
    void ActivateMenuDisplay() override;
    void ActivateSkelkDisplay() override;

private:
    void FadeHaloIn();
    void DrawEquations();
    void DrawStamp(float elapsed);
    void DrawPlayButton(float elapsed);
    void DrawPraise() const;
    void DrawLanding(std::string_view picture, float progress) const;

    PopupPictures m_Pictures;
    ActionAnimExplosion2 m_ActionAnimExplosion;

    actions::Stopwatch m_SinceOpen;
    actions::Stopwatch m_SinceHalo;
    actions::Stopwatch m_SinceMenu;
    std::optional<actions::Stopwatch> m_SinceFirstStamp;

    int m_Level = 0;
    bool m_DoTransform = false;
    bool m_IsActionAnimExplosionStarted = false;
    bool m_DoMenuWinDisplay = false;
    bool m_IsNewPowerUnlocked = false;

    // Copies among the won level's cards; none on the main side.
    equation::CardLine* m_StartEqt = nullptr;
    equation::CardLine* m_ResultEqt = nullptr;
};

}  // namespace play
