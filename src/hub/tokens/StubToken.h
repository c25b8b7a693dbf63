#pragma once

#include "hub/core/AuthorizationToken.h"

namespace hub {

// Whom the offline login knows.
inline constexpr char kStubUserId[] = "UserStub";

// The token that both offline twins grant: well formed, and good nowhere.
AuthorizationToken MakeStubToken();

}  // namespace hub
