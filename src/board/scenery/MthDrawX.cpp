/*
 * Surrounds the boxes on the board with chains, halos and sparks, and sends out a radar from one
 * of them when the player has used too many moves. Halos and sparks are scene objects that this
 * class makes, keeps by reference and destroys. A halo belongs to its card, whereas a spark
 * emitter serves whichever box has its index in the list. UpdateRadar starts the radar and moves
 * it on, and DrawRadar shows it while it lasts.
 */
#include "board/scenery/MthDrawX.h"

#include <algorithm>
#include <array>

#include "board/LevelFunc.h"
#include "board/animations/ActionRadar.h"
#include "board/scenery/FxBox.h"
#include "board/scenery/PlayScenery.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/input/Input.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/SceneObject.h"
#include "equation/cards/CardLine.h"
#include "equation/catalogue/DrawPicture.h"
#include "equation/catalogue/LazyTexture.h"
#include "gui/app/AppStatusManager.h"
#include "gui/screen/GUIUtility.h"

namespace board {

using namespace engine;
using namespace equation;
using gui::AppStatusManager;

namespace {

constexpr int kSpareMovesBeforeRadar = 5;
constexpr float kSecondsBetweenRadars = 30;

const std::array kChains{LazyTexture{"Images/Fx/Chain/chain01"}, LazyTexture{"Images/Fx/Chain/chain02"},
                         LazyTexture{"Images/Fx/Chain/chain03"}, LazyTexture{"Images/Fx/Chain/chain04"},
                         LazyTexture{"Images/Fx/Chain/chain05"}, LazyTexture{"Images/Fx/Chain/chain06"}};

void DrawChains(const Card& box, int count) {
    // One picture for each count, in order, and no more than the six there are; 0 draws nothing.
    for (int index = 0; index < std::min(count, static_cast<int>(kChains.size())); ++index) {
        const Texture* chain = kChains[static_cast<std::size_t>(index)];
        // The pictures are made for a card at its full size, and shrink with it on a crowded board.
        if (chain) DrawPicture(Rect::Around(box.m_WG2.Center(), Scale(chain->Size(), box.m_ZG2)), chain);
    }
}

Gradient SparkColors(const Card& box) {
    constexpr Color kYellow = Color::FromHex(0xffeb04);
    constexpr Color kRed = Color::FromHex(0xff0000);
    constexpr Color kGreen = Color::FromHex(0x00ff00);
    constexpr Color kBlue = Color::FromHex(0x0000ff);
    if (box.m_IsRecto) return {{{kYellow, 0}, {kRed, 0.25f}, {kYellow, 0.5f}, {kRed, 0.75f}, {kYellow, 1}}};
    return {{{kGreen, 0}, {kBlue, 0.25f}, {kBlue, 0.75f}, {kGreen, 1}}};
}

// Takes the settings and material of the scene's model. Null in a scene without the model or the
// parent, which ends the loop in XParticleCompute.
ParticleSystem* CreateEmitter() {
    SceneObject* parent = SceneObject::Find(SceneryName::kBoxEffects);
    const SceneObject* object = SceneObject::Find(SceneryName::kBoxSparks);
    const ParticleSystem* model = object ? object->GetComponent<ParticleSystem>() : nullptr;
    if (!parent || !model) return nullptr;
    return &parent->CreateChild("Sparks").AddComponent<ParticleSystem>(model->m_Settings, model->m_Material);
}

void Enlarge(ParticleSettings& settings, float zoom) {
    for (float* length :
         {&settings.radius, &settings.speed.min, &settings.speed.max, &settings.size.min, &settings.size.max}) {
        *length *= zoom;
    }
}

// Destroys whole objects, not just the components, and skips references that are already empty.
template <class T>
void DestroyAll(std::vector<Ref<T>>& components) {
    for (const Ref<T>& component : components) {
        if (component) component->Object().Destroy();
    }
    components.clear();
}

}  // namespace

MthDrawX::MthDrawX() = default;

MthDrawX::~MthDrawX() {
    FxBoxKill();
    XParticleKill();
}

// --- Chains

void MthDrawX::OnGUIDrawBoxChain(const CardList& boxes) {
    const CardLine* line = LevelFunc::GetEqtLine();
    const auto onLeft = static_cast<int>(std::ranges::count_if(boxes, LevelFunc::CardIsOnLeftBoard));
    const int onRight = static_cast<int>(boxes.size()) - onLeft;
    for (const Card* box : boxes) {
        // The other elements on the box's own side plus the boxes on the other side. With 4
        // elements on the left and one box on each side, the left box gets 3 + 1 = 4 chains.
        DrawChains(*box, LevelFunc::CardIsOnLeftBoard(box) ? line->m_LeftSide->CountElt() - 1 + onRight
                                                           : line->m_RightSide->CountElt() - 1 + onLeft);
    }
}

// --- Halos

void MthDrawX::FxBoxUpdate(const CardList& boxes) {
    // A halo whose card is no longer a box is destroyed, and entries with an empty reference are
    // dropped.
    std::erase_if(m_Halos, [&](const Ref<FxBox>& halo) {
        if (halo && std::ranges::count(boxes, halo->m_Card) == 0) halo->Object().Destroy();
        return !halo;
    });
    for (Card* box : boxes) {
        // Halos are dereferenced without a test here, so the empty ones must have gone before.
        const auto surroundsBox = [box](const Ref<FxBox>& halo) { return halo->m_Card == box; };
        if (std::ranges::none_of(m_Halos, surroundsBox)) CreateNewFxBox(box);
    }
}

void MthDrawX::CreateNewFxBox(Card* box) {
    SceneObject* parent = SceneObject::Find(SceneryName::kBoxEffects);
    // Not instantiated without a parent, so that no stray halo is left in the scene. The next
    // FxBoxUpdate tries again.
    SceneObject* object = parent ? ObjectTemplate::Instantiate(FxBox::kTemplate) : nullptr;
    if (!object) return;
    object->SetParent(parent);
    m_Halos.emplace_back(object->GetComponent<FxBox>())->m_Card = box;
}

void MthDrawX::FxBoxSetVisible(bool isVisible) {
    for (const Ref<FxBox>& halo : m_Halos) {
        if (halo) halo->ShowFx(isVisible);
    }
}

void MthDrawX::FxBoxStartDisappear() {
    for (const Ref<FxBox>& halo : m_Halos) {
        if (halo) halo->StartDisappear();
    }
}

void MthDrawX::FxBoxKill() {
    DestroyAll(m_Halos);
}

// --- Sparks

void MthDrawX::XParticleCompute(const CardList& boxes) {
    while (m_LXParticleEmitter.size() < boxes.size()) {
        ParticleSystem* emitter = CreateEmitter();
        if (!emitter) break;
        // A new emitter has the model's lengths and takes the whole zoom, which the older ones
        // already have. XParticleMove then applies only the change.
        Enlarge(emitter->m_Settings, m_SparkZoom);
        m_LXParticleEmitter.emplace_back(emitter);
    }
    // Stops them all, so that emitters beyond the number of boxes stay quiet when XParticleMove
    // starts the rest.
    XParticleShow(false);
    XParticleMove(boxes);
}

void MthDrawX::XParticleMove(const CardList& boxes) {
    // On a wide screen a card takes more of the effect space, and would hide its sparks.
    const float zoom = gui::GUIUtility::RefScreen.y / gui::GUIUtility::IpadScreen().y;
    // Only the change since the last call, as the settings keep what was applied: from 1 to 1.25
    // the growth is 1.25, and in the next call with the same window it is 1.
    const float growth = zoom / std::exchange(m_SparkZoom, zoom);
    for (const Ref<ParticleSystem>& emitter : m_LXParticleEmitter) {
        if (emitter) Enlarge(emitter->m_Settings, growth);
    }
    for (std::size_t index = 0; index < std::min(boxes.size(), m_LXParticleEmitter.size()); ++index) {
        ParticleSystem* emitter = m_LXParticleEmitter[index].Get();
        if (!emitter) continue;
        emitter->Object().m_LocalPosition = ParticuleV2ToV3(boxes[index]->m_WG2.Center());
        emitter->m_Settings.colorOverLifetime = SparkColors(*boxes[index]);
        emitter->Play();
    }
}

void MthDrawX::XParticleShow(bool isOn) {
    for (const Ref<ParticleSystem>& emitter : m_LXParticleEmitter) {
        if (emitter) isOn ? emitter->Play() : emitter->Stop();
    }
}

void MthDrawX::XParticleKill() {
    DestroyAll(m_LXParticleEmitter);
}

// --- Radar

void MthDrawX::UpdateRadar(int moves, int bestMoves, const CardList& boxes) {
    if (m_ActionRadar) {
        // The centre follows the card while the radar runs, so the card must live at least that
        // long.
        m_ActionRadar->m_Center = m_RadarCenter->m_WG2.Center();
        if (!m_ActionRadar->DoAction()) m_ActionRadar.reset();
        return;
    }
    if (!AppStatusManager::m_ShowRadarWhenWrong) return;

    // With a best of 3 moves, the ninth is the first to count as lost.
    const bool isLost = moves > bestMoves + kSpareMovesBeforeRadar;
    // The key needs neither lost moves nor the wait, but it too restarts the wait.
    if ((isLost && Time::Now() > m_TimeLastRadar + kSecondsBetweenRadars) || Input::KeyDown(Key::R)) {
        m_TimeLastRadar = Time::Now();
        StartRadar(boxes);
    }
}

void MthDrawX::StartRadar(const CardList& boxes) {
    if (boxes.empty()) return;
    m_RadarCenter = boxes[static_cast<std::size_t>(Random::Range(0, static_cast<int>(boxes.size())))];

    const auto [left, right] = LevelFunc::GetEqtLine()->Sides();
    std::vector<Rect> blocks;
    // The other cards on the box's side become the blocks. Their places are taken once, whereas
    // UpdateRadar keeps the centre up to date.
    for (const Card* card : (LevelFunc::CardIsOnLeftBoard(m_RadarCenter) ? left : right)->GetAllChildRecus()) {
        if (card != m_RadarCenter) blocks.push_back(card->GetVisibleCardRect());
    }
    m_ActionRadar = std::make_unique<ActionRadarDetector>(m_RadarCenter->m_WG2.Center(), blocks);
    m_ActionRadar->StartAction();
}

void MthDrawX::DrawRadar() {
    if (m_ActionRadar) m_ActionRadar->OnGUI();
}

}  // namespace board
