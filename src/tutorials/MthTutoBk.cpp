#include "tutorials/MthTutoBk.h"

#include <fmt/format.h>

#include <map>

#include "engine/core/Log.h"

namespace tutorials {
namespace {

std::map<std::string_view, MthTutoBk::Factory>& Factories() {
    static std::map<std::string_view, MthTutoBk::Factory> factories;
    return factories;
}

}  // namespace

void MthTutoBk::Add(std::string_view name, Factory make) {
    Factories().emplace(name, make);
}

std::vector<std::string_view> MthTutoBk::Names() {
    std::vector<std::string_view> names;
    for (const auto& [name, make] : Factories()) names.push_back(name);
    return names;
}

std::unique_ptr<MthTutoBase> MthTutoBk::GetTuto(std::string_view name) {
    if (const auto found = Factories().find(name); found != Factories().end()) return found->second();
    engine::Log::Info(fmt::format("Tuto ({}) not found", name));
    return nullptr;
}

}  // namespace tutorials
