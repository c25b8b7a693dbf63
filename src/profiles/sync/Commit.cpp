#include "profiles/sync/Commit.h"

#include <fmt/core.h>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"

namespace profiles {

Difference ICommit::DifferenceFrom(const ICommit& remote) const {
    switch (CompareTo(remote)) {
    case Comparison::LocalIsNewer: return {.remoteLacks = true};
    case Comparison::Same: return {};
    case Comparison::RemoteIsNewer: return {.localLacks = true};
    default: throw engine::ArgumentError("The comparison of two commits is out of range");
    }
}

Comparison Commit::CompareTo(const ICommit& remote) const {
    const DateTime ours = GetLastModifiedDateTime(*this);
    const DateTime theirs = GetLastModifiedDateTime(remote);
    engine::Log::Info(
        fmt::format("Comparing remote {} and local {}", theirs.ToInvariantString(), ours.ToInvariantString()));
    return HigherWins(ours, theirs);
}

}  // namespace profiles
