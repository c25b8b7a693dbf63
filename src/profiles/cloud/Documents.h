#pragma once

#include <string>
#include <string_view>

#include "engine/core/Record.h"
#include "engine/core/Secret.h"
#include "profiles/cloud/ICloudStorageService.h"

// The JSON that the provider and the proxy speak. The readers find a member in any letter case. What is not the
// document that they expect is a FormatError or an ArgumentError, which never quotes a value.
namespace profiles {

struct SasResult {
    // The address of one file in the blob store, with a signature that opens it. Empty if the provider gave none.
    engine::Secret Token;
};

struct DeleteRequest {
    std::string Md5HashOfFileToDelete;
    ENGINE_FIELDS(Md5HashOfFileToDelete)
};

namespace SasResultConverter {
SasResult Read(std::string_view text);
}

namespace ListResultConverter {
MetadataListResult Read(std::string_view text);
}

namespace ReadResultConverter {
ReadResult Read(std::string_view text);
}

namespace UpdateResultConverter {
UpdateResult Read(std::string_view text);
}

namespace MetadataResultConverter {
MetadataResult Read(std::string_view text);
}

// An object, in the map's order.
std::string ToJsonText(const MetadataMap& metadata);
std::string ToJsonText(const MetadataListResult& list);
// The proxy's update body. The request must have metadata.
std::string ToJsonText(const UpdateRequest& update);

}  // namespace profiles
