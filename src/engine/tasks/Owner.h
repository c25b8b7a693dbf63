#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "engine/core/Subscription.h"
#include "engine/tasks/Cancellation.h"

namespace engine {

class LiveCoroutine;

// Whatever runs later belongs to an owner, and ends with it: its tasks, its listeners, its token.
// Every component is one, and a service derives from it; the scene or the container calls End while the object is
// still whole. An owner that is held by hand calls End first in its destructor. An interface never derives from it.
class Owner {
public:
    Owner() = default;
    Owner(const Owner&) = delete;
    Owner& operator=(const Owner&) = delete;
    ~Owner() { End(); }

    bool HasEnded() const { return m_Life->over; }
    // Cancelled by End. Hand it to work that should be aborted then, such as a request.
    CancellationToken Token() const { return m_Life->cancellation.Token(); }
    // A callback that does nothing once this owner has ended.
    template <class Handler>
    auto WhileAlive(Handler handler) const {
        return [life = m_Life, handler = std::move(handler)](auto&&... arguments) mutable {
            if (!life->over) handler(std::forward<decltype(arguments)>(arguments)...);
        };
    }

    // Until this owner ends.
    void Keep(Subscription subscription) const;
    // Destroys the waiting tasks, youngest first: destructors of their locals run, no catch block does, and whoever
    // waits for them from outside gets OperationCancelled. A task that is running just now, or is started later,
    // goes as far as its next co_await.
    void End();

protected:
    // The first half of End, which calls nobody: from now on no task goes on and no listener hears anything.
    void Silence() { m_Life->over = true; }

private:
    friend class Container;
    friend class LiveCoroutine;
    template <class...>
    friend class Event;

    // Outlasts the owner, for those who must ask whether it is still there.
    struct Life {
        bool over = false;
        CancellationSource cancellation;
        Subscriptions kept;
        std::vector<LiveCoroutine*> tasks;  // Oldest first.
    };

    std::shared_ptr<Life> m_Life = std::make_shared<Life>();
};

}  // namespace engine
