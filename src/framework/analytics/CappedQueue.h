#pragma once

#include <algorithm>
#include <deque>
#include <utility>

#include "engine/core/Event.h"

namespace framework {

// First in, first out. When it is full, the oldest item makes room.
template <class T>
class CappedQueue {
public:
    // It has room for one at least.
    explicit CappedQueue(int capacity) : m_Capacity(std::max(capacity, 1)) {}
    // Of more items than that, it takes the first.
    CappedQueue(int capacity, const auto& items) : CappedQueue(capacity) {
        for (const T& item : items) {
            if (Count() < m_Capacity) m_Items.push_back(item);
        }
    }

    const std::deque<T>& Items() const { return m_Items; }
    int Count() const { return static_cast<int>(m_Items.size()); }

    void Enqueue(T item) {
        if (Count() >= m_Capacity) OnCapacityReached();
        while (Count() >= m_Capacity) Dequeue(1);
        m_Items.push_back(std::move(item));
    }
    void AddRange(const auto& items) {
        for (const T& item : items) Enqueue(item);
    }
    void Dequeue(int amount) { m_Items.erase(m_Items.begin(), m_Items.begin() + std::clamp(amount, 0, Count())); }

    // Before an item is dropped. A handler that makes room saves it.
    engine::Event<> OnCapacityReached;

private:
    int m_Capacity;
    std::deque<T> m_Items;
};

}  // namespace framework
