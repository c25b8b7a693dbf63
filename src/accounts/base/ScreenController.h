#pragma once

#include "engine/scene/Component.h"
#include "engine/tasks/Task.h"
#include "framework/views/View.h"

namespace framework {
class IAnalytics;
}

namespace accounts {

class IScreenFlowController {
public:
    virtual ~IScreenFlowController() = default;
    virtual engine::Task<> Play(engine::CancellationToken cancellationToken) = 0;
};

// One screen of the login. Play shows it, and ends when the user is done with it: when somebody calls Complete.
// Cancelled by the token, by Cancel or by the end of its scene, Play throws OperationCancelled and leaves the screen
// as it is.
class ScreenControllerBase : public engine::Component, public IScreenFlowController {
public:
    void Inject(engine::Container& container) override;
    engine::Task<> Play(engine::CancellationToken cancellationToken) override;
    // Hides the screen.
    void Complete();

    // Before the screen is shown, in seconds.
    float delay = 0;
    engine::Ref<framework::View> screen;

protected:
    void Cancel() { m_Cancellation.Cancel(); }
    // For a controller that leaves its screen visible.
    void SetComplete() { m_Complete = true; }
    framework::IAnalytics& Analytics() const { return *m_Analytics; }

private:
    framework::IAnalytics* m_Analytics = nullptr;
    bool m_Complete = false;
    engine::CancellationSource m_Cancellation;
};

// A screen whose view is a T.
template <class T>
class ScreenController : public ScreenControllerBase {
public:
    // None when the view is of another kind.
    T* Screen() const { return dynamic_cast<T*>(screen.Get()); }
};

}  // namespace accounts
