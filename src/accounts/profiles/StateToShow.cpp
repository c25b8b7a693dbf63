/*
 * Reduces the states of synchronisers to the one worth showing.
 */
#include "accounts/profiles/StateToShow.h"

namespace accounts {

using namespace profiles;
using enum SynchronizationState;

SynchronizationState StateToShow(const ISynchronizer<>& synchronizer) {
    const SynchronizationState state = synchronizer.State();
    return state == Faulted && synchronizer.IsSynchronizing() ? None : state;
}

SynchronizationState StateToShow(const ISynchronizerManager<IProfile>& synchronizers) {
    SynchronizationState worst = Synchronized;
    // The smallest enum value counts as the worst, so the order of the enumerators matters. With
    // no synchronisers the answer is Synchronized.
    for (const auto& synchronizer : synchronizers.Synchronizers()) worst = std::min(worst, StateToShow(*synchronizer));
    return worst;
}

}  // namespace accounts
