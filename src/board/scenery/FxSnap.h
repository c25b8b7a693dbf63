#pragma once

#include <string_view>

#include "actions/Stopwatch.h"
#include "engine/core/Geometry.h"
#include "engine/graphics/Material.h"
#include "engine/scene/Component.h"

namespace board {

// The beam between a dragged card and the place where it would snap, with a spark at both ends.
// There is one, which outlives the scenes. It draws only when asked to, and starts hidden.
class FxSnap : public engine::Component {
public:
    static constexpr std::string_view kTemplate = "Anims/FxSnap/FxSnap";

    // The beam's picture is a sheet of four frames by two, the first four in the lower row.
    FxSnap(const engine::Material& beam, const engine::Material& ends);

    // Made from its template at the first call.
    static FxSnap& GetInstance();

    void ShowFx(bool show);
    // In reference units.
    void SetPos(engine::Vector2 from, engine::Vector2 to);
    void DrawGUI() const;

private:
    void DrawBeam() const;

    engine::Material m_BeamTexMat;
    engine::Material m_SnapOriginTexMat;
    engine::Vector2 m_FromPos;
    engine::Vector2 m_ToPos;
    actions::Stopwatch m_Clock;
};

}  // namespace board
