#include "profiles/sync/Commit.h"

#include <fmt/core.h>

#include "engine/core/Log.h"

namespace profiles {

Comparison Commit::CompareTo(const ICommit& remote) const {
    const DateTime ours = GetLastModifiedDateTime(*this);
    const DateTime theirs = GetLastModifiedDateTime(remote);
    engine::Log::Info(
        fmt::format("Comparing remote {} and local {}", theirs.ToInvariantString(), ours.ToInvariantString()));
    return HigherWins(ours, theirs);
}

}  // namespace profiles
