#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/core/Guarded.h"
#include "engine/core/Subscription.h"
#include "engine/tasks/Owner.h"

namespace engine {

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
            if (slot->IsListening()) {
                return true;
            }
        }
        return false;
    }

    // For as long as the subscription is kept.
    Subscription Subscribe(Handler handler) {
        return Subscription([kept = std::weak_ptr(Enlist({std::move(handler)}))] {
            if (const auto slot = kept.lock()) slot->listening = false;
        });
    }

    // For as long as the owner lives.
    void Add(const Owner& owner, Handler handler) { Enlist({std::move(handler), owner.m_Life}); }

    void Clear() {
        for (const auto& slot : std::exchange(m_Slots, {})) {
            slot->listening = false;
        }
    }

    void operator()(Arguments... arguments) const {
        for (const auto& slot : std::vector(m_Slots)) {
            if (slot->IsListening()) {
                Guarded("an event handler", [&] { slot->handler(arguments...); });
            }
        }
    }

private:
    struct Slot {
        Handler handler;
        std::shared_ptr<const Owner::Life> owner{};
        bool listening = true;

        bool IsListening() const { return listening && !(owner && owner->over); }
    };

    std::shared_ptr<Slot> Enlist(Slot slot) {
        std::erase_if(m_Slots, [](const auto& each) { return !each->IsListening(); });
        return m_Slots.emplace_back(std::make_shared<Slot>(std::move(slot)));
    }

    std::vector<std::shared_ptr<Slot>> m_Slots;
};

}  // namespace engine
