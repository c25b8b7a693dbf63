#include "board/history/ActionEndLvlNoHelp.h"

#include <algorithm>

#include "board/history/CardLineHistory.h"
#include "board/history/LineCheck.h"
#include "engine/core/Time.h"
#include "gui/app/AudioManager.h"

namespace board {

using engine::Time;
using State = HistoryShutter::State;

namespace {

constexpr int kStartingLine = CardLineHistory::m_NbrEqtTileVide;
constexpr int kFirstPlayerLine = kStartingLine + 1;

constexpr float kReviewDepth = 400;
constexpr float kScrollToFirstPlayerLine = 720;
constexpr float kFirstScrollShare = 0.7f;

constexpr float kPullSpeed = 200;
constexpr float kScrollBackSpeed = 250;
constexpr float kScrollOnSpeed = 100;

constexpr float kSecondsToVerdict = 0.5f;
constexpr float kSecondsPerLine = 1.5f;

}  // namespace

ActionEndLvlNoHelp::ActionEndLvlNoHelp(CardLineHistory& panel) : m_History(panel), m_index(kFirstPlayerLine) {
    panel.m_Shutter.m_UserControl = false;
    while (m_index < panel.TileCount() && panel.m_LEqtTile[m_index].m_Checked) ++m_index;
}

float ActionEndLvlNoHelp::ScrollGoal() const {
    return kScrollToFirstPlayerLine + EquationTile::kHeight * static_cast<float>(m_index - kFirstPlayerLine);
}

bool ActionEndLvlNoHelp::Step() {
    if (m_History.m_CheckLine) {
        m_EqtFinalResult = CheckEqt(m_History.TileCount() - 1);
        return false;
    }
    switch (m_Step) {
    case ActionStep::ShowHist: PullDown(); break;
    case ActionStep::PosHist: ScrollBack(); break;
    case ActionStep::CheckList: return CheckList();
    }
    return true;
}

void ActionEndLvlNoHelp::PullDown() {
    HistoryShutter& shutter = m_History.m_Shutter;
    shutter.PullTo(std::min(kReviewDepth, m_History.Depth() + kPullSpeed * Time::DeltaTime()));
    if (m_History.Depth() < kReviewDepth) return;

    shutter.m_HistState = State::OPEN;
    shutter.m_ScrollHist = kFirstScrollShare * shutter.m_FullHeight;
    m_Step = ActionStep::PosHist;
}

void ActionEndLvlNoHelp::ScrollBack() {
    float& scroll = m_History.m_Shutter.m_ScrollHist;
    scroll = std::max(ScrollGoal(), scroll - kScrollBackSpeed * Time::DeltaTime());
    if (scroll == ScrollGoal()) m_Step = ActionStep::CheckList;
}

bool ActionEndLvlNoHelp::CheckList() {
    std::vector<EquationTile>& tiles = m_History.m_LEqtTile;
    if (m_index >= m_History.TileCount()) {
        m_EqtFinalResult = true;
        return false;
    }
    if (!ScrollToTile()) return true;

    m_Timer += Time::DeltaTime();
    if (m_EqtChecked ? m_Timer > kSecondsPerLine : tiles[m_index].m_Checked) {
        NextTile();
    } else if (!m_EqtChecked && m_Timer > kSecondsToVerdict) {
        m_EqtChecked = true;
        if (CheckEqt(m_index)) return true;
        // What follows from a wrong line is no place to go back to.
        std::for_each(tiles.begin() + m_index, tiles.end(), [](EquationTile& tile) { tile.m_AllowRedo = false; });
        return false;
    }
    return true;
}

bool ActionEndLvlNoHelp::ScrollToTile() {
    float& scroll = m_History.m_Shutter.m_ScrollHist;
    scroll = std::min(ScrollGoal(), scroll + kScrollOnSpeed * Time::DeltaTime());
    return scroll == ScrollGoal();
}

void ActionEndLvlNoHelp::NextTile() {
    ++m_index;
    m_Timer = 0;
    m_EqtChecked = false;
}

bool ActionEndLvlNoHelp::CheckEqt(int index) {
    EquationTile& tile = m_History.m_LEqtTile[index];
    const bool isRight = KeepsSolution(*m_History.m_LEqtTile[kStartingLine].m_Eqt, *tile.m_Eqt);
    tile.Mark(isRight);
    gui::AudioManager::PlayClip2D(isRight ? kRightLineSound : kWrongLineSound);
    return isRight;
}

void ActionEndLvlNoHelp::EndAction() {
    HistoryShutter& shutter = m_History.m_Shutter;
    shutter.m_UserControl = true;
    // After a wrong line it stays open, for the player to find the mistake.
    if (m_EqtFinalResult && !shutter.IsClosed()) shutter.m_HistState = State::OPENING;
}

}  // namespace board
