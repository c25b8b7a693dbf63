#include "hub/login/LoginAccessCrashReporterMetadata.h"

#include "hub/core/TovariFamilyManager.h"
#include "hub/tokens/ILoginAccessController.h"

namespace hub {

void LoginAccessCrashReporterMetadata::Start() {
    ILoginAccessController& login = *TovariFamilyManager::Instance()->LoginAccessController;
    Record(login.LastLoggedInUserId());
    login.OnCurrentUserChanged().Add(*this, [this](const auto& userId) { Record(userId); });
}

void LoginAccessCrashReporterMetadata::Record(std::optional<std::string> userId) {
    if (userId && userId->empty()) userId.reset();
    m_Reporter.SetUserMetadata("userid", userId);
}

}  // namespace hub
