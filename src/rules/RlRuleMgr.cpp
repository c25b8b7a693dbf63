/*
 * Routes taps to the rules of the current tool and keeps the state that outlives a single gesture.
 * The tool bar is asked first, then the owner of a half-done move if there is one, and otherwise
 * the tool's rules in their order. A tap that nobody takes is remembered, so that a second one can
 * make a slow double click of it. Levels switch rules on and off by name, and ForgetLevel clears
 * what the last level left behind.
 */
#include "rules/RlRuleMgr.h"

#include <fmt/format.h>

#include <utility>

#include "board/CardGroupDeck.h"
#include "board/RunningLevel.h"
#include "engine/core/Log.h"
#include "engine/core/StaticReset.h"
#include "engine/core/Strings.h"
#include "engine/graphics/Texture.h"
#include "equation/cards/CardHost.h"
#include "gui/app/AudioManager.h"
#include "gui/debug/DebugManager.h"
#include "levels/LevelPrototype.h"
#include "rules/RuleName.h"
#include "rules/snapping/RlSnapMgr.h"

namespace rules {

using namespace engine;
using board::RunningLevel;
using equation::Card;
using gui::DebugManager;

namespace {

// A reset destroys the manager and the next Instance() makes another, so a reference must not be
// kept across a reset.
std::optional<RlRuleMgr> instance;

const StaticReset reset{[] {
    instance.reset();
    RlRuleMgr::NonAutoMaxError = -1;
}};

// Older level files still use these.
constexpr std::pair<std::string_view, std::string_view> kRenamedRules[] = {
    {"NAaddNAToNA", RuleName::kNXAddNX}, {"NaddNToN", RuleName::kNAddN}, {"NmultNToN", RuleName::kNMultN},
    {"XdivXTo1", RuleName::kXDivX},      {"XmXTo0", RuleName::kXMinusX},
};

// Obsolete names match only in their exact letter case, unlike current ones, which
// SetRuleAttribute compares without regard to case.
std::string_view CorrectOldNames(std::string_view name) {
    for (const auto& [oldName, newName] : kRenamedRules) {
        if (name != oldName) continue;
        Log::Info(fmt::format("Override obsolete rule name: {}", oldName));
        return newName;
    }
    return name;
}

// Children tap twice far more slowly and less exactly than the recogniser asks.
bool IsSlowDoubleClic(const Evt& first, const Evt& second) {
    // Both limits are strict: a gap of 0.9 at a distance of 99 passes, while a gap of 1 or a
    // distance of 100 does not.
    return second.m_Time - first.m_Time < 1 && Distance(first.m_Pos, second.m_Pos) < 100;
}

// For the end of a message. A typed level has no name.
std::string InWhichLevel() {
    const auto* level = board::RunningLevel::instance ? board::RunningLevel::instance->levelPrototype.get() : nullptr;
    return level && !level->m_FullName.empty() ? fmt::format(" (Level {})", level->m_FullName) : "";
}

}  // namespace

RlRuleMgr& RlRuleMgr::Instance() {
    if (!instance) instance.emplace();
    return *instance;
}

RlRuleMgr::RlRuleMgr()
    : m_NonAutoHand(Texture::Load("Images/Fx/main2")),
      m_ShowHandCounter(std::make_shared<actions::ActionCounter::Counter>()) {}

equation::CardType RlRuleMgr::PreferedCardType() {
    return equation::CardHost::Current().PreferredCardType();
}

RlRuleBase* RlRuleMgr::FindRule(std::string_view name) const {
    for (const RlToolBase* tool : m_ToolMgr.m_LTool) {
        if (RlRuleBase* rule = tool->FindRule(name)) return rule;
    }
    return nullptr;
}

bool RlRuleMgr::IsRulesActivated(std::string_view name) const {
    const RlRuleBase* rule = FindRule(name);
    return rule && rule->m_IsActive;
}

bool RlRuleMgr::IsRuleActive(std::string_view name) const {
    const RlRuleBase* rule = FindRule(name);
    return rule && rule->IsActive();
}

void RlRuleMgr::SetRuleAttribute(std::string_view name, bool isActive, bool isAutomatic) {
    name = CorrectOldNames(name);
    for (const RlToolBase* tool : m_ToolMgr.m_LTool) {
        for (RlRuleBase* rule : tool->GetAllRules()) {
            if (!EqualsIgnoreCase(rule->m_Name, name)) continue;
            rule->m_IsActive = isActive;
            rule->m_IsAutomatic = isAutomatic;
            // The first match in tool order ends the search.
            return;
        }
    }
    Log::Error(fmt::format("Level Data: invalid Rule name: {}{}", name, InWhichLevel()));
}

void RlRuleMgr::ApplyLRuleInfo(std::span<const levels::RuleInfo> rules) {
    // Rules that the list leaves out keep their flags, and an unknown name does not stop the rest.
    // If a name comes twice, the last entry wins.
    for (const levels::RuleInfo& rule : rules) SetRuleAttribute(rule.m_Txt, rule.m_Used, rule.m_Auto);
}

void RlRuleMgr::ForgetLevel() {
    for (RlToolBase* tool : m_ToolMgr.m_LTool) tool->RenewRules();
    RlSnapMgr::Forget();
    RlSnapMgr::HideBeam();

    m_State = State::Waiting;
    m_LRuleDragFound.clear();
    m_LPrecCardDrag.clear();
    m_SnappedRule = nullptr;
    m_CardDrag = m_BoardCardDrag = nullptr;
    m_KeepPhantomCards = m_IsDraggingZero = m_IsBlocked = false;
    m_SpentGestureStart.reset();
    m_LastMissedClic.reset();
    // The counter is shared, so it is set back in place and not replaced.
    m_ShowHandCounter->m_Value = 0;

    // By now the owner holds no card, and only puts out what it lit elsewhere, such as the cracks.
    SetNonAutoMode(nullptr);
}

void RlRuleMgr::ReceiveClic(const Evt& evt, Card* card) {
    if (m_ToolMgr.ReceiveClic(evt)) return;
    const RlToolBase& tool = *m_ToolMgr.m_CurrentTool;
    if (!OfferClic(evt, card, tool.m_LRuleClic, "Clic")) return;

    // The second tap has by now been refused as a single one too. Missed taps at times 10.0 and
    // 10.6, 30 apart, are offered as a double click. Whether or not a rule takes it, the memory is
    // cleared, so a third tap begins a new pair. A tap too late or too far away replaces the
    // remembered one.
    if (m_LastMissedClic && IsSlowDoubleClic(*m_LastMissedClic, evt)) {
        Evt doubleClic = evt;
        doubleClic.m_Type = gui::MouseController::Type::DoubleClic;
        OfferClic(doubleClic, card, tool.m_LRuleDoubleClic, "DoubleClic");
        m_LastMissedClic.reset();
    } else {
        m_LastMissedClic = evt;
    }
}

void RlRuleMgr::ReceiveDoubleClic(const Evt& evt, Card* card) {
    if (!m_ToolMgr.ReceiveClic(evt)) OfferClic(evt, card, m_ToolMgr.m_CurrentTool->m_LRuleDoubleClic, "DoubleClic");
    // Otherwise a tap missed before this gesture could pair with one that comes after it.
    m_LastMissedClic.reset();
}

void RlRuleMgr::ReceiveLongClic(const Evt& evt, Card* card) {
    if (!m_ToolMgr.ReceiveClic(evt)) OfferClic(evt, card, m_ToolMgr.m_CurrentTool->m_LRuleLongClic, "LongClic");
    m_LastMissedClic.reset();
}

bool RlRuleMgr::OfferClic(const Evt& evt, Card* card, const RuleList& rules, std::string_view gesture) {
    // A blocked card swallows the tap, even in a half-done move, where it then does not count as
    // an error.
    if (card && card->m_InputCardBlocked) return false;

    if (m_NonAutoRule) {
        if (m_NonAutoRule->CanExecute(evt, card)) {
            m_NonAutoRule->ExecuteClic(evt, card);
            LeaveNonAutoModeIfFinished();
        } else {
            NonAutoRefuseAction(evt);
        }
        return false;
    }

    for (RlRuleBase* rule : rules) {
        // An inactive rule is not even asked, because CanExecute may store things for later hooks.
        if (!rule->IsActive() || !rule->CanExecute(evt, card)) continue;
        Trace(*rule, evt, gesture);
        rule->ExecuteClic(evt, card);
        GestureTaken(*rule);
        m_LastMissedClic.reset();
        return false;
    }
    return true;
}

void RlRuleMgr::Trace(const RlRuleBase& rule, const Evt& evt, std::string_view gesture) const {
    // The arguments are numbered in reverse: a rule named R that takes a Clic gives "ExecuteRule
    // For Clic: R".
    m_Logger.Debug("ExecuteRule For {1}: {0}", rule.m_Name, gesture == "ExecuteDragEnd" ? "DragEnd" : gesture);
    DebugManager::RegisterRuleExecute(rule.m_Name, evt, gesture);
}

void RlRuleMgr::SetSnappedRule(RlRuleBase* rule) {
    m_Logger.Debug("Set SnappedRule: {0}", rule ? std::string_view(rule->m_Name) : "");
    m_SnappedRule = rule;
}

void RlRuleMgr::SetNonAutoMode(RlRuleBase* rule) {
    // Abort comes first because the base version sets m_IsNonAutoFinished. If the flag were
    // cleared before it, a rule that takes the mode over from itself would look finished at once,
    // and LeaveNonAutoModeIfFinished would end the mode.
    if (m_NonAutoRule) m_NonAutoRule->Abort();
    m_NonAutoRule = rule;
    m_NonAutoNbError = 0;
    if (rule) rule->m_IsNonAutoFinished = false;
}

void RlRuleMgr::LeaveNonAutoModeIfFinished() {
    if (m_NonAutoRule && m_NonAutoRule->IsNonAutoFinished()) SetNonAutoMode(nullptr);
}

void RlRuleMgr::NonAutoRefuseAction(const Evt& evt) {
    gui::AudioManager::PlayClip2D("Sons/SndEff_Abort");
    m_NonAutoRule->ShowRefusal(evt);
    // With a maximum of 3, the first two refusals only warn and the third also plays the solution.
    // The count is raised before the test, so a maximum of 0 is never met either. ShowSolution
    // must run before the mode ends, as ending it calls Abort, which makes the rule forget its
    // move.
    if (++m_NonAutoNbError == NonAutoMaxError) {
        m_NonAutoRule->ShowSolution();
        SetNonAutoMode(nullptr);
    }
}

void RlRuleMgr::AddOneLine() {
    RunningLevel::instance->m_CardGroupDeck->AddOneLine();
}

void RlRuleMgr::DoUndo() {
    // The release of a drag under way would else play whatever card has come back to where it began.
    const Evt& gesture = RunningLevel::instance->Mouse().CurrentEvt();
    if (gesture.m_State == gui::MouseController::State::Draging) m_SpentGestureStart = gesture.m_StartPos;

    // The owner takes back its marks before the deck restores an earlier line.
    SetNonAutoMode(nullptr);
    RunningLevel::instance->m_CardGroupDeck->DoUndo();
}

void RlRuleMgr::GUIDrawTarget() {
    if (m_NonAutoRule) m_NonAutoRule->GUIDrawGauffre();
}

void RlRuleMgr::GUIShow() {
    GUIDrawTarget();
    if (m_SnappedRule) {
        m_SnappedRule->GUIDrawSnap();
    } else {
        // Done in each pass without a snap, so a rule that releases its snap need not hide the
        // beam itself.
        RlSnapMgr::HideBeam();
    }
    m_ToolMgr.GUIDraw();
}

void RlRuleMgr::GetLEventRect(std::vector<Rect>& rects) const {
    for (const Rect& button : m_ToolMgr.GetLToolRect()) rects.push_back(button);
    // Inactive rules are asked as well.
    for (const RlRuleBase* rule : m_ToolMgr.m_CurrentTool->GetAllRules()) rule->GetLEventRect(rects);
}

}  // namespace rules
