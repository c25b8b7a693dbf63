#pragma once

#include <concepts>
#include <memory>

#include "engine/core/Record.h"
#include "framework/persistence/StoredObject.h"

namespace framework {

// What all stored records share. It returns the JSON for them, so that they need not include Json.h.
class StoredRecordBase : public StoredObject {
public:
    engine::Json ToJson() const final;

protected:
    struct Content {
        engine::FieldSource fields;
        engine::WriteOptions options;
    };

private:
    virtual Content ToWrite() const = 0;
};

// The usual value of a store: a record, written and read by its list of fields. Its secrets are left out.
//
//     struct Score : framework::StoredRecord<Score> {
//         int stars = 0;
//         ENGINE_FIELDS(stars)
//     };
//     const framework::StoredType<Score> storedType{"Score", "Corvane.Duzavur"};
template <class T, engine::Unset unset = engine::Unset::Null>
class StoredRecord : public StoredRecordBase {
public:
    static T FromJson(const engine::Json& data) {
        T record;
        engine::ReadJson(data, record);
        return record;
    }

private:
    Content ToWrite() const override {
        return {engine::FieldSource::Of(static_cast<const T&>(*this)), {.unset = unset}};
    }
};

namespace StoredTypes {

// A typed reference as a field of a record.
StoredObjectPtr ReadField(const engine::FieldReader& in);
void WriteField(engine::FieldWriter& out, const StoredObject* object);

}  // namespace StoredTypes
}  // namespace framework

// A field may hold a stored object of any registered type: a `StoredObjectPtr`, or a pointer to a narrower base.
template <std::derived_from<framework::StoredObject> T>
struct engine::FieldKind<std::shared_ptr<T>> {
    static void Read(const FieldReader& in, std::shared_ptr<T>& object) {
        object = std::dynamic_pointer_cast<T>(framework::StoredTypes::ReadField(in));
        if (!object) in.Fail("a stored object of another type");
    }

    static void Write(FieldWriter& out, const std::shared_ptr<T>& object) {
        framework::StoredTypes::WriteField(out, object.get());
    }
};
