#pragma once

#include <chrono>
#include <future>
#include <type_traits>
#include <utility>

#include "engine/graphics/Display.h"
#include "engine/tasks/Waits.h"

namespace engine {

// Has the work done on another thread, and goes on with its answer or its error. The work takes values, and touches
// nothing of the game's, nor the log. Whoever drops the task waits for the work, so it had better be short. Without a
// window the frame waits, to be always the same.
template <class Work, class Answer = std::invoke_result_t<Work>>
[[nodiscard]] Task<Answer> Beside(Work work) {
    std::future<Answer> answer = std::async(std::launch::async, std::move(work));
    if (!Display::HasWindow()) answer.wait();
    co_await WaitUntil([&answer] { return answer.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
    co_return answer.get();
}

}  // namespace engine
