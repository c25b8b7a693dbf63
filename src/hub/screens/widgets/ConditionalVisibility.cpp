/*
 * Tests the conditions one by one with Holds and sets the object's active state from the joint
 * result and inverseCheck.
 */
#include "hub/screens/widgets/ConditionalVisibility.h"

#include <algorithm>

#include "engine/os/Platform.h"
#include "engine/scene/SceneObject.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/tokens/ILoginAccessController.h"

namespace hub {

using namespace engine;

namespace {

bool Holds(Condition condition) {
    switch (condition) {
    case Condition::IsLoggedIn: return !TovariFamilyManager::Instance()->LoginAccessController->CurrentUserIsStubUser();
    case Condition::IsAndroid: return kRunningPlatform == RuntimePlatform::Android;
    case Condition::None: break;
    }
    return true;
}

}  // namespace

bool ConditionalVisibility::ShouldBeVisible() const {
    // True for an empty list.
    return std::ranges::all_of(conditions, Holds);
}

void ConditionalVisibility::Start() {
    // If all hold and inverseCheck is set, true != true gives false, and the object is hidden.
    Object().SetActive(ShouldBeVisible() != inverseCheck);
}

}  // namespace hub
