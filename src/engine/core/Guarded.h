#pragma once

#include <string_view>

namespace engine {

// For a catch block: logs the error that is being handled, unless it is a cancellation.
void LogCurrentError(std::string_view during);

// The edge at which errors stop: runs `work`, logs what it throws, and answers whether it came through.
template <class Work>
bool Guarded(std::string_view during, Work&& work) {
    try {
        work();
        return true;
    } catch (...) {
        LogCurrentError(during);
        return false;
    }
}

}  // namespace engine
