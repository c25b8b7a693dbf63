/*
 * Keeps the tool scenes' names beside their scene entries, so that Exists can look them up.
 */
#include "leveltools/ToolScene.h"

#include <utility>

namespace leveltools {
namespace {

// Built on first use, since constants in other files add names during static initialisation.
std::vector<std::string>& Names() {
    static std::vector<std::string> names;
    return names;
}

}  // namespace

ToolScene::ToolScene(std::string name, engine::SceneEntry::Builder build) : m_Entry(name, std::move(build)) {
    Names().push_back(std::move(name));
}

bool ToolScene::Exists(std::string_view name) {
    return std::ranges::count(Names(), name) > 0;
}

}  // namespace leveltools
