#include "board/scenery/Ribbon.h"

namespace board {

void CreateRibbonMeshFromLSection(engine::Mesh& mesh, std::span<const TrailSection> sections) {
    mesh.Clear();
    if (sections.size() < 2) return;
    for (const TrailSection& section : sections) {
        const int near = static_cast<int>(mesh.vertices.size());
        if (near > 0) mesh.triangles.insert(mesh.triangles.end(), {near - 2, near - 1, near, near, near - 1, near + 1});
        mesh.vertices.insert(mesh.vertices.end(), {section.p0, section.p1});
        mesh.colors.insert(mesh.colors.end(), 2, section.m_Col);
        mesh.uv.push_back({section.m_Coord, 0});
        mesh.uv.push_back({section.m_Coord, 1});
    }
}

}  // namespace board
