#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace hub {

enum class Condition { None, IsLoggedIn, IsAndroid };

// Switches its object on or off by whether all conditions hold, once, when it starts. "IsLoggedIn" only fails for a
// family without an account. For products whose menus differ so; ours doesn't have such menus, and its settings page
// uses the one in settings/.
class ConditionalVisibility : public engine::Component {
public:
    explicit ConditionalVisibility(std::vector<Condition> allOf = {}, bool inverse = false)
        : conditions(std::move(allOf)), inverseCheck(inverse) {}

    bool ShouldBeVisible() const;

    std::vector<Condition> conditions;
    // Shows the object when a condition fails.
    bool inverseCheck;

private:
    void Start() override;
};

}  // namespace hub
