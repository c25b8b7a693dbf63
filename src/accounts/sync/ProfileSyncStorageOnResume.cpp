#include "accounts/sync/ProfileSyncStorageOnResume.h"

#include "engine/core/Log.h"
#include "engine/core/ScopeExit.h"
#include "engine/core/Time.h"
#include "engine/tasks/Waits.h"

namespace accounts {

using namespace engine;
using namespace profiles;

namespace {

constexpr char kName[] = "ProfileSyncStorageOnResume";
// In seconds. A child waits no longer for each step, and a spinner that has come doesn't just flash.
constexpr float kPatience = 5;
constexpr float kLeastSpinnerTime = 1;

CancellationSource AfterPatience() {
    CancellationSource source;
    source.CancelAfter(kPatience);
    return source;
}

}  // namespace

void ProfileSyncStorageOnResume::OnApplicationResume(std::chrono::duration<double> inactivity) {
    const bool wasLong = inactivity.count() > m_Settings.inactivityTimeBeforeTrigger;
    if (wasLong && m_ProfileSession.IsPlaying(*Synchronizer()->Entity())) CheckConflicts();
}

Task<> ProfileSyncStorageOnResume::CheckConflicts() {
    const float start = Time::Now();
    ShowSpinner(true);
    const ScopeExit hideSpinner([this] { ShowSpinner(false); });
    try {
        co_await Check();
    } catch (const OperationCancelled&) {
        Log::Info(std::string(kName) + " CheckConflicts cancelled");
    }
    // The reload has hidden it already.
    if (m_SpinnerView && m_SpinnerView->Visible()) co_await Delay(kLeastSpinnerTime - (Time::Now() - start));
}

Task<> ProfileSyncStorageOnResume::Check() {
    const ProfileSessionPtr session = m_ProfileSession.GetOrCreate(Synchronizer()->Entity());
    const CancellationSource patience = AfterPatience();
    co_await LookForNewerVersion(patience.Token());
    if (patience.IsCancelled() || !IsSolvableConflict() || !session->IsPlaying()) co_return;
    const CancellationSource newPatience = AfterPatience();
    const auto reload = [this](ProfileSessionPtr playing) {
        ShowSpinner(false);
        return ReloadSession(playing);
    };
    co_await RestoreNewerVersion(kName, Synchronizer(), session, newPatience.Token(), reload);
}

Task<> ProfileSyncStorageOnResume::LookForNewerVersion(CancellationToken token) {
    // Whoever came first keeps the spinner, and may be about to change what we look at.
    const auto isOurTurn = [this] {
        return !m_SpinnerView || m_SpinnerView->Sources().empty() || m_SpinnerView->Sources().front() == this;
    };
    co_await WaitUntil(isOurTurn, token);
    if (Synchronizer()->IsSynchronizing()) {
        co_await WaitUntil([this] { return !Synchronizer()->IsSynchronizing(); }, token);
    } else if (!IsSolvableConflict()) {
        try {
            co_await Synchronizer()->Synchronize(token);
        } catch (const Error& error) {
            LogUnexpected(error);
        } catch (const OperationCancelled&) {
            // Also when a newer request has taken over.
        }
    }
}

void ProfileSyncStorageOnResume::ShowSpinner(bool visible) {
    if (m_SpinnerView) m_SpinnerView->SetVisible(visible, this);
}

}  // namespace accounts
