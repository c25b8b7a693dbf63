#include "hub/profiles/ProfileSyncStorageTriggers.h"

#include "engine/app/Application.h"
#include "engine/core/Log.h"
#include "engine/core/ScopeExit.h"
#include "engine/core/Time.h"
#include "engine/tasks/Waits.h"
#include "hub/core/SceneTransitioner.h"

namespace hub {
namespace {

using namespace engine;
using namespace profiles;

constexpr char kOnResume[] = "ProfileSyncStorageOnResume";

void LogStep(int step) {
    Log::Info(fmt::format("{}.CheckConflicts - {}", kOnResume, step));
}

Task<> ReloadBehindTransition(ProfileSessionPtr session) {
    return SceneTransitioner::Start([session] { return ReloadSession(session); }, 0, true);
}

}  // namespace

void ProfileSyncStorageOnStateChanged::Initialize() {
    Synchronizer()->StateManager().Commits().Add(*this, [this](const CommitPtr&) { Synchronize(); });
}

Task<> ProfileSyncStorageOnStateChanged::Synchronize() {
    if (!m_ProfileSession.IsPlaying(*Synchronizer()->Entity()) || Synchronizer()->IsSynchronizing()) co_return;
    Log::Info("ProfileSyncStorageOnStateChanged");
    try {
        co_await Synchronizer()->Synchronize();
    } catch (const Error&) {
        Log::Exception(Error("ProfileSyncStorageOnStateChanged sync Canceled?", std::current_exception()));
    }
}

void ProfileSyncStorageOnResume::Initialize() {
    Application::FocusChanged().Add(*this, [this](bool focus) { OnFocus(focus); });
}

void ProfileSyncStorageOnResume::OnFocus(bool focus) {
    if (!focus) {
        m_SleepTime = Time::RealTime();
        return;
    }
    const bool wasLong = Time::RealTime() - m_SleepTime > m_Settings.inactivityTimeBeforeTrigger;
    if (wasLong && m_ProfileSession.IsPlaying(*Synchronizer()->Entity())) CheckConflicts();
}

Task<> ProfileSyncStorageOnResume::CheckConflicts() {
    LogStep(1);
    const float start = Time::Now();
    ShowSpinner(true);
    const ScopeExit hideSpinner([this] { ShowSpinner(false); });
    try {
        co_await Check();
    } catch (const OperationCancelled& error) {
        Log::Info(fmt::format("{} CheckConflicts cancelled\n{}", kOnResume, error.what()));
    }
    // One that has come doesn't just flash. The reload has hidden it already.
    constexpr float kLeastSpinnerTime = 1;
    if (m_SpinnerView && m_SpinnerView->Visible()) co_await Delay(kLeastSpinnerTime - (Time::Now() - start));
}

Task<> ProfileSyncStorageOnResume::Check() {
    const ProfileSessionPtr session = m_ProfileSession.GetOrCreate(Synchronizer()->Entity());
    const CancellationSource patience = AfterPatience();
    if (Synchronizer()->IsSynchronizing()) {
        LogStep(2);
        co_await WaitUntil([this] { return !Synchronizer()->IsSynchronizing(); }, patience.Token());
    }
    if (!IsSolvableConflict()) {
        LogStep(3);
        co_await Synchronizer()->Synchronize(patience.Token());
    }
    const bool isSolvableConflict = IsSolvableConflict();
    Log::Info(fmt::format("{}.CheckConflicts - 4\nIsSolvableConflict: {} IsPlaying: {}", kOnResume,
                          isSolvableConflict ? "True" : "False", session->IsPlaying() ? "True" : "False"));
    if (!isSolvableConflict || !session->IsPlaying()) co_return;
    LogStep(5);
    const CancellationSource newPatience = AfterPatience();
    co_await RestoreNewerVersion(kOnResume, Synchronizer(), session, newPatience.Token(), [this](auto playing) {
        LogStep(6);
        ShowSpinner(false);
        return ReloadBehindTransition(playing);
    });
}

bool ProfileSyncStorageOnResume::IsSolvableConflict() const {
    const SynchronizationFault fault = Synchronizer()->Fault();
    Log::Info(fmt::format("IsSolvableConflict: {}", fault ? MessageOf(fault->Inner()) : ""));
    return HasRefusedNewerVersion(*Synchronizer());
}

CancellationSource ProfileSyncStorageOnResume::AfterPatience() const {
    CancellationSource source;
    source.CancelAfter(static_cast<float>(m_Settings.timeout));
    return source;
}

void ProfileSyncStorageOnResume::ShowSpinner(bool visible) {
    if (m_SpinnerView) m_SpinnerView->SetVisible(visible, this);
}

}  // namespace hub
