/*
 * Repeats a hop for the box and can run a spark swirl and a radar sweep beside it. DoAction first
 * steps those two and drops them when they are done, then steps the current move; when that has
 * ended, Begin makes the next one. Nothing ends the loop from inside, so the owner has to call
 * EndAction. The landing shifts the scene's background picture, and m_JoltedBackground remembers
 * it until it is put back.
 */
#include "board/animations/ActionAnimX.h"

#include <cmath>
#include <utility>

#include "actions/Compose.h"
#include "board/RunningLevel.h"
#include "board/animations/ActionCardZoom.h"
#include "board/animations/ActionRadar.h"
#include "board/scenery/PlayScenery.h"
#include "engine/graphics/GUITexture.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/SceneObject.h"
#include "equation/cards/CardElementString.h"
#include "gui/app/AppStatusManager.h"
#include "gui/app/AudioManager.h"
#include "gui/app/PrefMgr.h"
#include "gui/screen/EffectSpace.h"

namespace board {

using namespace engine;
using namespace equation;

namespace {

constexpr float kRestSeconds = 2;
constexpr float kSparkSeconds = 1.5f;
constexpr float kQuick = 0.08f;
constexpr float kSlow = 0.16f;
constexpr Vector2 kSquash{1.2f, 0.75f};
constexpr float kJoltPixels = 2;

// In the second edition the freed box shows its happy face.
void FreeX(Card* card) {
    // A card that is not a CardElementString gives none here and keeps its look.
    auto* box = As<CardElementString>(card);
    if (box && gui::PrefMgr::m_Game == gui::PrefMgr::Game::Orvel) {
        box->m_TexOverride = Texture::Load("Images/Cartes/happySquirrel");
    }
}

}  // namespace

ActionAnimX::ActionAnimX(bool doRadar) : m_DoRadar(doRadar) {}

ActionAnimX::~ActionAnimX() {
    // The background belongs to the scene and would stay shifted if this object went away between
    // landing and standing up.
    SettleBackground();
}

void ActionAnimX::SetCard(Card* card) {
    m_Card = card;
    // The radar got its centre at the start, so a new card has to be passed on to it.
    if (m_ActionRadar) m_ActionRadar->SetCardCenter(card);
}

void ActionAnimX::StartAction() {
    if (!m_Card) return;
    m_DoAction = true;
    // A restart begins with the pause again, whatever move the last hop had reached.
    m_Step = Step::Rest;
    m_ActZoom.reset();
    FreeX(m_Card);
    const SceneObject* sparks = SceneObject::Find(SceneryName::kWinSparks);
    if (!sparks) return;

    if (m_UseParticleWizz) {
        m_ActionParticleWizz = std::make_unique<ActionParticleWizz>(sparks->GetComponent<ParticleSystem>(),
                                                                    kSparkSeconds, m_Card->m_WG2.Center());
        m_ActionParticleWizz->StartAction();
    }
    if (m_DoRadar) {
        m_ActionRadar = std::make_unique<ActionRadar>();
        m_ActionRadar->SetCardCenter(m_Card);
        m_ActionRadar->StartAction();
    }
    const RunningLevel* level = RunningLevel::instance;
    if (level && level->m_DrawX) level->m_DrawX->FxBoxStartDisappear();
}

bool ActionAnimX::DoAction() {
    if (!m_DoAction) return false;
    if (m_ActionParticleWizz && !m_ActionParticleWizz->DoAction()) m_ActionParticleWizz.reset();
    if (m_ActionRadar && !m_ActionRadar->DoAction()) m_ActionRadar.reset();
    // While a move runs, or without a card, no new move is begun.
    if (!m_Card || (m_ActZoom && m_ActZoom->DoAction())) return true;

    m_ActZoom = Begin(m_Step);
    m_ActZoom->StartAction();
    // From here m_Step names the move after the one just begun. Stand wraps to Rest, so the enum's
    // order is the order of the hop. One round is 2 s of rest and about 0.64 s of moves.
    m_Step = m_Step == Step::Stand ? Step::Rest : static_cast<Step>(static_cast<int>(m_Step) + 1);
    return true;
}

actions::ActionPtr ActionAnimX::Begin(Step step) {
    // Taken anew for each hop: the board may have laid the box out since the win.
    if (step == Step::Crouch) m_RestRect = m_Card->m_WL2;

    constexpr Vector2 kZoom = gui::AppStatusManager::GetCardZoomVector();
    const auto stand = [&](float height, float seconds) {
        // y grows downwards, so taking the height off lifts the box.
        return actions::Make<ActionCardZoom>(m_Card, m_RestRect.Position() - Vector2{0, height}, kZoom, seconds);
    };
    // Its feet stay where they are.
    const auto squash = [&] {
        // For a box of 100 by 80 the shift is (-10, 20): squashed to 120 by 60 it keeps its middle
        // and its lower edge.
        const Vector2 shift = Scale(m_RestRect.Size(), {(1 - kSquash.x) / 2, 1 - kSquash.y});
        return actions::Make<ActionCardZoom>(m_Card, m_RestRect.Position() + shift, Scale(kZoom, kSquash), kQuick);
    };

    switch (step) {
    // Leaves the switch for the wait at the end.
    case Step::Rest: break;
    case Step::Crouch: return squash();
    case Step::Rise: return stand(20, kSlow);
    case Step::Float: return stand(30, kSlow);
    case Step::Fall: return stand(0, kQuick);
    case Step::Land:
        gui::AudioManager::PlayClip2D("Sons/SndEff_A_ClickBox");
        JoltBackground();
        return squash();
    case Step::Stand: SettleBackground(); return stand(0, kQuick);
    }
    return actions::Wait(kRestSeconds);
}

void ActionAnimX::JoltBackground() {
    // Looked up at each landing and kept, so that the very picture that was moved is moved back.
    m_JoltedBackground = FindScreenPicture(SceneryName::kBackground);
    if (m_JoltedBackground) m_JoltedBackground->pixelInset.y -= kJoltPixels;
}

void ActionAnimX::SettleBackground() {
    // The exchange empties the reference, so a further call from EndAction or the destructor adds
    // nothing.
    if (const auto background = std::exchange(m_JoltedBackground, nullptr)) background->pixelInset.y += kJoltPixels;
}

bool ActionAnimX::OnGUI() {
    if (m_ActionRadar) m_ActionRadar->OnGUI();
    return true;
}

void ActionAnimX::EndAction() {
    // Dropping the swirl alone would leave the emitter playing, since only its EndAction stops it.
    if (const auto sparks = std::exchange(m_ActionParticleWizz, nullptr)) sparks->EndAction();
    SettleBackground();
    m_DoAction = false;
    // A new start needs SetCard first, as StartAction returns at once without a card.
    m_Card = nullptr;
    m_ActZoom.reset();
    m_ActionRadar.reset();
}

ActionParticleWizz::ActionParticleWizz(Ref<ParticleSystem> emitter, float seconds, Vector2 centre)
    : m_Emitter(std::move(emitter)), m_HowLong(seconds), m_Center(centre) {}

void ActionParticleWizz::StartAction() {
    m_Clock.Restart();
    PlaceEmitter();
}

bool ActionParticleWizz::DoAction() {
    if (m_Clock.Passed(m_HowLong)) {
        // The owner merely drops this action after a false, so the emitter is stopped here.
        EndAction();
        return false;
    }
    PlaceEmitter();
    if (m_Emitter) m_Emitter->Play();
    return true;
}

void ActionParticleWizz::EndAction() {
    if (m_Emitter) m_Emitter->Stop();
}

void ActionParticleWizz::PlaceEmitter() {
    if (!m_Emitter) return;
    // Starts at -120 degrees and makes 2.5 turns a second; over 1.5 s the radius grows from 0.75
    // to 0.9.
    const float angle = -2 * kPi / 3 + 5 * kPi * m_Clock.Elapsed();
    const float radius = 0.75f + 0.1f * m_Clock.Elapsed();
    m_Emitter->Object().m_LocalPosition =
        gui::ParticuleV2ToV3(m_Center) + Vector3{std::cos(angle), std::sin(angle)} * radius;
}

}  // namespace board
