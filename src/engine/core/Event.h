#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/core/Guarded.h"

namespace engine {

// Keeps a handler on its event, and takes it off when it is destroyed or assigned. It may outlive the event.
class [[nodiscard]] Subscription {
public:
    Subscription() = default;
    explicit Subscription(std::weak_ptr<bool> listening) : m_Listening(std::move(listening)) {}
    Subscription(Subscription&&) noexcept = default;
    Subscription& operator=(Subscription&& other) noexcept {
        Cancel();
        m_Listening = std::move(other.m_Listening);
        return *this;
    }
    ~Subscription() { Cancel(); }

    void Cancel() {
        if (const auto listening = std::exchange(m_Listening, {}).lock()) {
            *listening = false;
        }
    }

private:
    std::weak_ptr<bool> m_Listening;
};

// A list of handlers, called in the order in which they came. A handler may change the list or destroy the event:
// one that is added waits for the next time, one that is removed is not called any more.
// An error that leaves a handler is logged, and the others still run.
template <class... Arguments>
class Event {
public:
    using Handler = std::function<void(Arguments...)>;

    Event() = default;
    Event(Event&&) noexcept = default;
    Event& operator=(Event&& other) noexcept {
        Clear();
        m_Slots = std::exchange(other.m_Slots, {});
        return *this;
    }
    ~Event() { Clear(); }

    bool HasHandlers() const {
        for (const auto& slot : m_Slots) {
            if (slot->listening) {
                return true;
            }
        }
        return false;
    }

    // For as long as the subscription is kept.
    Subscription Subscribe(Handler handler) {
        Add(std::move(handler));
        return Subscription(std::shared_ptr<bool>(m_Slots.back(), &m_Slots.back()->listening));
    }

    // For as long as the event lives.
    void Add(Handler handler) {
        std::erase_if(m_Slots, [](const auto& slot) { return !slot->listening; });
        m_Slots.push_back(std::make_shared<Slot>(Slot{std::move(handler)}));
    }

    void Clear() {
        for (const auto& slot : std::exchange(m_Slots, {})) {
            slot->listening = false;
        }
    }

    void operator()(Arguments... arguments) const {
        for (const auto& slot : std::vector(m_Slots)) {
            if (slot->listening) {
                Guarded("an event handler", [&] { slot->handler(arguments...); });
            }
        }
    }

private:
    struct Slot {
        Handler handler;
        bool listening = true;
    };

    std::vector<std::shared_ptr<Slot>> m_Slots;
};

}  // namespace engine
