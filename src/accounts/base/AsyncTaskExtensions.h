#pragma once

#include "profiles/sync/AsyncTaskExtensions.h"

// Awaiting many tasks so that one failure hides no other.
namespace accounts {

using profiles::ResultOrException;
using profiles::WhenAllOrException;
using profiles::WrapResultOrException;

}  // namespace accounts
