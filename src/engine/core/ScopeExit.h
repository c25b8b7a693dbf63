#pragma once

#include <utility>

namespace engine {

// Runs a function when the scope is left, also by an error.
template <class Function>
class [[nodiscard]] ScopeExit {
public:
    explicit ScopeExit(Function function) : m_Function(std::move(function)) {}
    ScopeExit(const ScopeExit&) = delete;
    ScopeExit& operator=(const ScopeExit&) = delete;
    ~ScopeExit() { m_Function(); }

private:
    Function m_Function;
};

}  // namespace engine
