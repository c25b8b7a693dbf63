#include "tutorials/MthTutoControl.h"

#include <utility>

#include "actions/ActionManager.h"
#include "actions/Compose.h"
#include "board/RunningLevel.h"
#include "board/animations/Announcements.h"
#include "engine/graphics/Texture.h"
#include "engine/input/Input.h"
#include "equation/cards/CardGroupAdd.h"
#include "gui/input/MouseController.h"
#include "rules/RlRuleMgr.h"
#include "rules/moves/FactorSlot.h"

namespace tutorials {

using board::RunningLevel;

namespace {

constexpr float kSlotGrowingSeconds = 0.25f;
constexpr float kSlotSeconds = 2;

}  // namespace

bool IsPlayerTouching() {
    return engine::Input::AnyKey() ||
           RunningLevel::instance->Mouse().CurrentEvt().m_State == gui::MouseController::State::AfterFirstUp;
}

void MthTutoControl::StartAction() {
    MthTutoBase::StartAction();
    SetRules(false);
    ComputeCanDoAction();
    if (!m_ShowNewPowerMsg) return;
    m_ActionNewPower = actions::Make<board::ActionNewPower>();
    m_ActionNewPower->StartAction();
}

bool MthTutoControl::DoAction() {
    if (m_ActionNewPower && !m_ActionNewPower->DoAction()) m_ActionNewPower.reset();
    if (!IsPlayerTouching()) return true;
    AbortAll();
    return false;
}

bool MthTutoControl::OnGUI() {
    if (m_ActionNewPower) m_ActionNewPower->OnGUI();
    return MthTutoBase::OnGUI();
}

void MthTutoControl::SetEnabled(bool enabled) {
    MthTutoBase::SetEnabled(enabled);
    if (!enabled) MthTutoBase::EndAction();
}

void MthTutoControl::SetRules(bool enabled) {
    for (const std::string_view name : m_Competitors) {
        rules::RlRuleMgr::Instance().SetRuleAttribute(name, enabled, false);
    }
}

bool MthTutoControl::ComputeCanDoAction() {
    const bool wasPossible = std::exchange(m_CanDoAction, m_IsEnabled && FindCardsForAction());
    if (wasPossible && !m_CanDoAction) SetRules(true);
    return m_CanDoAction;
}

void MthTutoControl::CreateSlotAppearsAnim(equation::CardGroupAdd* bracket, bool row) {
    HideSlot();
    const engine::Texture* picture = engine::Texture::Load(
        row == equation::kNumerator ? "Anims/brackets/FactorizeAreaMult" : "Anims/brackets/FactorizeAreaDiv");
    m_ActionShowSlot =
        rules::MakeGrowingPicture(picture, rules::FactorSlot(bracket, row).PictureArea(), kSlotGrowingSeconds);
    m_ActionShowSlot->m_TotalDuration = kSlotSeconds;
    RunningLevel::instance->Actions().Add(actions::Parallel({m_ActionShowSlot}));
}

void MthTutoControl::HideSlot() {
    if (m_ActionShowSlot) std::exchange(m_ActionShowSlot, nullptr)->EndAction();
}

}  // namespace tutorials
