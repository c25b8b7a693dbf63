#pragma once

#include <concepts>
#include <exception>
#include <utility>
#include <variant>

namespace framework {

// What an operation answers when failing is an ordinary outcome: a value or an error, and Match is the only way in,
// so no caller can forget the failure. Use std::monostate for "no value", and std::exception_ptr, the default,
// where errors of several kinds must keep their kind.
template <class T, class TE = std::exception_ptr>
requires std::derived_from<TE, std::exception> || std::same_as<TE, std::exception_ptr>
class Result {
public:
    Result(T value) : m_Outcome(std::in_place_index<0>, std::move(value)) {}
    Result(TE error) : m_Outcome(std::in_place_index<1>, std::move(error)) {}

    static Result Success(T value) { return Result(std::move(value)); }
    static Result Error(TE error) { return Result(std::move(error)); }

    // Calls exactly one of the two, and answers what it answers.
    template <class OnSuccess, class OnFailure>
    auto Match(OnSuccess&& success, OnFailure&& failure) const {
        return m_Outcome.index() == 0 ? success(std::get<0>(m_Outcome)) : failure(std::get<1>(m_Outcome));
    }

private:
    std::variant<T, TE> m_Outcome;
};

}  // namespace framework
