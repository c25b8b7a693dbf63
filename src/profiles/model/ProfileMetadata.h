#pragma once

#include <memory>
#include <vector>

#include "framework/persistence/StoredRecord.h"

namespace profiles {

// Something that a host attaches to a profile: an avatar, a birthday, classes. It is stored with its type:
//
//     struct Avatar : framework::StoredRecord<Avatar>, profiles::IProfileCloudMetadata {
//         std::string name;
//         ENGINE_FIELDS(name)
//     };
//     const framework::StoredType<Avatar> storedType{"Avatar", "Corvane.AccountServices"};
class IProfileMetadata {
public:
    virtual ~IProfileMetadata() = default;

    // Of the same type, and stored alike.
    virtual bool Equals(const IProfileMetadata& other) const;
};

// The entries that follow the child to other devices.
class IProfileCloudMetadata : public IProfileMetadata {};

using ProfileMetadataList = std::vector<std::shared_ptr<IProfileMetadata>>;

}  // namespace profiles

// An entry that cannot be restored is left out, and the others are kept.
template <>
struct engine::FieldKind<profiles::ProfileMetadataList> {
    static void Read(const FieldReader& in, profiles::ProfileMetadataList& entries);
    static void Write(FieldWriter& out, const profiles::ProfileMetadataList& entries);
};
