#pragma once

#include <exception>
#include <source_location>
#include <string_view>

#include "engine/core/Errors.h"

namespace profiles {

// From worst to best: several synchronisers together have the lowest of their states.
enum class SynchronizationState { Faulted = 0, None = 1, NonSynchronized = 2, Synchronized = 3 };

std::string_view ToString(SynchronizationState state);

// A failure that a synchroniser records instead of passing it on. The reason is its inner error.
class SynchronizationException : public engine::Error {
public:
    explicit SynchronizationException(SynchronizationState state, std::exception_ptr inner = {},
                                      std::source_location origin = std::source_location::current());

    // From which the failed work had started.
    SynchronizationState State() const { return m_State; }
    // Always of this plain kind.
    SynchronizationException Clone() const { return *this; }

    int RecoverAttempts = 0;

private:
    SynchronizationState m_State;
};

// The remote copy was written by a newer version of the game, so it is neither fetched nor replaced.
class OutdatedClientSynchronizationException : public SynchronizationException {
public:
    explicit OutdatedClientSynchronizationException(SynchronizationState state,
                                                    std::source_location origin = std::source_location::current())
        : SynchronizationException(state, {}, origin) {}
};

// A recorded SynchronizationException of any kind, or none. Copies stand for the same one.
class SynchronizationFault {
public:
    SynchronizationFault() = default;
    explicit SynchronizationFault(std::exception_ptr error);

    explicit operator bool() const { return m_Exception; }
    SynchronizationException* operator->() const { return m_Exception; }
    const std::exception_ptr& Error() const { return m_Error; }
    // The fault or an error inside it that is of that kind, or none.
    template <class Kind>
    const Kind* Find() const {
        return engine::FindError<Kind>(m_Error);
    }
    // The state to take the work up from: never Faulted, or a recovery would start itself again without end.
    SynchronizationState ResumeState() const;

private:
    std::exception_ptr m_Error;
    SynchronizationException* m_Exception = nullptr;
};

// The message of an error; empty for none.
std::string_view MessageOf(const std::exception_ptr& error);

}  // namespace profiles
