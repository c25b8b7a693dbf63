/*
 * Ends what belongs to an owner: the flag first, so guarded handlers stay silent, then the token,
 * the subscriptions and the waiting tasks.
 */
#include "engine/tasks/Owner.h"

#include <algorithm>
#include <ranges>

#include "engine/tasks/TaskState.h"

namespace engine {

void Owner::Keep(Subscription subscription) const {
    if (!HasEnded()) m_Life->kept.Add(std::move(subscription));
}

void Owner::End() {
    // Anything that is called from here may destroy this owner.
    const std::shared_ptr<Life> life = m_Life;
    life->over = true;
    life->cancellation.Cancel();
    life->kept.Clear();
    while (true) {
        const auto youngestFirst = std::views::reverse(life->tasks);
        // Searched afresh each round, since dropping one task may change the list.
        const auto waiting = std::ranges::find_if(youngestFirst, &LiveCoroutine::IsWaiting);
        if (waiting == youngestFirst.end()) return;
        (*waiting)->Drop();
    }
}

}  // namespace engine
