#pragma once

#include <optional>

#include "engine/core/Geometry.h"
#include "engine/tasks/Owner.h"
#include "gui/widgets/ButtonManager.h"

namespace board {

// The moving part of the history panel: how far it hangs down, how far it is scrolled, and the tab to pull it by.
// Let go in the upper half of the screen it rolls back up; lower down it stays open. All in reference units.
class HistoryShutter : public engine::Owner {
public:
    enum class State {
        OPEN,     // pulled down, and scrollable
        OPENING,  // rolling back up, which opens the view on the board
        CLOSE,    // rolled up
        PUSHING,  // following the finger
    };

    // Rolled up, it still shows the newest tile.
    static constexpr engine::Vector2 kRolledUp{550, 50};
    // It comes down this far before it pushes the board.
    static constexpr float kRoomAboveBoard = 150;

    HistoryShutter();
    HistoryShutter(const HistoryShutter&) = delete;
    HistoryShutter& operator=(const HistoryShutter&) = delete;

    bool IsClosed() const { return m_HistState == State::CLOSE; }
    // How far the board has to give way.
    float BoardShift() const;
    // From the top of the screen to the lower edge.
    engine::Rect GetVisibleRect() const;
    // Of the tile that has so many newer ones below it.
    engine::Vector2 TileCentre(int newerTiles) const;

    void Update();
    // At the right edge, while it is open.
    void DrawScrollBar();
    // Without the player.
    void PullTo(float depth);

    State m_HistState = State::CLOSE;
    engine::Vector2 m_HistDecalage = kRolledUp;  // the centre of the lowest band
    float m_ScrollHist = 0;                      // from the oldest tile down; counts only while open
    float m_FullHeight = 0;                      // of all tiles together
    bool m_UserControl = true;
    const gui::ButtonPtr m_BtTirette;

private:
    float ScrollLimit() const;
    // From the top of the screen; none once the finger that took the tab has left.
    std::optional<float> FingerHeight() const;

    void OnTabPressed();
    void FollowFinger();
    void RollUp();
    void Scroll();
    void PlaceTab();

    bool m_IsPulled = false;
    int m_FingerId = 0;
    float m_FingerHeight = 0;
    float HistYDecal = 0;  // how far below the tab's centre the finger took it
};

}  // namespace board
