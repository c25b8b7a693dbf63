#include "hub/core/SceneTransitioner.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/PointerArea.h"
#include "engine/core/Errors.h"
#include "engine/core/ScopeExit.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Waits.h"
#include "framework/kit/Kit.h"
#include "framework/views/Spinner.h"
#include "hub/core/Scenery.h"

namespace hub {
namespace {

using namespace engine;
using namespace framework::kit;

constexpr std::array<std::string_view, 6> kTovariFamilyScenes{
    "TovariFamilyIntro",   "TovariFamilyGameMenu",  "TovariFamilyQuickGameMenu",
    "TovariFamilyAppsHub", "TovariFamilyLoginMenu", "TovariFamilyTestConfiguration"};

// What shows while a scene of the hub is loaded.
class TransitionScreen final : public framework::View {
public:
    TransitionScreen() : View(Starts::Hidden) {}

    // clang-format off
    Node Tree() override {
        return ScreenLayer("SpinnerScreen", {
            Seascape({.wide = 70, .upright = 40}, {
                Icon("Sun", "Hub/Sun").Size(400, 400).At(kCenter, {0, 10})
                    .Or(Upright().Offset({0, 20}).Size(300, 300)),
            }),
            Embed<framework::Spinner>("Ring").Size(112, 112).At(kCenter, {0, 40})
                .Or(Upright().Offset({0, 46}).Size(96, 96)),
        }).Set<Canvas>([](Canvas& canvas) { canvas.SetDepth(depth::kHostTransition); });
    }
    // clang-format on
};

// A second tap must not start anything again, and the spinner only begins to fade in with the next frame.
Node Shield() {
    return Layer("Shield", depth::kHostTransition, {Stack("Area").Fill().With<PointerArea>()});
}

void Build(SceneObject& object) {
    auto& transitioner = object.AddComponent<SceneTransitioner>();
    SceneObject& genericAnimation = object.CreateChild("GenericAnimation");
    Mount(Shield(), genericAnimation);
    Mount(Embed<TransitionScreen>("Spinner").Into(transitioner.spinnerScreen), genericAnimation);
}

const ObjectTemplate entry{SceneTransitioner::kTemplate, Build};

}  // namespace

Task<> SceneTransitioner::Start(Load task, CancellationToken cancellationToken, framework::Progress progress,
                                float pause, bool useGenericAnimation) {
    SceneObject* const object = ObjectTemplate::Instantiate(kTemplate);
    auto& transitioner = *object->GetComponent<SceneTransitioner>();
    transitioner.spinnerScreen->Object().Parent()->SetActive(useGenericAnimation);
    object->KeepAcrossScenes();
    const TaskCompletionSource<> outcome;
    transitioner.Play(
        {std::move(task), std::move(cancellationToken), std::move(progress), pause, useGenericAnimation, outcome});
    return outcome.GetTask();
}

Task<> SceneTransitioner::Start(LoadOperation loadOperation, float pause, bool useGenericAnimation) {
    const auto load = [loadOperation](CancellationToken, framework::Progress) { return loadOperation(); };
    return Start(load, {}, {}, pause, useGenericAnimation);
}

Task<> SceneTransitioner::Play(Transition transition) {
    constexpr float kShowSeconds = 0.35f;
    constexpr float kHideSeconds = 0.3f;
    const ScopeExit gone([&] {
        transition.outcome.SetCancelled();
        Object().Destroy();
    });
    // Ends with this task, and so with the object too.
    const CancellationSource wanted(transition.cancellationToken);
    if (transition.useGenericAnimation) {
        spinnerScreen->SetVisible(true);
        co_await Delay(kShowSeconds, wanted.Token());
    }
    try {
        co_await transition.task(wanted.Token(), transition.progress);
        transition.outcome.SetResult();
    } catch (...) {
        transition.outcome.SetError(std::current_exception());
    }
    co_await Delay(transition.pause, wanted.Token());
    if (transition.useGenericAnimation) {
        spinnerScreen->SetVisible(false);
        co_await Delay(kHideSeconds, wanted.Token());
    }
}

bool SceneExtensions::IsTovariFamilyScene(const Scene& scene) {
    return std::ranges::count(kTovariFamilyScenes, scene.Name()) > 0;
}

}  // namespace hub
