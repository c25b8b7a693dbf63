#pragma once

#include <algorithm>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "hub/core/BackendSettings.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/tokens/ILoginAccessController.h"

// The settings page's own. What other menus would take, with other conditions, is in widgets/.
namespace hub::settings {

enum class Condition { None, IsLoggedIn, HasServers };

// Switches its object on or off by whether all conditions hold, once, when it starts. A login or a logout loads the
// page anew.
class ConditionalVisibility : public engine::Component {
public:
    ConditionalVisibility(std::vector<Condition> allOf, bool inverse)
        : condition(std::move(allOf)), inverseCheck(inverse) {}

    bool ShouldBeVisible() const { return std::ranges::all_of(condition, Holds); }

    std::vector<Condition> condition;
    // Shows the object when a condition fails.
    bool inverseCheck;

private:
    static bool Holds(Condition each) {
        const TovariFamilyManager& manager = *TovariFamilyManager::Instance();
        switch (each) {
        case Condition::IsLoggedIn: return !manager.LoginAccessController->CurrentUserIsStubUser();
        case Condition::HasServers: return manager.BackendSettings().backendEnvironment != BackendEnvironment::stub;
        case Condition::None: break;
        }
        return true;
    }

    void Start() override { Object().SetActive(ShouldBeVisible() != inverseCheck); }
};

}  // namespace hub::settings
