#include "framework/persistence/ObjectFileStorer.h"

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/files/Files.h"
#include "framework/persistence/Serializors.h"

namespace framework {

using namespace engine;

ObjectFileStorer::ObjectFileStorer(const ISerializor& serializer, std::filesystem::path path)
    : m_Serializer(serializer), m_Path(std::move(path)) {}

std::string ObjectFileStorer::ToString() const {
    return "ObjectFileStorer: " + m_Path.string();
}

Json ObjectFileStorer::LoadObject() {
    const std::string text = Files::Read(m_Path);
    if (text.empty()) throw InvalidOperationError("null or empty file  under " + m_Path.string());
    return m_Serializer.Deserialize(text);
}

void ObjectFileStorer::SaveObject(const Json& document) {
    const std::string text = m_Serializer.Serialize(document);
    if (text.empty()) throw IOError("null or empty serialized string .");
    Files::WriteSafely(m_Path, text);
}

void ObjectFileStorer::SetAside() {
    Files::SetAside(m_Path);
}

}  // namespace framework
