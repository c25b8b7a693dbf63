/*
 * Gives the moves their common tools: access to the running level and the manager, the making of
 * result cards, and the feedback for removals and refusals. Changes to the board and animations
 * are built as actions and handed to the level's action list through StartAction, so they are
 * described here and played there. Level() dereferences the running level, so the helpers that go
 * through it need one to exist.
 */
#include "rules/RlRuleBase.h"

#include <utility>

#include "actions/ActionManager.h"
#include "board/LevelFunc.h"
#include "board/RunningLevel.h"
#include "board/animations/Animations.h"
#include "engine/core/StaticReset.h"
#include "equation/cards/Cards.h"
#include "gui/app/AppStatusManager.h"
#include "levels/LevelPrototype.h"
#include "rules/RlRuleMgr.h"

namespace rules {

using namespace actions;
using namespace board;
using namespace equation;
using engine::Color;
using engine::Vector2;
using gui::AppStatusManager;

namespace {

const engine::StaticReset reset{[] { RlRuleBase::m_ForceActivation = false; }};

}  // namespace

levels::RuleInfo RlRuleBase::GetRlInfo() const {
    return {m_Name, m_IsActive, m_IsAutomatic};
}

RunningLevel& RlRuleBase::Level() {
    return *RunningLevel::instance;
}

RlRuleMgr& RlRuleBase::Manager() {
    return RlRuleMgr::Instance();
}

float RlRuleBase::SnappingRadius() {
    return AppStatusManager::CardSize / 2;
}

Card* RlRuleBase::CardNear(Vector2 point) {
    return Level().FindNearestCardAtPos(point, SnappingRadius());
}

Vector2 RlRuleBase::OverWantsToGo(const Card* card) {
    // Half a card height up, as y grows downwards: a card at y 600 with height 80 goes to 560.
    const engine::Rect rect = card->GetVisibleCardRect();
    return {rect.x, rect.y - rect.height / 2};
}

Card* RlRuleBase::MakeResult(double value) {
    // In this mode the value is dropped, and the hole carries no answer.
    if (Level().levelPrototype->m_CardHoleMode) return MakeCard<CardHole>();
    return MakeCard<CardElementNumber>(value, RlRuleMgr::PreferedCardType());
}

void RlRuleBase::StartAction(ActionPtr action) {
    Level().Actions().Add(std::move(action));
}

void RlRuleBase::RemoveAction(const ActionPtr& action) {
    Level().Actions().Remove(action);
}

void RlRuleBase::RemoveAction(const std::type_info& actionClass) {
    Level().Actions().Remove(actionClass);
}

void RlRuleBase::StartSound(std::string_view path) {
    StartAction(Sound(std::string(path)));
}

void RlRuleBase::AddAMove() {
    RunningLevel::AddAMove();
}

void RlRuleBase::ReleaseSnap() {
    Manager().SetSnappedRule(nullptr);
}

void RlRuleBase::DestroyOrRespawn(Card* card) {
    AddAMove();
    const ActionPtr vanishing = Parallel({
        Make<ActionCardDestroy>(card),
        Make<ActionAnimKill0>(card->GetGlobalPos(), AppStatusManager::GetCardZoomVector()),
    });
    // `vanishing` is started once, either by itself or as a step inside the series that
    // RespawnZero builds. Starting it separately as well would destroy the card twice.
    StartAction(LevelFunc::ShouldRespawnZero(card) ? RespawnZero(card, vanishing) : vanishing);
}

ActionPtr RlRuleBase::RespawnZero(const Card* lastCard, ActionPtr leaving) {
    Card* zero = MakeNumber(0);
    zero->m_ShowCard = false;
    // Place and side are read now, because `leaving` may have destroyed `lastCard` by the time the
    // later steps run. The hidden zero joins the side before the last card leaves it. A card that
    // is not on the left board counts as right.
    const Vector2 place = lastCard->GetGlobalPos();
    const auto side = LevelFunc::CardIsOnLeftBoard(lastCard) ? LevelFunc::Side::Left : LevelFunc::Side::Right;
    return Serie({
        Make<ActionCardAddToBoard>(zero, place, side),
        std::move(leaving),
        Make<ActionAnimRespawn0>(place, Vector2{1, 1}),
        Make<ActionCardShow>(zero, Visibility::Shown),
    });
}

void RlRuleBase::RefuseRemoval(Card* card) {
    StartAction(Make<ActionAnimKill1Forbidden>(card));
    StartSound("Sons/SndEff_A_WrongSolution_tuer1");
}

void RlRuleBase::RefuseLosingLastBox(Card* card) {
    RefuseRemoval(card);
    Level().OpenXEliminationPopup();
}

void RlRuleBase::ShowRefusal(const Evt& evt) {
    // With a CardSize of 80 and the finger at (300, 200), the corner is (260, 160).
    const Vector2 corner = evt.m_Pos - Vector2{SnappingRadius(), SnappingRadius()};
    StartAction(Make<ActionAnimPouf>(corner, AppStatusManager::GetCardZoomVector(), 0.5f, Color{1, 0, 0, 1}));
}

void RlRuleBase::WarnAtDeckCard(const Card* deckCard) {
    if (!deckCard) return;
    // With a CardSize of 80, a card at x 500 and a deck whose top is at 600, the corner is (404,
    // 440).
    const Vector2 corner{deckCard->m_WG2.x - 1.2f * AppStatusManager::CardSize,
                         Level().board.m_RectDeck.y - 2 * AppStatusManager::CardSize};
    // An earlier warning goes first, so that repeated refusals do not pile up.
    Level().Actions().Remove(typeid(ActionAnimWarning));
    StartAction(Make<ActionAnimWarning>(corner, Vector2{1, 1}, 1.0f, Color::White()));
}

void RlRuleBase::AppendSearchNode(std::vector<SearchNode>& nodes, const SearchNode& from, CardLine* line) {
    // The ID is the node's index in `nodes`. With three nodes present and `from` having ID 1 and
    // depth 2, the new one gets ID 3, parent 1 and depth 3. `from` may itself lie in `nodes`,
    // since its fields are copied before the vector grows.
    nodes.push_back({line, static_cast<int>(nodes.size()), from.m_MyID, from.m_MyCouche + 1});
}

}  // namespace rules
