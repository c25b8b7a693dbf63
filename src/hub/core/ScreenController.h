#pragma once

#include <exception>
#include <memory>
#include <optional>

#include "engine/scene/Component.h"
#include "engine/tasks/Stream.h"
#include "framework/views/View.h"

namespace framework {
class IAnalytics;
}

namespace hub {

class Session;
class TovariFamilyManager;

// What a screen is started with. Each screen that needs something derives its own.
class ScreenLaunchData {
public:
    virtual ~ScreenLaunchData() = default;
};
using ScreenLaunchDataPtr = std::shared_ptr<const ScreenLaunchData>;

// What a screen answers.
class ScreenCompletionDefault {
public:
    virtual ~ScreenCompletionDefault() = default;
};
using ScreenCompletionPtr = std::shared_ptr<const ScreenCompletionDefault>;

// A screen of the hub that somebody starts and that answers once. Nothing happens before somebody listens to the
// stream that Launch answers; letting go before the screen has started keeps it from starting.
// Whoever overrides Launch also says `using ScreenController::Launch;`, or hides the one that starts the screen.
class ScreenController : public engine::Component {
public:
    using Completions = engine::Stream<ScreenCompletionPtr>;

    // Of the hub that has launched the screen.
    hub::Session& Session() const;
    // May be none.
    framework::IAnalytics* Analytics() const;

    // The manager must outlive the screen.
    Completions Launch(TovariFamilyManager& manager, ScreenLaunchDataPtr screenLaunchData);
    // Hides the screen, and ends the stream with the result. None is the default one.
    virtual void Complete(ScreenCompletionPtr completeStatus = {});
    // Ends the stream with the failure, and leaves the screen.
    virtual void Error(std::exception_ptr exception);

    // In seconds, between the start and the screen.
    float delay = 0;
    // Either may be none. The spinner shows until the screen completes.
    engine::Ref<framework::View> screen;
    engine::Ref<framework::View> spinnerView;

protected:
    // The screen's own start.
    virtual void Launch(const ScreenLaunchDataPtr& screenLaunchData) = 0;

    // Both since the last launch.
    TovariFamilyManager* Manager = nullptr;
    std::optional<engine::Observer<ScreenCompletionPtr>> Observer;

private:
    engine::Task<> LaunchLater(ScreenLaunchDataPtr screenLaunchData, engine::CancellationToken token);
};

// A screen whose view is a T.
template <class T>
class ScreenControllerOf : public ScreenController {
public:
    // None when the view is of another kind.
    T* Screen() const { return dynamic_cast<T*>(screen.Get()); }
};

}  // namespace hub
