#pragma once

#include <exception>
#include <source_location>
#include <stdexcept>
#include <string>
#include <utility>

namespace engine {

// The base of all our errors. It remembers where it was raised, so that the log can say so.
class Error : public std::runtime_error {
public:
    explicit Error(const std::string& message, std::source_location origin = std::source_location::current())
        : std::runtime_error(message), m_Origin(origin) {}
    Error(const std::string& message, std::exception_ptr inner,
          std::source_location origin = std::source_location::current())
        : std::runtime_error(message), m_Inner(std::move(inner)), m_Origin(origin) {}

    // The error that led to this one, or none.
    const std::exception_ptr& Inner() const { return m_Inner; }
    const std::source_location& Origin() const { return m_Origin; }

private:
    std::exception_ptr m_Inner;
    std::source_location m_Origin;
};

// Declares a kind of error. An inherited constructor would name the declaration as the origin of every error.
#define ENGINE_ERROR_KIND(Kind, Base)                                                \
    class Kind : public Base {                                                       \
    public:                                                                          \
        explicit Kind(const std::string& message = #Kind,                            \
                      std::source_location origin = std::source_location::current()) \
            : Base(message, origin) {}                                               \
        Kind(const std::string& message, std::exception_ptr inner,                   \
             std::source_location origin = std::source_location::current())          \
            : Base(message, std::move(inner), origin) {}                             \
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
ENGINE_ERROR_KIND(TimeoutError, Error);

// Ends work that was cancelled. It is no failure: `catch (const Error&)` lets it through, and it is never logged.
class OperationCancelled : public std::exception {
public:
    const char* what() const noexcept override { return "The operation was cancelled"; }
};

// For a function that takes an error as it would be thrown, or as it was caught.
template <class Failure>
std::exception_ptr AsExceptionPtr(Failure failure) {
    return std::make_exception_ptr(std::move(failure));
}
inline std::exception_ptr AsExceptionPtr(std::exception_ptr failure) {
    return failure;
}

// The error itself if it is of that kind, else none. It lives as long as `error` does.
template <class Kind>
const Kind* ErrorAs(const std::exception_ptr& error) {
    try {
        if (error) std::rethrow_exception(error);
    } catch (const Kind& found) {
        return &found;
    } catch (...) {
    }
    return nullptr;
}

// The same for the error and those inside it, at any depth, outermost first.
template <class Kind>
const Kind* FindError(const std::exception_ptr& error) {
    if (const Kind* found = ErrorAs<Kind>(error)) return found;
    const Error* outer = ErrorAs<Error>(error);
    return outer ? FindError<Kind>(outer->Inner()) : nullptr;
}

}  // namespace engine
