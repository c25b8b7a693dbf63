#pragma once

#include <exception>
#include <optional>
#include <vector>

#include "engine/tasks/Combine.h"

namespace profiles {

// How a task has ended. A cancellation counts as an exception.
template <class T>
struct ResultOrException {
    bool IsSuccess() const { return !Exception; }

    std::optional<T> Result;
    std::exception_ptr Exception;
};

template <class T>
engine::Task<ResultOrException<T>> WrapResultOrException(engine::Task<T> task) {
    try {
        co_return ResultOrException<T>{.Result = co_await task};
    } catch (...) {
        co_return ResultOrException<T>{.Exception = std::current_exception()};
    }
}

// Lets every task end, and never fails.
template <class T>
engine::Task<std::vector<ResultOrException<T>>> WhenAllOrException(std::vector<engine::Task<T>> tasks) {
    std::vector<ResultOrException<T>> outcomes;
    for (const engine::Task<T>& task : tasks) outcomes.push_back(co_await WrapResultOrException(task));
    co_return outcomes;
}

}  // namespace profiles
