/*
 * Works on the links and places of map nodes for the chapter screen. A link stands in two lists,
 * the next nodes of one end and the previous nodes of the other, and both must change together.
 * Lines and links hold node addresses, so they last only as long as the node list does.
 */
#include "leveltools/chapters/MapNodes.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <utility>

namespace leveltools {

using namespace engine;
using levels::LvlNode;
using levels::LvlNodes;

void NodeLine::Destroy() const {
    std::erase(m_NodeFrom->m_LNodesNext, m_NodeTo);
    std::erase(m_NodeTo->m_LNodesPrec, m_NodeFrom);
}

std::vector<NodeLine> ComputeLineBetweenNode(LvlNodes& nodes, Vector2 iconSize) {
    std::vector<NodeLine> lines;
    for (LvlNode& from : nodes) {
        for (LvlNode* to : from.m_LNodesNext) {
            // Walking the next lists alone gives each link once, not again from its far end.
            lines.push_back({from.m_IcoPosition + iconSize / 2, to->m_IcoPosition + iconSize / 2, &from, to});
        }
    }
    return lines;
}

LvlNode* SelectNode(LvlNodes& nodes, Vector2 point, Vector2 iconSize) {
    const auto hit = std::ranges::find_if(
        nodes, [&](const LvlNode& node) { return Rect::At(node.m_IcoPosition, iconSize).Contains(point); });
    return hit == nodes.end() ? nullptr : &*hit;
}

// Into a new list, since the links hold the addresses of nodes that would move up.
void RemoveNode(LvlNodes& nodes, const LvlNode* removed) {
    LvlNodes kept;
    std::map<const LvlNode*, LvlNode*> heirs;
    for (const LvlNode& node : nodes) {
        if (&node == removed) continue;
        // The copies are all made before any are linked, because a link may lead to a node later
        // in the list.
        heirs[&node] = &kept.emplace_back(LvlNode{.m_LvlID = node.m_LvlID, .m_IcoPosition = node.m_IcoPosition});
    }
    for (const auto& node : nodes) {
        if (&node == removed) continue;
        for (const LvlNode* next : node.m_LNodesNext) {
            if (next != removed) levels::ConnectNodes(heirs[&node], heirs[next]);
        }
    }
    nodes = std::move(kept);
}

// What is left of the segment between the rectangle's left and right edge must reach its height.
bool SegmentIntersectRectangle(Vector2 from, Vector2 to, const Rect& rect) {
    constexpr float kUpright = 1e-7f;
    // Worked through with a line from (0, 0) to (10, 10) and a rectangle from 4 to 6 across and 0
    // to 3 down: between 4 and 6 the line has heights 4 to 6, which start below 3, so they don't
    // meet.
    if (from.x > to.x) std::swap(from, to);
    const float left = std::max(from.x, rect.x);
    const float right = std::min(to.x, rect.XMax());
    if (left > right) return false;

    Vector2 heights{from.y, to.y};
    // An upright line has no slope to divide by, so its full height is compared. Touching an edge
    // counts as meeting.
    if (to.x - from.x > kUpright) {
        const float slope = (to.y - from.y) / (to.x - from.x);
        heights = {from.y + slope * (left - from.x), from.y + slope * (right - from.x)};
    }
    const auto [top, bottom] = std::minmax(heights.x, heights.y);
    return std::max(top, rect.y) <= std::min(bottom, rect.YMax());
}

}  // namespace leveltools
