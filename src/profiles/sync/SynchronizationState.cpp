#include "profiles/sync/SynchronizationState.h"

#include <fmt/core.h>

namespace profiles {

using namespace engine;
using enum SynchronizationState;

std::string_view ToString(SynchronizationState state) {
    switch (state) {
    case Faulted: return "Faulted";
    case None: return "None";
    case NonSynchronized: return "NonSynchronized";
    case Synchronized: return "Synchronized";
    }
    throw ArgumentError(fmt::format("state is out of range: {}", static_cast<int>(state)));
}

SynchronizationException::SynchronizationException(SynchronizationState state, std::exception_ptr inner,
                                                   std::source_location origin)
    : Error(fmt::format("A problem occurred while synchronizing state {}", ToString(state)), std::move(inner), origin),
      m_State(state) {}

SynchronizationFault::SynchronizationFault(std::exception_ptr error)
    : m_Error(std::move(error)),
      m_Exception(const_cast<SynchronizationException*>(ErrorAs<SynchronizationException>(m_Error))) {}

SynchronizationState SynchronizationFault::ResumeState() const {
    return m_Exception && m_Exception->State() != Faulted ? m_Exception->State() : None;
}

std::string_view MessageOf(const std::exception_ptr& error) {
    const auto* const found = ErrorAs<std::exception>(error);
    return found ? found->what() : "";
}

}  // namespace profiles
