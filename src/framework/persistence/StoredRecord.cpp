/*
 * Connects stored objects to the field reader and writer, so that a record can write itself from
 * its fields and can hold other stored objects as typed references.
 */
#include "framework/persistence/StoredRecord.h"

#include "engine/core/Json.h"

namespace framework {

using namespace engine;

Json StoredRecordBase::ToJson() const {
    const Content content = ToWrite();
    return FieldWriter::Write(content.fields, content.options);
}

StoredObjectPtr StoredTypes::ReadField(const FieldReader& in) {
    try {
        return Read(in.Value());
    } catch (const Json::exception&) {
        in.Fail("a stored object");
    }
}

// A null object drops the field under Unset::LeftOut; otherwise the writer is left untouched.
void StoredTypes::WriteField(FieldWriter& out, const StoredObject* object) {
    if (object) {
        out.Copy(Write(*object));
    } else if (out.Options().unset == Unset::LeftOut) {
        out.LeaveOut();
    }
}

}  // namespace framework
