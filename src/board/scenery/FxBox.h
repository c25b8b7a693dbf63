#pragma once

#include <string_view>
#include <vector>

#include "actions/Stopwatch.h"
#include "engine/graphics/Material.h"
#include "engine/scene/Component.h"
#include "equation/cards/CardFwd.h"

namespace board {

// The halo of a box: layers of light that fade in and turn by small jolts, behind the cards.
// Now and then it draws a trail from another term of the box's side. At the win it swells and fades.
// Without a card it does nothing.
class FxBox : public engine::Component {
public:
    enum class State { Appear, Idle, Disappear, Hidden };

    static constexpr std::string_view kTemplate = "Anims/FxBox/FxBoxPrefab";

    struct Layer {
        const engine::Texture* texture;
        float delay = 0.05f;  // seconds between two jolts
        float angle = 0;
        float lastJolt = 0;
    };

    FxBox(std::vector<Layer> layers, const engine::Material& material);

    State CurrentState() const { return m_State; }

    void ShowFx(bool show);
    void StartAppear();
    void StartDisappear();

    equation::Card* m_Card = nullptr;

    float m_RotationRangeMin = -10;  // degrees a jolt
    float m_RotationRangeMax = 10;

private:
    void OnCreate() override;
    void FixedUpdate() override;
    void OnGUI() override;

    void UpdateAppear();
    void UpdateIdle();
    void UpdateDisappear();
    void ComputeTexRotation();
    void CreateFxBoxTrail();

    std::vector<Layer> m_Layers;
    engine::Material m_TexMat;
    State m_State = State::Appear;
    float m_Size;  // in card widths
    float m_DisappearAlpha = 0;
    actions::FixedStopwatch m_DisappearClock;
    float m_TrailCreatedDate = 0;
};

}  // namespace board
