#pragma once

#include <limits>
#include <memory>
#include <string>

#include "profiles/cloud/Metadata.h"

namespace profiles {

enum class Comparison {
    LocalIsNewer = -1,
    Same = 0,
    RemoteIsNewer = 1,
    WrittenByNewerClient = std::numeric_limits<int>::max(),
};

class ICommit;
using CommitPtr = std::shared_ptr<const ICommit>;

// What each of two copies of a document lacks of the other.
struct Difference {
    bool localLacks = false;
    bool remoteLacks = false;
    // Where both do: the newer copy, with what only the other has.
    CommitPtr joined = nullptr;
};

// One version of a document: its bytes, and the metadata by which two versions are compared without a download.
// It never changes.
class ICommit : public IMetadataHolder {
public:
    virtual const std::string& Data() const = 0;
    // Asked of the local commit.
    virtual Comparison CompareTo(const ICommit& remote) const = 0;
    // Whether an older copy may have what a newer one lacks. No metadata tells that, so the remote copy is fetched
    // first.
    virtual bool CanJoin() const { return false; }
    // Asked of the local commit. Left alone, the older copy lacks everything and the newer one nothing.
    virtual Difference DifferenceFrom(const ICommit& remote) const;
    // The same bytes, and the same metadata in the same order.
    bool Equals(const ICommit& other) const { return Data() == other.Data() && Metadata() == other.Metadata(); }
};

// Of two such commits, the one that was modified last wins.
class Commit : public ICommit {
public:
    Commit(std::string data, MetadataMap metadata) : m_Data(std::move(data)), m_Metadata(std::move(metadata)) {}
    // What is known of a remote copy that hasn't been fetched.
    explicit Commit(MetadataMap metadata) : m_Metadata(std::move(metadata)) {}

    const std::string& Data() const override { return m_Data; }
    const MetadataMap& Metadata() const override { return m_Metadata; }
    Comparison CompareTo(const ICommit& remote) const override;

protected:
    // By anything that grows from one version to the next.
    template <class Rank>
    static Comparison HigherWins(const Rank& local, const Rank& remote) {
        if (local == remote) return Comparison::Same;
        return local > remote ? Comparison::LocalIsNewer : Comparison::RemoteIsNewer;
    }

private:
    std::string m_Data;
    MetadataMap m_Metadata;
};

}  // namespace profiles
