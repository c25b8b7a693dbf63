#include "framework/core/BuildEnv.h"

#include <fmt/core.h>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Resources.h"
#include "engine/core/StaticReset.h"

namespace framework::BuildEnv {
namespace {

using namespace engine;

constexpr const char* kResource = "BuildEnv";

std::optional<Json> facts;
const StaticReset reset{[] { facts.reset(); }};

Json ReadAsset() {
    if (const auto text = Resources::LoadText(kResource)) return ParseJson(*text);
    Log::Error(fmt::format("Build env asset not found at '{}'. Run Pre-Process at least once!", kResource));
    return Json::object();
}

}  // namespace

std::optional<std::string> GetPref(const std::string& key) {
    if (!facts) Refresh();
    const auto value = facts->find(key);
    if (value == facts->end()) throw MissingKeyError(fmt::format("The build information has no \"{}\"", key));
    if (value->is_null()) return std::nullopt;
    return value->is_string() ? value->get<std::string>() : value->dump();
}

std::optional<std::string> GetFullVersionNumber() {
    return GetPref("BUILD_VERSION_AND_NUMBER");
}

std::optional<std::string> GetBuildVersion() {
    return GetPref("BUILD_VERSION");
}

std::optional<std::string> GetBuildProductId() {
    return GetPref("BUILD_PRODUCT_ID");
}

void Refresh() {
    facts.emplace(ReadAsset());
}

}  // namespace framework::BuildEnv
