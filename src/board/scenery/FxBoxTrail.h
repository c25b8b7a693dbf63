#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "actions/Stopwatch.h"
#include "board/scenery/Ribbon.h"
#include "engine/scene/Component.h"
#include "equation/cards/CardFwd.h"

namespace board {

// A wavy ribbon from a term to the box, along which a pulse of light runs once. It follows both cards.
// It writes into the MeshRenderer of its object, and destroys that object after two seconds.
class FxBoxTrail : public engine::Component {
public:
    static constexpr std::string_view kTemplate = "Anims/FxBoxTrail/FxBoxTrailPrefab";

    // Nothing happens until this is called, which also shows it.
    void Connect(const equation::Card* term, const equation::Card* box);
    // Begins anew, or waits unseen.
    void ShowTrail(bool shows);
    void ClearTrail();
    // Its two seconds go on while it is hidden.
    void ShowFx(bool show);

    // In the effect space.
    float m_QuadLength = 0.5f;
    float m_QuadWidth = 0.5f;

private:
    void LateUpdate() override;

    // Moves the amplitudes by chance, at most by `share` of the ribbon's width.
    void StirWaves(float share);
    void CreateLSection();
    void UpdateLSection(float progress);
    void ComputeSection(float progress);

    const equation::Card* m_OrigCard = nullptr;
    const equation::Card* m_DestCard = nullptr;
    std::vector<TrailSection> m_ASection;
    std::array<float, 3> m_Amplitudes{};
    actions::Stopwatch m_Clock;
    int m_Beat = 0;
    bool m_DoTrail = false;
};

}  // namespace board
