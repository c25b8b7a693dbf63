#pragma once

#include <vector>

#include "engine/core/Geometry.h"
#include "levels/ChapterMap.h"

// The nodes of a chapter map as a designer draws them: hit by a finger, linked, cut and removed.
// Places are in reference units, and an icon's place is its top left corner.
namespace leveltools {

// A link as it is drawn, from the middle of one icon to that of the other.
struct NodeLine {
    // Removes the link from both nodes.
    void Destroy() const;

    engine::Vector2 m_Pt1;
    engine::Vector2 m_Pt2;
    levels::LvlNode* m_NodeFrom;
    levels::LvlNode* m_NodeTo;
};

std::vector<NodeLine> ComputeLineBetweenNode(levels::LvlNodes& nodes, engine::Vector2 iconSize);
// The first whose icon holds the point, or none.
levels::LvlNode* SelectNode(levels::LvlNodes& nodes, engine::Vector2 point, engine::Vector2 iconSize);
// With its links. The others keep their ids, but not their addresses.
void RemoveNode(levels::LvlNodes& nodes, const levels::LvlNode* removed);

bool SegmentIntersectRectangle(engine::Vector2 from, engine::Vector2 to, const engine::Rect& rect);

}  // namespace leveltools
