#include "hub/core/DeepLinkParameters.h"

#include <algorithm>

#include "engine/core/Strings.h"
#include "framework/core/BuildEnv.h"

namespace hub {
namespace {

using namespace engine;

// Wherever it stands: whoever reads a parameter takes its name for found even inside another's.
bool TakeOut(std::string& link, std::string_view name) {
    const std::size_t found = ToLower(link).find(ToLower(name) + "=");
    if (found == link.npos) return false;
    const std::size_t end = link.find_first_of("=?&#", found + name.size() + 1);
    link.erase(found, end == link.npos ? end : end - found);
    return true;
}

}  // namespace

std::string DeepLinkParameters::WithoutTestParameters(std::string link) {
    if (Contains(ToLower(framework::BuildEnv::GetBuildProductId().value_or("")), "dev")) return link;
    // What is left may read as one of them.
    while (TakeOut(link, TestDomain) || TakeOut(link, DeleteSharedLoginData) || TakeOut(link, DeleteDeviceSecret)) {
    }
    return link;
}

}  // namespace hub
