#include "profiles/sync/IProfileService.h"

#include "profiles/cloud/CloudStorageErrors.h"

namespace profiles {

using namespace engine;

bool IProfileService::IsUnknownProfile(const std::exception_ptr& failure) const {
    const WebError* const refusal = FindError<WebError>(failure);
    return refusal && refusal->Status() == HttpStatusCode::NotFound && !FindError<CloudStorageExceptionBase>(failure);
}

}  // namespace profiles
