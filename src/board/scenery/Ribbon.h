#pragma once

#include <span>

#include "engine/graphics/Renderer.h"

namespace board {

// A cut across a ribbon.
struct TrailSection {
    float m_Coord = 0;  // how far along the ribbon's picture it lies
    engine::Color m_Col{1, 1, 1, 1};
    engine::Vector3 p0;  // the two edges, in the effect space
    engine::Vector3 p1;
};

// Makes the mesh a strip through the sections. Fewer than two leave it empty.
void CreateRibbonMeshFromLSection(engine::Mesh& mesh, std::span<const TrailSection> sections);

}  // namespace board
