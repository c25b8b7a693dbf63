/*
 * Keeps a small JSON file beside the log in step with the login and the current profile. Each user
 * or profile event changes its own fields of the shared metadata and then rewrites the whole file,
 * so the events may come in any order.
 */
#include "accounts/dialogs/CrashReportMetadataUpdater.h"

#include "engine/core/Guarded.h"
#include "engine/files/Files.h"

namespace accounts {

using namespace engine;

void CrashReportMetadataUpdater::Initialize() {
    m_LoginAccessController.OnCurrentUserChanged.Add(*this,
                                                     [this](const backend::UserInfoPtr& user) { OnUserChanged(user); });
    m_ProfileManagerAsync.States().Add(*this, [this](const profiles::ProfileManagerStatePtr& state) {
        m_Metadata.currentProfile = state->current.empty() ? "none" : state->current;
        Write();
    });
    // Takes in whoever is logged in already, and leaves a first file even if that is nobody.
    OnUserChanged(m_LoginAccessController.CurrentUser());
}

void CrashReportMetadataUpdater::OnUserChanged(const backend::UserInfoPtr& user) {
    m_Metadata.userid = user ? user->Id() : "none";
    m_Metadata.usertype = user ? ToString(m_UserTypeManager.UserType()) : "none";
    Write();
}

// Like the log it outlives the program, and needs to outlive no power cut. So it never waits for the disk.
void CrashReportMetadataUpdater::Write() {
    if (!m_FileLogger) return;
    Guarded("the metadata for a crash", [this] {
        const std::filesystem::path file = m_FileLogger->FilePath().parent_path() / "crash-metadata.json";
        // Append adds to the end, so without this the file would hold several JSON objects in a
        // row.
        std::filesystem::remove(file);
        Files::Append(file, ToJsonText(m_Metadata));
    });
}

}  // namespace accounts
