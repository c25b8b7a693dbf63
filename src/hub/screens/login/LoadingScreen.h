#pragma once

#include <vector>

#include "framework/views/View.h"
#include "hub/core/ScreenController.h"

namespace hub {

// Says that the login menu is at work, while no other screen of it shows.
class LoadingScreenView final : public framework::View {
public:
    LoadingScreenView() : View(Starts::Hidden) {}

    engine::ui::Node Tree() override;

    std::vector<engine::Ref<framework::View>> others;

private:
    void Update() override;

    engine::Ref<engine::SceneObject> spinner;
};

// It only shows and goes.
class LoadingScreenViewController final : public ScreenControllerOf<LoadingScreenView> {
private:
    void Launch(const ScreenLaunchDataPtr&) override {}
};

}  // namespace hub
