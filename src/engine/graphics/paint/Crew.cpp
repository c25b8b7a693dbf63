#include "engine/graphics/paint/Crew.h"

#include <algorithm>
#include <atomic>
#include <latch>
#include <memory>
#include <utility>

namespace engine {

Crew::Crew(int mostHelpers)
    : m_HelperCount(std::clamp(static_cast<int>(std::thread::hardware_concurrency()) - 1, 1, mostHelpers)) {}

Crew::~Crew() {
    {
        const std::lock_guard lock(m_Mutex);
        m_IsLeaving = true;
    }
    m_Changed.notify_all();
    for (std::thread& helper : m_Helpers) helper.join();
}

void Crew::Post(std::function<void()> job) {
    while (std::ssize(m_Helpers) < m_HelperCount) m_Helpers.emplace_back(&Crew::Help, this);
    {
        const std::lock_guard lock(m_Mutex);
        m_Jobs.push_back(std::move(job));
    }
    m_Changed.notify_one();
}

void Crew::Share(int count, const std::function<void(int)>& job) {
    struct Progress {
        explicit Progress(int count) : undone(count) {}
        std::atomic<int> next = 0;
        std::latch undone;
    };
    // Nobody waits for a helper that wakes too late: it finds no number left, and so never looks at `job`.
    const auto progress = std::make_shared<Progress>(count);
    const auto work = [progress, count, &job] {
        for (int index = 0; (index = progress->next++) < count; progress->undone.count_down()) job(index);
    };
    for (int helper = 0; helper < std::min(m_HelperCount, count - 1); ++helper) Post(work);
    work();
    progress->undone.wait();
}

void Crew::Help() {
    while (true) {
        std::unique_lock lock(m_Mutex);
        m_Changed.wait(lock, [this] { return m_IsLeaving || !m_Jobs.empty(); });
        if (m_IsLeaving) return;
        const std::function<void()> job = std::move(m_Jobs.front());
        m_Jobs.pop_front();
        lock.unlock();
        job();
    }
}

}  // namespace engine
