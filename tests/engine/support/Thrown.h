#pragma once

#include <stdexcept>

namespace test {

// The error that `action` throws, to be looked at. Without one of that kind, the test ends and fails.
template <class Kind>
Kind Thrown(auto action) {
    try {
        action();
    } catch (const Kind& error) {
        return error;
    }
    throw std::logic_error("Nothing was thrown");
}

}  // namespace test
