#pragma once

#include <source_location>
#include <stdexcept>
#include <string>

namespace engine {

// The base of all our errors. It remembers where it was raised, so that the log can say so.
class Error : public std::runtime_error {
public:
    explicit Error(const std::string& message, std::source_location origin = std::source_location::current())
        : std::runtime_error(message), m_Origin(origin) {}

    const std::source_location& Origin() const { return m_Origin; }

private:
    std::source_location m_Origin;
};

// Declares a kind of error. An inherited constructor would name the declaration as the origin of every error.
#define ENGINE_ERROR_KIND(Kind, Base)                                                \
    class Kind : public Base {                                                       \
    public:                                                                          \
        explicit Kind(const std::string& message = #Kind,                            \
                      std::source_location origin = std::source_location::current()) \
            : Base(message, origin) {}                                               \
    }

ENGINE_ERROR_KIND(ArgumentError, Error);
ENGINE_ERROR_KIND(InvalidOperationError, Error);
ENGINE_ERROR_KIND(MissingKeyError, Error);
ENGINE_ERROR_KIND(MissingObjectError, Error);
ENGINE_ERROR_KIND(InvalidCastError, Error);
ENGINE_ERROR_KIND(FormatError, Error);
ENGINE_ERROR_KIND(IOError, Error);
ENGINE_ERROR_KIND(FileNotFoundError, IOError);
ENGINE_ERROR_KIND(FolderNotFoundError, IOError);

// Ends work that was cancelled. It is no failure and is never logged.
ENGINE_ERROR_KIND(OperationCancelled, Error);

}  // namespace engine
