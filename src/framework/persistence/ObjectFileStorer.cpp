#include "framework/persistence/ObjectFileStorer.h"

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "framework/persistence/Serializors.h"

namespace framework {

using namespace engine;

ObjectFileStorer::ObjectFileStorer(const ISerializor& serializer, std::filesystem::path path)
    : m_Serializer(serializer), m_File(std::move(path)) {}

std::string ObjectFileStorer::ToString() const {
    return "ObjectFileStorer: " + GetPath().string();
}

Json ObjectFileStorer::LoadObject() {
    const std::string text = m_File.Read();
    if (text.empty()) throw InvalidOperationError("null or empty file  under " + GetPath().string());
    return m_Serializer.Deserialize(text);
}

void ObjectFileStorer::SaveObject(const Json& document) {
    const std::string text = m_Serializer.Serialize(document);
    if (text.empty()) throw IOError("null or empty serialized string .");
    m_File.Write(text);
}

void ObjectFileStorer::SetAside() {
    m_File.SetAside();
}

}  // namespace framework
