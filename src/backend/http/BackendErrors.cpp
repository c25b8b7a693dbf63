#include "backend/http/BackendErrors.h"

#include "engine/core/Log.h"
#include "engine/web/WebRequest.h"
#include "profiles/cloud/CloudStorageErrors.h"

namespace backend {

using namespace engine;

bool IsNetworkError(const std::exception_ptr& failure) {
    const WebError* const error = FindError<WebError>(failure);
    return (error && error->IsNetworkError()) || FindError<BackendNetworkException>(failure) ||
           FindError<profiles::CloudStorageNetworkException>(failure);
}

void WarnOfNetworkError(const std::exception_ptr& failure) {
    if (const WebError* const error = FindError<WebError>(failure)) Log::Warning(error->what());
}

}  // namespace backend
