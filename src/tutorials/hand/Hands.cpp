/*
 * Plays the hand animations by filling the lists of MthTutoTextArrow and letting it build the
 * group. The moving, fading and nudging hands do so once per start, in PrepareAction. The tapping
 * hand instead goes through states, and restarts itself with new lists at each change. A swipe
 * also has a trail, an object in the scene outside the group, which must be moved at each step and
 * destroyed at the end. HandSlot owns the current hand and ends it before letting it go.
 */
#include "tutorials/hand/Hands.h"

#include <string>
#include <utility>

#include "engine/graphics/ParticleSystem.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/SceneObject.h"
#include "gui/app/AudioManager.h"
#include "gui/screen/EffectSpace.h"

namespace tutorials {

using namespace engine;

namespace {

constexpr const char* kPointing = "Images/Tutorial/HandPoint";
constexpr const char* kDragging = "Images/Tutorial/HandDrag";
constexpr const char* kClicking = "Images/Tutorial/HandClick";

// A single tap lasts 0.25 s. A double tap lasts 0.25 + 0.1 + 0.333 = 0.683 s: pressed, lifted,
// pressed again.
constexpr float m_ClickDuration = 0.25f;
constexpr float m_BetweenClickDuration = 0.1f;
constexpr float m_ClickDuration2 = 0.333f;
constexpr Vector2 kPlaceOfTapWord{15, -30};
constexpr Vector2 kPlaceOfDoubleTapWords{15, -80};

constexpr Vector2 m_MoveOffsetPos{20, 0};
constexpr float m_MovementDuration = 0.5f;

constexpr std::string_view kTemplate = "Anims/FxTrail/FxSwipeTrail";
// From the corner of the hand's picture.
constexpr Vector2 m_SwipeTrailOffset{40, 40};

// PrepareAction instantiates the trail by the same kTemplate, so the name must stay shared between
// the two.
const ObjectTemplate swipeTrail{std::string{kTemplate}, [](SceneObject& object) {
                                    object.AddComponent<ParticleSystem>(ParticleSettings{.rate = 240,
                                                                                         .radius = 0.08f,
                                                                                         .lifetime = {0.2f, 0.3f},
                                                                                         .speed = {0, 0.2f},
                                                                                         .size = {0.45f, 0.6f},
                                                                                         .endSizeFactor = 0.3f,
                                                                                         .fadeIn = 0});
                                }};

}  // namespace

// --- Moving

void MthTuto2MoveHandAnim::SetDurations(float rest, float way, float restAgain) {
    m_IdlePhase1Duration = rest;
    m_MvtPhase2Duration = way;
    m_IdlePhase3Duration = restAgain;
}

void MthTuto2MoveHandAnim::PrepareAction() {
    const Phases phases{m_IdlePhase1Duration, m_MvtPhase2Duration, m_IdlePhase3Duration};
    // The lists survive a start, so without this a second start would show the card and the hand
    // twice.
    Clear();
    if (m_TexCard) {
        AddTexture({.m_Tex = m_TexCard,
                    .m_StartPos = m_StartPos + m_TexOffsetPos,
                    .m_EndPos = m_EndPos + m_TexOffsetPos,
                    .m_Phases = phases,
                    .m_StartAlpha = 0.3f,
                    .m_EndAlpha = 0.31f,
                    .m_Zoom = m_TexZoom});
    }
    // The hand comes after the card, because MoveTrail follows the last picture in the list.
    AddTexture({Texture::Load(m_IsPointingHand ? kPointing : kDragging), m_StartPos + m_TutoHandOffset,
                m_EndPos + m_TutoHandOffset, phases});
    MthTutoTextArrow::PrepareAction();
    if (m_HasSwipeTrail && !m_SwipeTrail) m_SwipeTrail = ObjectTemplate::Instantiate(kTemplate);
    // Must come after the base version, which makes the picture action that the trail follows.
    // Placing the trail here already puts it at the hand before the first step.
    MoveTrail();
}

void MthTuto2MoveHandAnim::MoveTrail() {
    if (!m_SwipeTrail) return;
    m_SwipeTrail->m_LocalPosition = gui::ParticuleV2ToV3(m_CurrentActionShowTexture->m_Pos + m_SwipeTrailOffset);
}

bool MthTuto2MoveHandAnim::DoAction() {
    MoveTrail();
    return MthTutoTextArrow::DoAction();
}

void MthTuto2MoveHandAnim::EndAction() {
    MthTutoTextArrow::EndAction();
    // Emptying the reference makes a second end harmless, and lets a later start create a new
    // trail.
    if (m_SwipeTrail) std::exchange(m_SwipeTrail, {})->Destroy();
}

// --- Tapping

void MthTuto2ClickHandAnim::Show(State state) {
    m_State = state;
    const bool isDown = state != State::ShowPointingHand;
    Clear();
    AddTexture({Texture::Load(isDown ? kClicking : kPointing), m_ClickPos + m_TutoHandOffset});
    if (isDown) {
        // For a double tap both words stand 50 units higher than the word of a single tap, and the
        // first one is already "TapIt" at that place. They appear at once, since a press is too
        // short to spell them out.
        AddText({.m_Texte = state == State::ShowClickingHand2 ? "TapTapIt" : "TapIt",
                 .m_TextePos = m_ClickPos + (m_OptionDoubleClick ? kPlaceOfDoubleTapWords : kPlaceOfTapWord),
                 .m_TexteAlpha = 1,
                 .m_LetterByLetter = false});
        gui::AudioManager::PlayClip2D("Sons/SndEff_Tuto_hand_tap", 1);
    }
    MthTutoTextArrow::StartAction();
}

// The first press leads to the lifted hand, and the answer is true only if a second press is to
// follow. After the answer false the caller must stop stepping: the state is ShowPointingHand
// again, and 0.1 s later another step would press once more.
bool MthTuto2ClickHandAnim::DoAction() {
    if (m_State == State::ShowPointingHand) {
        if (m_StartTime.Passed(m_BetweenClickDuration)) Show(State::ShowClickingHand2);
    } else if (const bool isFirst = m_State == State::ShowClickingHand;
               m_StartTime.Passed(isFirst ? m_ClickDuration : m_ClickDuration2)) {
        Show(State::ShowPointingHand);
        return isFirst && m_OptionDoubleClick;
    }
    MthTutoTextArrow::DoAction();
    return true;
}

// --- Fading and nudging

void MthTuto2FadePointingAnim::PrepareAction() {
    Clear();
    // Without an end position the hand stays where it is. A wait of 1 s and a fade of 0.5 s give
    // key frames at 1 and 1.5 s.
    AddTexture({.m_Tex = Texture::Load(kPointing),
                .m_StartPos = m_StartPos + m_TutoHandOffset,
                .m_Phases = {m_WaitBeforeFadeDuration, m_FadeDuration},
                .m_StartAlpha = m_StartAlpha,
                .m_EndAlpha = m_EndAlpha});
    MthTutoTextArrow::PrepareAction();
}

void MthTuto2PayAttentionAnim::PrepareAction() {
    Clear();
    // Swings between 20 units left of m_StartPos and m_StartPos itself, 0.5 s each way.
    // m_TutoHandOffset isn't added, as the place is no hand point.
    AddTexture({.m_Tex = Texture::Load("Images/Tutorial/HandPayAttention"),
                .m_StartPos = m_StartPos - m_MoveOffsetPos,
                .m_EndPos = m_StartPos,
                .m_Phases = {.m_Phase2MvtDuration = m_MovementDuration},
                .m_IsPingPong = true});
    MthTutoTextArrow::PrepareAction();
}

// --- The slot

void HandSlot::OnGUI() const {
    if (m_Hand) m_Hand->OnGUI();
}

void HandSlot::End() {
    // The slot is already empty while the hand ends, and the hand is deleted right after. Calling
    // this again, as the destructor may, does nothing.
    if (m_Hand) std::exchange(m_Hand, nullptr)->EndAction();
}

}  // namespace tutorials
