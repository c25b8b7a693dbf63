/*
 * Runs one screen as a task: Play shows it and then waits for a flag, which Complete sets.
 */
#include "accounts/base/ScreenController.h"

#include "engine/container/Container.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Combine.h"
#include "framework/analytics/IAnalytics.h"

namespace accounts {

using namespace engine;

void ScreenControllerBase::Inject(Container& container) {
    m_Analytics = &container.Resolve<framework::IAnalytics>();
}

Task<> ScreenControllerBase::Play(CancellationToken cancellationToken) {
    m_Analytics->LogEvent("Display LoginAccess Screen", {{"screen_name", screen->Object().Name()}});
    // Cleared on each run, or a second Play would end as soon as its screen is shown.
    m_Complete = false;
    // Tied to the caller's token, so every wait below ends by that token or by Cancel.
    m_Cancellation = CancellationSource(cancellationToken);
    const CancellationToken token = m_Cancellation.Token();

    if (delay > 0) co_await Delay(delay, token);
    // A flow may begin before the first frame, when its screens have not yet decided how they start.
    screen->Object().SetActive(true);
    co_await WaitUntil([this] { return screen->IsInitialized(); }, token);
    // Routines still running on the view could otherwise work against the showing that follows.
    screen->StopRoutines();
    co_await WithCancellation(screen->SetVisibleAsync(true), token);
    co_await WaitUntil([this] { return m_Complete; }, token);
}

void ScreenControllerBase::Complete() {
    Log::Info(TypeName(typeid(*this)) + " complete");
    screen->SetVisible(false);
    m_Complete = true;
}

}  // namespace accounts
