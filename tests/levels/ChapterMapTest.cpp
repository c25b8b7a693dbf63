/*
 * Checks how the JSON of a chapter becomes a list of map nodes that point at each other, and what
 * happens to input that is no map. Input without a usable map gives false, a broken node throws,
 * and in both cases the caller's list keeps its content.
 */
#include "levels/ChapterMap.h"

#include <gmock/gmock.h>

#include "engine/core/Errors.h"

namespace levels {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(ChapterMap, LinksEachPairOnceAndToTheFirstNodeOfAnId) {
    std::string background = "old";
    std::string foreground = "old";
    LvlNodes nodes;
    ASSERT_TRUE(DecodeChapterInfoFromJSON(R"({"Fond": "Map", "ListLevel": {
        "z": {"Pos": [120, 45.5], "NodesNext": ["3", 99]},
        "b": {"Lvl_index": 3, "Pos": [0, 0], "NodesNext": [0]},
        "a": {"Lvl_index": 3, "Pos": [0, 0], "NodesNext": [4]},
        "c": {"Lvl_index": 4, "Pos": [0, 0], "NodesNext": []}}})",
                                          background, foreground, nodes));
    // The text names no foreground, so the caller's value stays.
    EXPECT_EQ(background + " " + foreground, "Map old");
    ASSERT_EQ(nodes.size(), 4u);
    EXPECT_EQ(nodes[0].m_IcoPosition, (engine::Vector2{120, 45.5f}));
    // The nodes keep the order of the text, z, b, a, c. The link "3" counts although it is a
    // string, and 99, which no node has, is skipped.
    EXPECT_THAT(nodes[0].m_LNodesNext, ElementsAre(&nodes[1]));
    EXPECT_THAT(nodes[1].m_LNodesPrec, ElementsAre(&nodes[0]));
    // Both b and a have the index 3, so a's link to 4 goes to b, the first of them, and a itself
    // gets none. The link from b to 0 adds nothing here.
    EXPECT_THAT(nodes[1].m_LNodesNext, ElementsAre(&nodes[3]));
    EXPECT_THAT(nodes[2].m_LNodesNext, IsEmpty());
}

TEST(ChapterMap, WhatIsNoMapOrBrokenLeavesTheNodesAsTheyWere) {
    LvlNodes nodes(2);
    for (const char* text : {"", "{", "[]", R"({"Fond": "Map"})"}) EXPECT_FALSE(DecodeNodesFromJSON(text, nodes));
    // Each node has one fault. A level's index must be a number, although a link may be a number
    // in quotes.
    for (const std::string node :
         {R"({"NodesNext": []})", R"({"Pos": [1, 2]})", R"({"Pos": [1], "NodesNext": []})",
          R"({"Pos": [1, 2], "NodesNext": ["x"]})", R"({"Lvl_index": "1", "Pos": [1, 2], "NodesNext": []})", "7"}) {
        EXPECT_THROW(DecodeNodesFromJSON(R"({"ListLevel": {"0": )" + node + "}}", nodes), engine::FormatError) << node;
    }
    EXPECT_EQ(nodes.size(), 2u);
}

}  // namespace
}  // namespace levels
