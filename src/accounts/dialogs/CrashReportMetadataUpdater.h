#pragma once

#include <string>

#include "accounts/base/UserType.h"
#include "backend/login/ILoginAccessController.h"
#include "engine/container/Lifecycle.h"
#include "engine/core/Record.h"
#include "framework/logging/FileLogger.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace accounts {

// Notes who is logged in and who plays in "crash-metadata.json" beside the log, for whoever reads that after a crash.
// Left alone, and without a log file, it notes nothing.
class CrashReportMetadataUpdater : public engine::Owner, public engine::IInitializable, public engine::IDisposable {
public:
    struct Metadata {
        std::string userid = "none";
        std::string usertype = "none";
        std::string currentProfile = "none";
        ENGINE_FIELDS(userid, usertype, currentProfile)
    };

    CrashReportMetadataUpdater(backend::ILoginAccessController& loginAccessController,
                               IUserTypeManager& userTypeManager, profiles::ISyncProfileManager& profileManagerAsync,
                               framework::FileLogger* fileLogger)
        : m_LoginAccessController(loginAccessController),
          m_UserTypeManager(userTypeManager),
          m_ProfileManagerAsync(profileManagerAsync),
          m_FileLogger(fileLogger) {}

    void Initialize() override;
    void Dispose() override { End(); }

private:
    void OnUserChanged(const backend::UserInfoPtr& user);
    void Write();

    backend::ILoginAccessController& m_LoginAccessController;
    IUserTypeManager& m_UserTypeManager;
    profiles::ISyncProfileManager& m_ProfileManagerAsync;
    framework::FileLogger* m_FileLogger;
    Metadata m_Metadata;
};

}  // namespace accounts
