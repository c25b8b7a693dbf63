#pragma once

#include <map>
#include <string>

#include "engine/core/JsonFwd.h"
#include "framework/persistence/StoredObject.h"

namespace framework {

// The content of a store, and its one form on the disk and in the cloud:
//
//     {"dataKeys": ["Name"], "dataValues": [1], "references": [
//         {"id": 1, "type": {"class": "…", "namespace": "…", "module": "…"}, "data": {"wrapped": "Ada"}}]}
//
// The i-th key has the i-th value, which is the id of a reference, or null.
class DataPersistenceObjectModel {
public:
    using Data = std::map<std::string, StoredObjectPtr>;

    // Whatever is no store document is a FormatError.
    static DataPersistenceObjectModel FromJson(const engine::Json& document);
    engine::Json ToJson() const;

    Data& GetData() { return m_Data; }
    const Data& GetData() const { return m_Data; }

private:
    Data m_Data;
};

}  // namespace framework
