#include "profiles/sync/IProfileService.h"

#include "profiles/cloud/CloudStorageErrors.h"

namespace profiles {

using namespace engine;

bool IsAnsweredNotFound(const std::exception_ptr& failure) {
    const WebError* const refusal = FindError<WebError>(failure);
    return refusal && refusal->Status() == HttpStatusCode::NotFound && !FindError<CloudStorageExceptionBase>(failure);
}

}  // namespace profiles
