/*
 * Carries one JSON document between memory and a file. Saving serializes the document and passes
 * the text to the SaveFile; loading goes back through the same serializer, or parses directly from
 * a stream if streaming is on. An empty text is refused on saving and on reading whole.
 */
#include "framework/persistence/ObjectFileStorer.h"

#include <fstream>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "framework/persistence/Serializors.h"

namespace framework {

using namespace engine;

ObjectFileStorer::ObjectFileStorer(const ISerializor& serializer, std::filesystem::path path, Reading reading)
    : m_Serializer(serializer), m_File(std::move(path)), m_EnableStreaming(reading == Reading::Streaming) {
    // The streaming path of LoadObject never calls the serializer, so the type is checked here,
    // once, before a file is read.
    if (m_EnableStreaming && !dynamic_cast<const JsonSerializor*>(&serializer)) {
        throw InvalidOperationError("enabledStreaming is only possible on JsonSerializor for now");
    }
}

std::string ObjectFileStorer::ToString() const {
    return "ObjectFileStorer: " + GetPath().string();
}

Json ObjectFileStorer::LoadObject() {
    if (m_EnableStreaming) {
        // A file that won't open is left to the read below, which says why.
        if (std::ifstream stream{GetPath(), std::ios::binary}) return ParseJson(stream);
    }
    const std::string text = m_File.Read();
    if (text.empty()) throw InvalidOperationError("null or empty file  under " + GetPath().string());
    return m_Serializer.Deserialize(text);
}

void ObjectFileStorer::SaveObject(const Json& document, const ContentCallback& onWritten) {
    const std::string text = m_Serializer.Serialize(document);
    // Checked before the write, so that an empty result can't replace the old file.
    if (text.empty()) throw IOError("null or empty serialized string .");
    m_File.Write(text);
    if (onWritten && !m_EnableStreaming) onWritten(text);
}

void ObjectFileStorer::SetAside() {
    m_File.SetAside();
}

}  // namespace framework
