#pragma once

#include <deque>
#include <map>

#include "levels/ChapterMap.h"

namespace shell {

// The smooth roads along the links of a chapter map, and the ways that they offer. Links can be walked both ways.
// Places are in reference units; a road runs through the middle of each level's icon.
class MapRoads {
public:
    using Points = std::vector<engine::Vector2>;

    static constexpr engine::Vector2 kIconSize{80, 80};

    // From the level `first` on: what no link leads to from there has no road.
    explicit MapRoads(const levels::LvlNode& first);

    static engine::Vector2 CenterOf(const levels::LvlNode& node) { return node.m_IcoPosition + kIconSize / 2; }
    // The levels of a way with the fewest links, both ends included. Empty when there is none.
    static std::deque<const levels::LvlNode*> ComputePathToNode(const levels::LvlNode& start,
                                                                const levels::LvlNode& destination);

    // One for each stretch without a fork.
    const std::vector<Points>& Splines() const { return m_LSplinePointsSeg; }
    // The road between two neighbours, in the order of walking. Empty when there is none.
    Points GetSplineSegment(const levels::LvlNode& from, const levels::LvlNode& to) const;

private:
    using Link = std::pair<int, int>;

    void CreateNewPointsSegment(const levels::LvlNode& from, const levels::LvlNode& next);

    std::vector<Points> m_LSplinePointsSeg;
    std::map<Link, Points> m_DSplSegmentPoints;
};

}  // namespace shell
