/*
 * Turns a path into a flat ribbon: two edge points for each path point, with the distance covered
 * so far as the picture's coordinate. New points or widths show only after CreateRibbonMesh has
 * run again.
 */
#include "board/scenery/FxTrail.h"

#include <algorithm>

#include "board/scenery/Ribbon.h"
#include "engine/scene/SceneObject.h"
#include "gui/screen/EffectSpace.h"

namespace board {

using namespace engine;

namespace {

// Across the line between the point's neighbours, so that a bend is shared by both its legs.
Vector2 ComputeSimpleOrtho(const std::vector<Vector2>& points, std::size_t index) {
    // The first and last points stand in for the neighbour they lack. For (0, 0), (10, 0), (10,
    // 10) the middle point gets (10, 10) as its line.
    const Vector2 along = points[std::min(index + 1, points.size() - 1)] - points[index > 0 ? index - 1 : 0];
    return Vector2{-along.y, along.x}.Normalized();
}

}  // namespace

void FxTrail::CreateRibbonMesh() {
    std::vector<TrailSection> sections;
    float length = 0;
    for (std::size_t index = 0; index < m_LPnt.size(); ++index) {
        const Vector2 point = m_LPnt[index];
        const Vector2 toEdge = ComputeSimpleOrtho(m_LPnt, index) * m_Width;
        if (index > 0) length += Distance(m_LPnt[index - 1], point);
        sections.push_back(
            {length, m_Color, gui::ParticuleV2ToV3(point + toEdge), gui::ParticuleV2ToV3(point - toEdge)});
    }
    // A second pass, since stretching needs the full length. With a patch length of 10, a point 25
    // along gets 2.5.
    for (TrailSection& section : sections) {
        section.m_Coord = DivideOr(section.m_Coord, m_PatchLength > 0 ? m_PatchLength : length, 0);
    }
    if (auto* renderer = Object().GetComponent<MeshRenderer>())
        CreateRibbonMeshFromLSection(renderer->m_Mesh, sections);
}

}  // namespace board
