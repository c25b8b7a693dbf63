/*
 * Reads chapter maps from JSON and links their nodes. Both readers parse the text leniently and
 * pass it to DecodeNodes, which builds a separate list and hands it over only when every node and
 * link has been read. The picture paths are read after that, so a broken node leaves them alone
 * too.
 */
#include "levels/ChapterMap.h"

#include <algorithm>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Strings.h"
#include "levels/JsonLevelData.h"

namespace levels {
namespace {

using namespace engine;

// The editor writes some numbers as texts.
std::string Digits(const Json& number) {
    return number.is_string() ? number.get<std::string>() : number.dump();
}

LvlNode DecodeNode(const JsonLevelData& entry) {
    const Json& position = entry.RequiredListObjectField("Pos");
    const auto coordinate = [&](std::size_t axis) {
        const auto value = axis < position.size() ? ParseFloat(Digits(position[axis])) : std::nullopt;
        return value ? *value : throw FormatError("\"Pos\" is no pair of numbers");
    };
    return {.m_LvlID = entry.OptionalIntField("Lvl_index", 0), .m_IcoPosition = {coordinate(0), coordinate(1)}};
}

bool DecodeNodes(const Json& map, LvlNodes& nodes) {
    if (!map.contains("ListLevel")) return false;
    const Json& entries = map["ListLevel"];
    if (!entries.is_object()) throw FormatError("\"ListLevel\" is no object");

    LvlNodes read;
    for (const Json& entry : entries) read.push_back(DecodeNode({entry, "a node of a map"}));
    // Links need a second pass, since a node may name one that comes later in the list. The
    // iterator walks in step with the entries; where an id occurs twice, the first node with it
    // gets the links. An id that no node has gives a null pointer, which ConnectNodes ignores.
    for (auto node = read.begin(); const Json& entry : entries) {
        LvlNode* const from = getNodeByID(read, node++->m_LvlID);
        const JsonLevelData fields{entry, "a node of a map"};
        for (const Json& next : fields.RequiredListObjectField("NodesNext")) {
            const std::optional<int> id = ParseInt(Digits(next));
            ConnectNodes(from, getNodeByID(read, id ? *id : throw FormatError("\"NodesNext\" is no list of ids")));
        }
    }
    // Moving a deque hands over its elements without relocating them, so the links between the
    // nodes stay valid.
    nodes = std::move(read);
    return true;
}

Json ParseOrNull(std::string_view text) {
    try {
        return ParseJson(text);
    } catch (const FormatError&) {
        // A null value contains no "ListLevel", so the readers answer false for it.
        return {};
    }
}

void ReadPath(const Json& map, const char* key, std::string& path) {
    // A key that is there but holds no string empties the path; only an absent key keeps it.
    if (map.contains(key)) path = map[key].is_string() ? map[key].get<std::string>() : "";
}

}  // namespace

std::string ChapterMapName(int chapterIndex) {
    // The file names count from 1: chapter 0 gives "MenuLevel01".
    return "MenuLevel0" + std::to_string(chapterIndex + 1);
}

bool DecodeChapterInfoFromJSON(std::string_view text, std::string& background, std::string& foreground,
                               LvlNodes& nodes) {
    const Json map = ParseOrNull(text);
    if (!DecodeNodes(map, nodes)) return false;
    ReadPath(map, "Fond", background);
    ReadPath(map, "Foreground", foreground);
    return true;
}

bool DecodeNodesFromJSON(std::string_view text, LvlNodes& nodes) {
    return DecodeNodes(ParseOrNull(text), nodes);
}

LvlNode* getNodeByID(LvlNodes& nodes, int id) {
    const auto found = std::ranges::find(nodes, id, &LvlNode::m_LvlID);
    return found == nodes.end() ? nullptr : &*found;
}

bool ConnectNodes(LvlNode* from, LvlNode* to) {
    if (!from || !to || std::ranges::count(from->m_LNodesNext, to) || std::ranges::count(from->m_LNodesPrec, to)) {
        return false;
    }
    from->m_LNodesNext.push_back(to);
    to->m_LNodesPrec.push_back(from);
    return true;
}

}  // namespace levels
