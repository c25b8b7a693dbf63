#include "hub/core/ScreenController.h"

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Waits.h"
#include "hub/core/TovariFamilyManager.h"

namespace hub {

using namespace engine;

ScreenController::Completions ScreenController::Launch(TovariFamilyManager& manager,
                                                       ScreenLaunchDataPtr screenLaunchData) {
    return Completions::Create([controller = Ref(this), &manager, screenLaunchData](auto observer) {
        if (!controller) throw MissingObjectError("The screen has gone");
        controller->Manager = &manager;
        controller->Observer = observer;
        if (controller->spinnerView) controller->spinnerView->SetVisible(true);
        const auto wanted = std::make_shared<CancellationSource>();
        controller->LaunchLater(screenLaunchData, wanted->Token());
        return Subscription([wanted] { wanted->Cancel(); });
    });
}

Task<> ScreenController::LaunchLater(ScreenLaunchDataPtr screenLaunchData, CancellationToken token) {
    co_await Delay(delay, token);
    Log::Info(TypeName(typeid(*this)) + " launched");
    if (screen) screen->SetVisible(true);
    Launch(screenLaunchData);
}

hub::Session& ScreenController::Session() const {
    return *Manager->Session;
}

framework::IAnalytics* ScreenController::Analytics() const {
    return Manager->Analytics.get();
}

void ScreenController::Complete(ScreenCompletionPtr completeStatus) {
    Log::Info(TypeName(typeid(*this)) + " complete");
    if (spinnerView) {
        spinnerView->SetVisible(false);
        spinnerView->Object().SetActive(false);
    }
    if (screen) screen->SetVisible(false);
    // A copy, since whoever hears it may launch the screen again.
    const auto observer = Observer;
    if (!observer) return;
    observer->Next(completeStatus ? completeStatus : std::make_shared<ScreenCompletionDefault>());
    observer->Complete();
}

void ScreenController::Error(std::exception_ptr exception) {
    Log::Exception(exception, TypeName(typeid(*this)));
    const auto observer = Observer;
    if (observer) observer->Fail(exception);
}

}  // namespace hub
