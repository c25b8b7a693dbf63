#include "accounts/install/SceneCover.h"

#include "accounts/base/Scenery.h"
#include "engine/canvas/Canvas.h"
#include "framework/scenes/ViewTransitioner.h"
#include "framework/views/CanvasGroupViewAnimator.h"

namespace accounts {

using namespace engine;
using namespace engine::ui;
using framework::View;

namespace {

void BuildCover(SceneObject& object) {
    const auto bringToFront = [](Canvas& canvas) { canvas.SetDepth(depth::kHostTransition); };
    Mount(Embed<View>("Cover", View::Starts::Hidden)
              .With<Canvas>(depth::kHostTransition)
              .With<framework::CanvasGroupViewAnimator>(0.3f)
              .Add({Island().Set<Canvas>(bringToFront)}),
          object);
    object.AddComponent<framework::ViewTransitioner>();
}

}  // namespace

framework::SceneTransitioner::Settings SceneCover() {
    return {.templateObject = BuildCover};
}

}  // namespace accounts
