#pragma once

#include "profiles/cloud/ICloudStorageService.h"

namespace profiles {

// A cloud store that can get itself a new access token, for when it has answered 401.
class ICloudStorageServiceWithRefreshableToken : public virtual ICloudStorageService {
public:
    virtual engine::Task<> RefreshToken(CancellationToken token) = 0;
};

}  // namespace profiles
