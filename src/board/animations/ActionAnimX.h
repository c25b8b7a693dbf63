#pragma once

#include <memory>

#include "actions/Stopwatch.h"
#include "board/animations/ActionCardBase.h"
#include "engine/core/Geometry.h"
#include "engine/scene/Ref.h"

namespace engine {
class GUITexture;
class ParticleSystem;
}  // namespace engine

namespace board {

class ActionParticleWizz;
class ActionRadar;

// What the box does while a won level waits for a tap: its halo goes, a radar may sweep, and it hops every two seconds.
// The play screen runs it outside any manager: SetCard, StartAction, then steps and drawing until EndAction.
// Before the start and after the end it does nothing.
class ActionAnimX : public ActionCardBase {
public:
    explicit ActionAnimX(bool doRadar);
    ~ActionAnimX() override;

    void SetCard(equation::Card* card) override;

    void StartAction() override;
    bool DoAction() override;
    bool OnGUI() override;
    void EndAction() override;

    // Also swings the scene's sparks around the box.
    bool m_UseParticleWizz = false;

private:
    enum class Step { Rest, Crouch, Rise, Float, Fall, Land, Stand };

    actions::ActionPtr Begin(Step step);
    void JoltBackground();
    void SettleBackground();

    bool m_DoRadar;
    bool m_DoAction = false;
    std::unique_ptr<ActionRadar> m_ActionRadar;
    std::unique_ptr<ActionParticleWizz> m_ActionParticleWizz;
    Step m_Step = Step::Rest;  // the next one
    actions::ActionPtr m_ActZoom;
    engine::Rect m_RestRect;
    engine::Ref<engine::GUITexture> m_JoltedBackground;
};

// Swings an emitter around a point of the reference screen, in a slowly widening circle, for a while.
class ActionParticleWizz : public actions::ActionBase {
public:
    ActionParticleWizz(engine::Ref<engine::ParticleSystem> emitter, float seconds, engine::Vector2 centre);

    void StartAction() override;
    bool DoAction() override;
    void EndAction() override;

private:
    void PlaceEmitter();

    engine::Ref<engine::ParticleSystem> m_Emitter;
    float m_HowLong;
    engine::Vector2 m_Center;
    actions::Stopwatch m_Clock;
};

}  // namespace board
