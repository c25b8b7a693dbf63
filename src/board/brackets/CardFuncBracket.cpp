#include "board/brackets/CardFuncBracket.h"

#include <algorithm>
#include <utility>

#include "board/LevelFunc.h"
#include "board/RunningLevel.h"
#include "engine/core/Random.h"
#include "engine/core/StaticReset.h"
#include "engine/core/Time.h"
#include "equation/cards/CardGroupAdd.h"
#include "equation/cards/CardHost.h"
#include "equation/catalogue/LazyTexture.h"
#include "gui/app/AudioManager.h"
#include "gui/input/MouseController.h"
#include "gui/math/GeometryUtility.h"

namespace board {

using namespace engine;
using namespace equation;

namespace {

constexpr float kBlendPerSecond = 10;

const LazyTexture kBubbleTexture{"Anims/brackets/BulleA"};
const LazyTexture kArmoredTexture{"Anims/brackets/BulleArmure"};
const LazyTexture kThinTexture{"Anims/brackets/BulleLetter"};

const StaticReset reset{[] {
    CardFuncBracket::GetInstance().Start();
    CardFuncBracket::m_TemporaryStopDrawBracket = 0;
}};

bool CardsAreSeeThrough() {
    return CardHost::Current().PreferredCardType() == CardType::Transparent;
}

// The dragged sum, or the bubble that is a factor of the dragged product.
const CardGroupAdd* DraggedSum(Card* dragged) {
    return Is<CardGroupAdd>(dragged) ? As<CardGroupAdd>(dragged)
                                     : LevelFunc::GetGrpAddIfMultGroupContainsBubble(dragged);
}

// A bubble can't take itself in, nor can what was left behind of it.
bool CanMeet(const Bracket& bracket, const CardGroupAdd* draggedSum) {
    const CardGroupAdd* sum = bracket.m_Mcga;
    if (sum == draggedSum || sum->m_IsPhantom || bracket.m_FreezeBubbleAnim) {
        return false;
    }
    const CardGroupAdd* source = draggedSum ? draggedSum->m_SrcMcga : nullptr;
    return sum != source && !LevelFunc::HasParentHood(source, sum);
}

float Squared(float value) {
    return value * value;
}

}  // namespace

CardFuncBracket& CardFuncBracket::GetInstance() {
    static CardFuncBracket instance;
    return instance;
}

std::vector<Bracket*> CardFuncBracket::GetListBracket(Filter filter) const {
    std::vector<Bracket*> brackets = m_BracketList;
    if (filter != Filter::All) {
        std::erase_if(brackets, [&](const Bracket* one) { return one->IsArmored() != (filter == Filter::Armored); });
    }
    return brackets;
}

std::vector<Rect> CardFuncBracket::GetLKilZone(const std::vector<Bracket*>& brackets) {
    std::vector<Rect> zones;
    for (const Bracket* bracket : brackets) {
        zones.push_back(bracket->m_KillZoneRect);
    }
    return zones;
}

Bracket* CardFuncBracket::FindNearestBracketAtPos(Vector2 point, float reach, BracketSearch search) const {
    if (search.mustBeAbsorbed && !IsCursorAbsorbed()) {
        return nullptr;
    }
    for (Bracket* bracket : m_BracketList) {
        const float distance = gui::GeometryUtility::DistToRect(bracket->m_Where, point);
        if (distance > reach) {
            continue;
        }
        reach = distance;
        const bool isPassedOver =
            (search.ignoreArmored && bracket->IsArmored()) || (search.mustHoldCards && bracket->m_Mcga->Count() == 0);
        if (!isPassedOver) {
            return bracket;
        }
    }
    return nullptr;
}

bool CardFuncBracket::IsCursorAbsorbed() const {
    return m_cursorState == CursorState::StartAbsorbed || m_cursorState == CursorState::Absorbed;
}

const Texture* CardFuncBracket::GetBracketTexture() {
    return CardsAreSeeThrough() ? kThinTexture : kBubbleTexture;
}

const Texture* CardFuncBracket::GetArmoredBracketTexture() {
    return CardsAreSeeThrough() ? kThinTexture : kArmoredTexture;
}

void CardFuncBracket::Start() {
    ClearBracketList();
    ActivateCursor(false);
    m_DoComputeBracket = true;
}

void CardFuncBracket::Update() {
    RunningLevel* level = RunningLevel::instance;
    if (!level || !m_DoComputeBracket) {
        return;
    }
    const auto gesture = level->Mouse().CurrentEvt().m_Type;
    if (gesture == gui::MouseController::Type::DragStart && level->DraggedCard()) {
        ActivateCursor(true);
    } else if (gesture == gui::MouseController::Type::DragEnd && m_isCursorActive) {
        ActivateCursor(false);
    }
    if (m_isCursorActive) {
        ComputeBracketState(level->DraggedCard());
    }
}

void CardFuncBracket::ComputeBracketState(Card* dragged) {
    if (dragged) {
        m_cursorPos = dragged->m_WG2.Center();
    }
    // A bubble keeps the card until it has let it go, even when another one is nearer.
    if (m_cursorState == CursorState::Released) {
        m_ActiveBrkt = ChooseActiveBracket(dragged);
    }
    if (!m_ActiveBrkt) {
        ForceCursorReleasedMode();
        return;
    }

    const float sqrDistance = m_ActiveBrkt->GetMinSqrDistToPos(m_cursorPos);
    const bool isInReach = sqrDistance <= Squared(Bracket::m_distMinToInteract);
    m_IsCursorInteracting = isInReach && !m_ActiveBrkt->IsArmored() && !m_ActiveBrkt->m_FreezeBubbleAnim;
    m_ActiveBrkt->m_currentState = m_IsCursorInteracting ? Bracket::State::Interacting : Bracket::State::Alone;
    if (m_IsCursorInteracting) {
        StepCursor(sqrDistance);
    } else if (!isInReach) {
        // A card that is flicked far away never passes the rim slowly enough to be released there.
        ForceCursorReleasedMode();
    }
}

Bracket* CardFuncBracket::ChooseActiveBracket(Card* dragged) {
    const CardGroupAdd* draggedSum = DraggedSum(dragged);
    Bracket* nearest = nullptr;
    float nearestSqrDistance = kInfinity;
    for (Bracket* bracket : m_BracketList) {
        bracket->m_currentState = Bracket::State::Alone;
        const float sqrDistance = bracket->GetMinSqrDistToPos(m_cursorPos);
        if (sqrDistance < nearestSqrDistance && CanMeet(*bracket, draggedSum)) {
            nearest = bracket;
            nearestSqrDistance = sqrDistance;
        }
    }
    return nearest;
}

void CardFuncBracket::StepCursor(float sqrDistance) {
    const float blendStep = kBlendPerSecond * Time::DeltaTime();
    switch (m_cursorState) {
    case CursorState::Released:
        if (sqrDistance <= Squared(m_ActiveBrkt->m_distToAbsorb)) {
            m_cursorState = CursorState::StartAbsorbed;
            gui::AudioManager::PlayClip2D("Sons/SndEff_Bubble_enter");
        }
        break;
    case CursorState::StartAbsorbed:
        m_cursorCurrentFact = std::min(1.0f, m_cursorCurrentFact + blendStep);
        if (m_cursorCurrentFact == 1) {
            m_cursorState = CursorState::Absorbed;
        }
        break;
    case CursorState::Absorbed:
        if (sqrDistance >= Squared(m_ActiveBrkt->m_distToRelease)) {
            m_cursorState = CursorState::StartReleased;
            gui::AudioManager::PlayClip2D(Random::Range(0, 2) == 0 ? "Sons/SndEff_Bubble_exit_a"
                                                                   : "Sons/SndEff_Bubble_exit_b");
        }
        break;
    case CursorState::StartReleased:
        m_cursorCurrentFact = std::max(-1.0f, m_cursorCurrentFact - blendStep);
        if (m_cursorCurrentFact == -1) {
            m_cursorState = CursorState::Released;
        }
        break;
    }
}

void CardFuncBracket::OnGUI() {
    for (Bracket* bracket : std::vector(m_BracketList)) {
        if (!std::exchange(bracket->m_DoUpdateDisplay, false)) {
            RemoveBracket(bracket);
        }
    }
}

void CardFuncBracket::CheckAddBracket(Bracket* bracket) {
    if (!std::exchange(bracket->m_IsRegistered, true)) {
        m_BracketList.push_back(bracket);
    }
}

void CardFuncBracket::RemoveBracket(Bracket* bracket) {
    if (std::erase(m_BracketList, bracket) > 0) {
        bracket->m_IsRegistered = false;
    }
    if (m_ActiveBrkt == bracket) {
        m_ActiveBrkt = nullptr;
    }
}

void CardFuncBracket::ClearBracketList() {
    while (!m_BracketList.empty()) {
        RemoveBracket(m_BracketList.back());
    }
}

void CardFuncBracket::ActivateCursor(bool isActive) {
    m_isCursorActive = isActive;
    if (!isActive) {
        ForceCursorReleasedMode();
    }
}

void CardFuncBracket::SetDoComputeBrackets(bool doCompute) {
    m_DoComputeBracket = doCompute;
    ActivateCursor(doCompute);
}

void CardFuncBracket::ForceCursorReleasedMode() {
    m_IsCursorInteracting = false;
    m_cursorState = CursorState::Released;
    m_cursorCurrentFact = -1;
}

}  // namespace board
