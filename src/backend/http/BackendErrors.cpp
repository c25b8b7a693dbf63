#include "backend/http/BackendErrors.h"

#include "engine/web/WebRequest.h"
#include "profiles/cloud/CloudStorageErrors.h"

namespace backend {

using namespace engine;

bool IsNetworkError(const std::exception_ptr& failure) {
    const WebError* const error = FindError<WebError>(failure);
    return (error && error->IsNetworkError()) || FindError<BackendNetworkException>(failure) ||
           FindError<profiles::CloudStorageNetworkException>(failure);
}

}  // namespace backend
