#include "accounts/dialogs/CrashReportMetadataUpdater.h"

#include "engine/app/StillMoment.h"
#include "engine/core/Guarded.h"
#include "engine/files/Files.h"

namespace accounts {

using namespace engine;

void CrashReportMetadataUpdater::Initialize() {
    m_LoginAccessController.OnCurrentUserChanged.Add(*this,
                                                     [this](const backend::UserInfoPtr& user) { OnUserChanged(user); });
    m_ProfileManagerAsync.States().Add(*this, [this](const profiles::ProfileManagerStatePtr& state) {
        m_Metadata.currentProfile = state->current.empty() ? "none" : state->current;
        WriteSoon();
    });
    OnUserChanged(m_LoginAccessController.CurrentUser());
}

void CrashReportMetadataUpdater::OnUserChanged(const backend::UserInfoPtr& user) {
    m_Metadata.userid = user ? user->Id() : "none";
    m_Metadata.usertype = user ? ToString(m_UserTypeManager.UserType()) : "none";
    WriteSoon();
}

void CrashReportMetadataUpdater::Dispose() {
    End();
    if (m_IsWritePlanned) Write();
}

// A login changes all of it, one after the other.
Task<> CrashReportMetadataUpdater::WriteSoon() {
    if (!m_FileLogger || std::exchange(m_IsWritePlanned, true)) co_return;
    co_await StillMoment();
    Write();
}

void CrashReportMetadataUpdater::Write() {
    m_IsWritePlanned = false;
    const std::filesystem::path file = m_FileLogger->FilePath().parent_path() / "crash-metadata.json";
    // Where there is none yet, nobody is known either.
    if (m_Metadata == Metadata() && !std::filesystem::exists(file)) return;
    Guarded("the metadata for a crash", [&] { Files::WriteSafely(file, ToJsonText(m_Metadata)); });
}

}  // namespace accounts
