#pragma once

#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/JsonFwd.h"

// A chapter map places the levels of a chapter on a picture, and links them into paths.
// The readers answer false for a text that is no map, and raise a FormatError for a broken node.
// Either way they leave their outputs as they were.
namespace levels {

// One level on the map. Its links point into the list that holds it.
struct LvlNode {
    std::vector<LvlNode*> m_LNodesNext{};
    std::vector<LvlNode*> m_LNodesPrec{};
    // The level's place in its chapter, from 0.
    int m_LvlID = 0;
    // In reference units.
    engine::Vector2 m_IcoPosition{};
};

// It may grow and be moved, but the links of a copy would lead back into the original.
using LvlNodes = std::deque<LvlNode>;

// In the bundle's folder. Chapters count from 0.
std::string ChapterMapName(int chapterIndex);

// A picture's path stays as it was when the map names none.
bool DecodeChapterInfoFromJSON(std::string_view text, std::string& background, std::string& foreground,
                               LvlNodes& nodes);
bool DecodeNodesFromJSON(std::string_view text, LvlNodes& nodes);

// The first with that id, or none.
LvlNode* getNodeByID(LvlNodes& nodes, int id);
// False when either is missing, or when they are linked already in either direction.
bool ConnectNodes(LvlNode* from, LvlNode* to);

}  // namespace levels
