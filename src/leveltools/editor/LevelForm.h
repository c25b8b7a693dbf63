#pragma once

#include <string>

#include "engine/core/Geometry.h"

namespace board {
class MthDecor;
}
namespace play {
class LevelController;
}

namespace leveltools {

// The fields round the board with which a designer describes the level: its scoring, background, tutorial and texts.
// Each writes into the level at once, and a text that is no number changes nothing. The editor makes a new one for each
// of its starts.
class LevelForm {
public:
    LevelForm(play::LevelController& level, board::MthDecor& decor);

    // The list of tutorials covers the right half of the screen.
    bool IsTutoSelOpened() const { return m_IsTutoSelOpened; }

    // In the GUI pass, in the editor's skin.
    void OnGUI();

private:
    void DrawBestCount();
    void DrawStarsRequired();
    void DrawBackground();
    void DrawLoadBgSel();
    void DrawTexts();
    void DrawTutorial();
    void DrawTutoSel();

    play::LevelController& m_Level;
    board::MthDecor& m_Decor;

    // As typed.
    std::string m_BestCountStr;
    std::string m_NbrStarsStr;
    std::string m_FloatDelayStr;

    bool m_IsLoadBgSelOpened = false;
    bool m_IsTutoSelOpened = false;
    // The panel with the texts slides in from the right edge.
    bool m_AreTextsOpened = false;
    float m_TextsLeft;
};

}  // namespace leveltools
