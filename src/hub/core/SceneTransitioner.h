#pragma once

#include <functional>

#include "engine/scene/Component.h"
#include "framework/core/Commands.h"
#include "framework/views/View.h"

namespace engine {
class Scene;
}

namespace hub {

// Covers one change of scene with a spinner that takes every touch, and then goes, whatever has become of the change.
// It is made anew each time, and two of them run side by side.
class SceneTransitioner : public engine::Component {
public:
    using Load = std::function<engine::Task<>(engine::CancellationToken, framework::Progress)>;
    using LoadOperation = std::function<engine::Task<>()>;

    static constexpr char kTemplate[] = "SceneTransitioner";

    // Both answer the outcome of the load, which begins when the spinner shows, and outlive their caller. A failure
    // that nobody awaits is logged. `pause` is in seconds, between the load and the end of the spinner.
    static engine::Task<> Start(Load task, engine::CancellationToken cancellationToken, framework::Progress progress,
                                float pause, bool useGenericAnimation);
    static engine::Task<> Start(LoadOperation loadOperation, float pause, bool useGenericAnimation);

    // Of the template. Its parent is only switched on for the generic animation.
    engine::Ref<framework::View> spinnerScreen;

private:
    struct Transition {
        Load task;
        engine::CancellationToken cancellationToken;
        framework::Progress progress;
        float pause;
        bool useGenericAnimation;
        engine::TaskCompletionSource<> outcome;
    };

    void OnCreate() override { spinnerScreen->Initialize(false); }
    engine::Task<> Play(Transition transition);
};

namespace SceneExtensions {

// Whether the scene belongs to the hub's start and its menus, so that the game has nothing to pause there.
// The launchpad and others of the hub's screens are not among them.
bool IsTovariFamilyScene(const engine::Scene& scene);

}  // namespace SceneExtensions
}  // namespace hub
