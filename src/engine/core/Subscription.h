#pragma once

#include <functional>
#include <utility>
#include <vector>

namespace engine {

// Keeps something going, such as a handler on its event, and ends it when it is cancelled, destroyed or assigned.
// It may outlive what it listens to. One that was made without a function keeps nothing.
class [[nodiscard]] Subscription {
public:
    Subscription() = default;
    // `onEnd` runs once, and must not throw.
    explicit Subscription(std::function<void()> onEnd) : m_OnEnd(std::move(onEnd)) {}
    Subscription(Subscription&& other) noexcept : m_OnEnd(std::exchange(other.m_OnEnd, {})) {}
    Subscription& operator=(Subscription&& other) noexcept {
        const Subscription replaced(std::exchange(m_OnEnd, std::exchange(other.m_OnEnd, {})));
        return *this;
    }
    ~Subscription() { Cancel(); }

    explicit operator bool() const { return m_OnEnd != nullptr; }

    void Cancel() {
        if (const auto onEnd = std::exchange(m_OnEnd, {})) onEnd();
    }

private:
    std::function<void()> m_OnEnd;
};

// Subscriptions that end together, youngest first. The set can be filled again afterwards.
class Subscriptions {
public:
    Subscriptions() = default;
    Subscriptions(const Subscriptions&) = delete;
    Subscriptions& operator=(const Subscriptions&) = delete;
    ~Subscriptions() { Clear(); }

    void Add(Subscription subscription) { m_Kept.push_back(std::move(subscription)); }
    void Clear() {
        for (auto ending = std::exchange(m_Kept, {}); !ending.empty();) ending.pop_back();
    }

private:
    std::vector<Subscription> m_Kept;
};

}  // namespace engine
