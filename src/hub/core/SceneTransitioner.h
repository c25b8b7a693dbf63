#pragma once

#include <functional>

#include "engine/scene/Component.h"
#include "framework/core/Commands.h"
#include "framework/views/View.h"

namespace hub {

// Covers one change of scene with a spinner, and then goes. Two of them run side by side.
// A load that fails is logged, and the cover goes all the same.
class SceneTransitioner : public engine::Component {
public:
    using Load = std::function<engine::Task<>(engine::CancellationToken, framework::Progress)>;
    using LoadOperation = std::function<engine::Task<>()>;

    static constexpr char kTemplate[] = "SceneTransitioner";

    // Both return at once, and the work begins when the spinner shows. `pause` is in seconds, after the work.
    static void Start(Load task, engine::CancellationToken cancellationToken, framework::Progress progress, float pause,
                      bool useGenericAnimation);
    static void Start(LoadOperation loadOperation, float pause, bool useGenericAnimation);

    // Of the template. The spinner starts hidden, below the part that is only there for the generic animation.
    engine::Ref<framework::View> spinnerScreen;
};

namespace SceneExtensions {

// Whether the hub drives the scene, so that the game has nothing to pause there. Not every scene of the hub is one.
bool IsTovariFamilyScene(const engine::Scene& scene);

}  // namespace SceneExtensions
}  // namespace hub
