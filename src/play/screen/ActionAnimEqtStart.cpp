#include "play/screen/ActionAnimEqtStart.h"

#include <algorithm>

#include "actions/ActionManager.h"
#include "actions/Compose.h"
#include "board/LevelFunc.h"
#include "board/RunningLevel.h"
#include "board/animations/ActionCardTurn.h"
#include "board/animations/ActionCardZoom.h"
#include "board/animations/Announcements.h"
#include "board/animations/FloatingCards.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"

namespace play {

using namespace actions;
using namespace board;
using namespace equation;

namespace {

constexpr float kSecondsAlone = 0.4f;
constexpr float kSecondsToGrow = 0.4f;
// Where the level gives no time: a child who has just learned to read spells out about a word a second.
constexpr float kSecondsToRead = 8;
constexpr float kDegreesPerStep = 5;

void LayOutAtOnce(RunningLevel& level) {
    // The first layout may change the zoom, and with it the sizes that the second one places.
    for (int pass = 0; pass < 2; ++pass) {
        level.PlaceCards();
        level.ActivateDplMgr(Placement::Immediate);
    }
    // A free board only glides, and the copies would grow where their cards no longer are.
    for (const ActionPtr& action : level.Actions().Actions()) {
        if (auto* glide = dynamic_cast<ActionCardZoom*>(action.get())) glide->ToTheEnd();
    }
    level.PlaceCards();
}

}  // namespace

void ActionAnimEqtStart::StartAction() {
    RunningLevel& level = *RunningLevel::instance;
    m_Eqt = level.GetEqtLine();
    LayOutAtOnce(level);

    for (CardGroupAdd* side : m_Eqt->Sides()) side->ShowCard(false);
    const auto entries = Parallel({m_Message.empty() ? nullptr : Call([this] { Speak(); })});
    for (Card* card : m_Eqt->GetEqCard()) {
        if (ActionPtr entry = Present(card)) entries->AddAction(std::move(entry));
    }
    m_ActS.AddAction(Wait(kSecondsAlone));
    m_ActS.AddAction(entries);
    m_ActS.StartAction();
    m_DoAction = true;
    m_Eqt->BlockCardInput(true);
}

// On its own, so that the words can stay when the real cards are back with their signs, bars and bubbles.
void ActionAnimEqtStart::Speak() const {
    const float seconds = m_TimeToWait > 0 ? m_TimeToWait : kSecondsToRead;
    RunningLevel::instance->Actions().Add(Make<ActionBulleTuto>(m_Message, seconds, m_MustMessageWait));
}

ActionPtr ActionAnimEqtStart::Present(Card* card) {
    const bool isBox = LevelFunc::IsCardX(card);
    if (isBox) card->ShowCard(true);

    Card* copy = m_Copies.emplace_back(FloatCopy(card));
    copy->ShowCard(true);
    if (isBox) return nullptr;

    PlaceOnScreen(copy, card->m_WG2, {0, 0});
    return Parallel({Make<ActionCardRotation>(copy, kDegreesPerStep, kSecondsToGrow),
                     Make<ActionCardZoom>(copy, card->GetGlobalPos(), card->m_ZG2, kSecondsToGrow)});
}

bool ActionAnimEqtStart::DoAction() {
    if (!m_DoAction) {
        EndAction();
        return false;
    }
    m_DoAction = m_ActS.DoAction();
    return true;
}

bool ActionAnimEqtStart::OnGUI() {
    if (m_DoAction) {
        m_ActS.OnGUI();
    } else {
        EndAction();
    }
    return m_DoAction;
}

void ActionAnimEqtStart::EndAction() {
    if (!m_Eqt) return;
    for (const Card* copy : m_Copies) Unfloat(copy);
    // An undo may have put another line on the table, copied while this one was hidden.
    for (CardLine* line : {std::exchange(m_Eqt, nullptr), LevelFunc::GetEqtLine()}) {
        for (CardGroupAdd* side : line->Sides()) side->ShowCard(true);
        line->BlockCardInput(false);
    }
}

}  // namespace play
