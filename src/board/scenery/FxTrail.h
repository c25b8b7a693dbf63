#pragma once

#include <span>
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

namespace board {

// A ribbon that lies still along a path, as the roads of a level map do.
// It writes into the MeshRenderer of its object when it starts, and whenever it is asked to.
class FxTrail : public engine::Component {
public:
    // In reference units.
    void SetLPnt(std::span<const engine::Vector2> points) { m_LPnt.assign(points.begin(), points.end()); }
    void CreateRibbonMesh();

    float m_Width = 10;        // to either side of the path
    float m_PatchLength = 10;  // the picture repeats after this much of the path; 0 stretches it over the whole
    engine::Color m_Color{1, 1, 1, 1};

private:
    void Start() override { CreateRibbonMesh(); }

    std::vector<engine::Vector2> m_LPnt;
};

}  // namespace board
