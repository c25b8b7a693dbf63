#include "profiles/model/ProfileMetadata.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"

using namespace engine;
using namespace framework;
using namespace profiles;

namespace {

// Borrows the entry: the answer doesn't keep it alive.
StoredObjectPtr AsStored(const IProfileMetadata& entry) {
    auto* const stored = dynamic_cast<StoredObject*>(const_cast<IProfileMetadata*>(&entry));
    if (!stored) throw InvalidOperationError(TypeName(typeid(entry)) + " is not a stored type");
    return {StoredObjectPtr(), stored};
}

}  // namespace

bool IProfileMetadata::Equals(const IProfileMetadata& other) const {
    return ToJsonText(AsStored(*this)) == ToJsonText(AsStored(other));
}

void FieldKind<ProfileMetadataList>::Read(const FieldReader& in, ProfileMetadataList& entries) {
    entries.clear();
    in.ForEachElement([&](const FieldReader& element) {
        try {
            StoredObjectPtr stored;
            element.Fill(FieldTarget::Of(stored));
            if (auto entry = std::dynamic_pointer_cast<IProfileMetadata>(stored)) entries.push_back(std::move(entry));
        } catch (const FormatError& error) {
            Log::Warning(std::string("An entry of a profile is left out: ") + error.what());
        }
    });
}

void FieldKind<ProfileMetadataList>::Write(FieldWriter& out, const ProfileMetadataList& entries) {
    out.BeginList();
    for (const auto& entry : entries) {
        if (entry) out.Append(FieldSource::Of(AsStored(*entry)));
    }
}
