#pragma once

#include <cstdlib>
#include <string>

#include "engine/core/Errors.h"

namespace test {

// Where tools/peers/run has put the address or the key of a real server.
inline std::string FromEnvironment(const std::string& name) {
    const char* const value = std::getenv(name.c_str());
    if (!value) throw engine::InvalidOperationError(name + " is not set: these tests run through ./test --peers");
    return value;
}

}  // namespace test
