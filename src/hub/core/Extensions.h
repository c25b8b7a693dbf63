#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <utility>

#include "engine/core/Errors.h"
#include "engine/core/Random.h"
#include "engine/core/Unicode.h"
#include "engine/tasks/Task.h"

namespace hub {

namespace ListExtensions {

// Of an empty list, an ArgumentError.
template <class List>
auto& GetRandomElement(List& list) {
    if (list.empty()) throw engine::ArgumentError("An empty list has no element");
    return list[engine::Random::Range(0, static_cast<int>(list.size()))];
}

template <class List>
void Shuffle(List& list) {
    for (int left = static_cast<int>(list.size()); left > 1; left--) {
        std::swap(list[engine::Random::Range(0, left)], list[left - 1]);
    }
}

}  // namespace ListExtensions

namespace StringExtensions {

// Counted in units of UTF-16. A longer text ends in "…", and never in half a letter.
inline std::string Truncate(std::string_view value, int maxChars) {
    if (engine::Unicode::Utf16Length(value) <= maxChars) return std::string(value);
    return std::string(engine::Unicode::Utf16Prefix(value, maxChars)) + "…";
}

}  // namespace StringExtensions

namespace AsyncTaskHelper {

// For an event, which awaits nobody: each call starts a task that runs on by itself.
template <class T>
std::function<void(T)> Action(std::function<engine::Task<>(T)> function) {
    return [function = std::move(function)](T argument) { function(std::move(argument)); };
}

}  // namespace AsyncTaskHelper
}  // namespace hub
