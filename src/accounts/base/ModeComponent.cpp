/*
 * Whichever mode component is refreshed gathers the votes of all those on its object, itself
 * included, and applies its own rule to them.
 */
#include "accounts/base/ModeComponent.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"

namespace accounts {

void ModeComponent::Refresh() {
    const std::vector<ModeComponent*> all = Object().GetComponents<ModeComponent>();
    Object().SetActive(shouldFulfillAllConditions ? std::ranges::all_of(all, &ModeComponent::ShouldBeActive)
                                                  : std::ranges::any_of(all, &ModeComponent::ShouldBeActive));
}

}  // namespace accounts
