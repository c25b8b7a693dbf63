#pragma once

#include <nlohmann/json_fwd.hpp>

namespace engine {

// A JSON value whose objects keep their keys in order. Headers include this file; Json.h is slow to compile.
using Json = nlohmann::ordered_json;

}  // namespace engine
