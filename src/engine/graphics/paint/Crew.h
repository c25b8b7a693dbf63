#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

// A few threads that sleep until they are given jobs. A job must not throw, and must not log.
// The threads start with the first job, so a crew that is never used costs nothing. One thread gives the orders.
// When it goes it waits for the jobs that have begun, and forgets the others.
class Crew {
public:
    // Fewer on a small machine, where one core is left to the caller; but never none.
    explicit Crew(int mostHelpers);
    ~Crew();

    // Returns at once. Jobs begin in the order in which they were posted.
    void Post(std::function<void()> job);
    // Calls `job` with each number below `count`, and returns when all are done. The caller works too.
    void Share(int count, const std::function<void(int)>& job);

private:
    void Help();

    int m_HelperCount;
    std::vector<std::thread> m_Helpers;
    std::mutex m_Mutex;
    std::condition_variable m_Changed;
    std::deque<std::function<void()>> m_Jobs;
    bool m_IsLeaving = false;
};

}  // namespace engine
