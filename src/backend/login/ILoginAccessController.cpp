#include "backend/login/ILoginAccessController.h"

#include "backend/http/BackendErrors.h"

namespace backend {

using namespace engine;

bool LoggedInAndSessionValid(const ILoginAccessController& controller) {
    return controller.LoggedIn() && !controller.SessionExpired();
}

Task<UserInfoPtr> CheckOrRefreshSession(ILoginAccessController& controller, CancellationToken cancellationToken) {
    if (!controller.LoggedIn()) return FailedTask<UserInfoPtr>(LoginException("No session to refresh"));
    if (!controller.SessionExpired()) return CompletedTask(controller.CurrentUser());
    return controller.RefreshSession(std::move(cancellationToken));
}

}  // namespace backend
