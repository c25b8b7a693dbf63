/*
 * Shows the best solution by sending copies of its terms out of the box. StartAction takes the
 * level's result and OnGUI steps through the states, but the sequence itself is built in one go by
 * CreateActionExpulseFood, where growing delays put parallel actions in order. While it is being
 * built, m_LRect gathers the places given out, so that terms without a match can look for another
 * one.
 */
#include "play/win/ActionAnimWinSousLevel2.h"

#include "actions/ActionParticle.h"
#include "actions/Compose.h"
#include "board/RunningLevel.h"
#include "board/scenery/PlayScenery.h"
#include "engine/graphics/GUITexture.h"
#include "engine/scene/SceneObject.h"
#include "equation/cards/CardGroupAdd.h"
#include "gui/app/AppStatusManager.h"
#include "gui/input/MouseFinger.h"
#include "gui/screen/GUIUtility.h"
#include "play/LevelResult.h"

namespace play {

using namespace actions;
using namespace board;
using namespace engine;
using equation::Card;

namespace {

constexpr float kDimmestBackground = 0.1f;
constexpr float kArcHeight = 40;
constexpr float kStartSpeed = 400;
constexpr float kEndSpeed = 600;

// All in seconds.
constexpr float kBetweenTerms = 0.5f;
constexpr float kSparksOnRightTerm = 0.5f;
constexpr float kSparksOnWrongTerm = 2.5f;
constexpr float kLastLook = 1.5f;

// Fades by the time of one frame a call, from full alpha to about 0.1 in some 0.9 s. OnGUI calls
// it only while the box flies, so a shorter flight leaves the background brighter.
void DimBackground() {
    GUITexture* background = FindScreenPicture(SceneryName::kBackground);
    if (background && background->color.a > kDimmestBackground) background->color.a -= Time::DeltaTime();
}

}  // namespace

ActionAnimWinSousLevel2::~ActionAnimWinSousLevel2() {
    for (const Ref<ParticleSystem>& emitter : m_Emitters) {
        // An emitter may have gone before this object, so each reference is tested first.
        if (emitter) emitter->Object().Destroy();
    }
}

void ActionAnimWinSousLevel2::StartAction() {
    m_LevRes = LevelResult::instance;
    m_ActionGoto = CreateAnimGoToCenter(m_Card);
    m_State = State::Goto;
}

bool ActionAnimWinSousLevel2::OnGUI() {
    switch (m_State) {
    case State::Goto:
        DimBackground();
        if (!m_ActionGoto->DoAction()) m_State = State::FirstWait;
        break;
    case State::FirstWait:
        m_ActionAttractFood = CreateActionExpulseFood();
        m_ActionAttractFood->StartAction();
        m_State = State::AttractFood;
        break;
    case State::AttractFood:
        if (m_ActionAttractFood->DoAction()) break;
        // The last look counts from the end of all flights and sparks, not from the start of the
        // last one.
        m_SinceLastFlight.Restart();
        m_State = State::Wait;
        break;
    case State::Wait:
        return !m_SinceLastFlight.Passed(kLastLook) &&
               !gui::MouseFinger::TestButton(Rect::At({}, gui::GUIUtility::DeviceSize()));
    }
    return true;
}

// One after the other: the terms that the player found, those that were missed, and the player's wrong ones.
ActionPtr ActionAnimWinSousLevel2::CreateActionExpulseFood() {
    m_LRect.clear();
    const auto all = Parallel();
    float delay = 0;
    // Delays separate the starts: 0 s, 0.5 s, 1 s. A flight longer than that overlaps the next
    // one, and an action that came back null still uses up its turn.
    const auto addInTurn = [&](ActionPtr action) {
        all->AddAction(Serie({Wait(delay), std::move(action)}));
        delay += kBetweenTerms;
    };
    // Found terms go first for the layout too: their places are all in m_LRect before a missed
    // term asks GetEmptyPos for one. If only term 1 of three was missed, the order is 0, 2, 1.
    for (const bool wasFound : {true, false}) {
        for (int term = 0; term < std::ssize(m_LevRes->m_LFound); ++term) {
            if ((m_LevRes->m_LFound[term] != nullptr) == wasFound) addInTurn(CreateExpulsion(term));
        }
    }
    // These indices count the player's terms, whereas those of m_LFound above count the terms of
    // the best solution.
    for (int term = 0; term < std::ssize(m_LevRes->m_LIsGood); ++term) {
        if (m_LevRes->m_LIsGood[term]) continue;
        addInTurn(CreateSparks(SceneryName::kWrongSparks, kSparksOnWrongTerm, *m_LevRes->m_PlayerSolution->Get(term)));
    }
    return all;
}

ActionPtr ActionAnimWinSousLevel2::CreateExpulsion(int bestTerm) {
    const auto& [isAdded, wanted] = m_LevRes->m_BestSolution->m_LEqtGroupElt[bestTerm];
    const Card* found = m_LevRes->m_LFound[bestTerm];
    // Chosen before this term's own place is recorded, so GetEmptyPos weighs only the places of
    // earlier terms.
    const Vector2 destination = found ? Board::GetMirrorPos({found->m_WL2.XMax(), found->m_WL2.y}) : GetEmptyPos();

    Card* copy = (found ? found : wanted)->Clone();
    m_LRect.push_back(Rect::Around(destination, copy->GetGlobalSize()));
    // The clone is moved to the middle in both of its rectangles, so that it sets off from the box
    // and not from where the original card lies.
    copy->m_WL2.SetPosition(CentreTarget(*copy));
    copy->m_WG2.SetPosition(CentreTarget(*copy));
    m_LevRes->m_EmptySide->Add(copy, isAdded);
    return Serie({CreateAnimGoToPosParabola(copy, destination, kArcHeight, kStartSpeed, kEndSpeed),
                  found ? CreateSparks(SceneryName::kRightSparks, kSparksOnRightTerm, *found) : nullptr});
}

// On a copy of the emitter, since several terms may sparkle at once.
ActionPtr ActionAnimWinSousLevel2::CreateSparks(std::string_view emitter, float seconds, const Card& card) {
    const SceneObject* object = SceneObject::Find(emitter);
    const ParticleSystem* model = object ? object->GetComponent<ParticleSystem>() : nullptr;
    if (!model) return nullptr;
    // The new object takes only the settings and the material of the model. It is kept in
    // m_Emitters so that the destructor can remove it.
    m_Emitters.emplace_back(
        &SceneObject::Create("Sparks").AddComponent<ParticleSystem>(model->m_Settings, model->m_Material));
    return Make<ActionParticle>(m_Emitters.back(), seconds, card.m_WL2.Center());
}

Vector2 ActionAnimWinSousLevel2::GetEmptyPos() const {
    const Board& board = RunningLevel::instance->board;
    const Rect& side = m_LevRes->m_CaisseIsOnLeftSide ? board.m_RectBoard1 : board.m_RectBoard2;
    const float rise = board.m_IsInLine ? gui::AppStatusManager::CardSize / 2 : 0;
    return DisplayManager::FindFurtherPosition(side, m_LRect) - Vector2{0, rise};
}

}  // namespace play
