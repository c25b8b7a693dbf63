/*
 * Turns the links between levels into smooth roads and finds walking routes over the same links.
 * Construction goes depth first from one level: a stretch without a fork becomes one spline, which
 * is then cut at the level centres into a piece per link. GetSplineSegment looks those pieces up
 * by a pair of level IDs, while ComputePathToNode works on the nodes alone and needs no roads.
 */
#include "shell/orvel/MapRoads.h"

#include <algorithm>

#include "gui/math/GeometryUtility.h"

namespace shell {
namespace {

using namespace engine;
using levels::LvlNode;

constexpr float kSpacing = 30;

}  // namespace

MapRoads::MapRoads(const LvlNode& first) {
    for (const LvlNode* next : first.m_LNodesNext) CreateNewPointsSegment(first, *next);
}

void MapRoads::CreateNewPointsSegment(const LvlNode& from, const LvlNode& next) {
    // Each link is laid once, though roads join and go round in circles.
    const auto claim = [this](const LvlNode& a, const LvlNode& b) {
        // Claiming inserts an empty piece, so a second visit fails here and ends the recursion on
        // a loop.
        return m_DSplSegmentPoints.try_emplace({a.m_LvlID, b.m_LvlID}).second;
    };
    const auto leadsStraightOn = [](const LvlNode& node) {
        return node.m_LNodesNext.size() == 1 && node.m_LNodesPrec.size() == 1;
    };
    if (!claim(from, next)) return;
    std::vector chain{&from, &next};
    // The order matters: a claim marks the link as laid, and front() needs the one successor that
    // leadsStraightOn has checked. With 0 to 1 to 2 and a fork at 2, the chain is 0, 1, 2.
    while (leadsStraightOn(*chain.back()) && claim(*chain.back(), *chain.back()->m_LNodesNext.front())) {
        chain.push_back(chain.back()->m_LNodesNext.front());
    }

    Points centers;
    for (const LvlNode* node : chain) centers.push_back(CenterOf(*node));
    const Points& spline = m_LSplinePointsSeg.emplace_back(gui::GeometryUtility::CreateSpline(centers, kSpacing));
    auto begin = spline.begin();
    for (std::size_t index = 1; index < chain.size(); ++index) {
        // The cut looks for the exact centre among the spline's points. If one is not found, the
        // links from there on keep their empty pieces.
        const auto last = std::find(begin, spline.end(), centers[index]);
        if (last == spline.end()) break;
        m_DSplSegmentPoints[{chain[index - 1]->m_LvlID, chain[index]->m_LvlID}].assign(begin, last + 1);
        // Neighbouring pieces share the centre where they meet.
        begin = last;
    }
    // The recursion may grow m_LSplinePointsSeg and move its elements, so the reference `spline`
    // must not be used after this.
    for (const LvlNode* beyond : chain.back()->m_LNodesNext) CreateNewPointsSegment(*chain.back(), *beyond);
}

MapRoads::Points MapRoads::GetSplineSegment(const LvlNode& from, const LvlNode& to) const {
    if (const auto there = m_DSplSegmentPoints.find({from.m_LvlID, to.m_LvlID}); there != m_DSplSegmentPoints.end()) {
        return there->second;
    }
    const auto back = m_DSplSegmentPoints.find({to.m_LvlID, from.m_LvlID});
    return back == m_DSplSegmentPoints.end() ? Points{} : Points{back->second.rbegin(), back->second.rend()};
}

std::deque<const LvlNode*> MapRoads::ComputePathToNode(const LvlNode& start, const LvlNode& destination) {
    // Serves as the visited set too. The start has a null predecessor, which is no key, so the
    // walk back below stops there; an unreached destination is no key either and gives an empty
    // path.
    std::map<const LvlNode*, const LvlNode*> reachedFrom{{&start, nullptr}};
    for (std::deque waiting{&start}; !waiting.empty(); waiting.pop_front()) {
        const LvlNode* const node = waiting.front();
        for (const auto* neighbours : {&node->m_LNodesNext, &node->m_LNodesPrec}) {
            for (const LvlNode* neighbour : *neighbours) {
                if (reachedFrom.try_emplace(neighbour, node).second) waiting.push_back(neighbour);
            }
        }
    }
    std::deque<const LvlNode*> path;
    for (const LvlNode* node = &destination; reachedFrom.contains(node); node = reachedFrom[node]) {
        path.push_front(node);
    }
    return path;
}

}  // namespace shell
