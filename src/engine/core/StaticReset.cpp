#include "engine/core/StaticReset.h"

#include <vector>

namespace engine {
namespace {

std::vector<void (*)()>& Resets() {
    static std::vector<void (*)()> resets;
    return resets;
}

}  // namespace

StaticReset::StaticReset(void (*reset)()) {
    Resets().push_back(reset);
}

void StaticReset::RunAll() {
    for (const auto reset : Resets()) {
        reset();
    }
}

}  // namespace engine
