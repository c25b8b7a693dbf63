#pragma once

#include <filesystem>
#include <optional>
#include <string_view>

#include "engine/container/TypeId.h"
#include "engine/core/Record.h"

// Records in files, for the designers' tools: XML to be read by people, CBOR to be read back.
// Paths and failures are as in `FileUtility`; a file that holds something else is a FormatError.
namespace gui::ObjectFiles {

void WriteXml(engine::FieldSource object, std::string_view typeName, const std::filesystem::path& path);
void WriteBinary(engine::FieldSource object, const std::filesystem::path& path);
// Both answer false when there is no such file.
bool ReadBinary(engine::FieldTarget object, const std::filesystem::path& path);
bool ReadBinaryResource(engine::FieldTarget object, std::string_view path);

template <class T>
void SerializeXml(const T& object, const std::filesystem::path& path) {
    WriteXml(engine::FieldSource::Of(object), engine::Record<T> ? engine::TypeName<T>() : "Values", path);
}

template <class T>
void SerializeBin(const T& object, const std::filesystem::path& path) {
    WriteBinary(engine::FieldSource::Of(object), path);
}

enum class Format { Xml, Binary };

template <class T>
void Serialize(const T& object, const std::filesystem::path& path, Format format) {
    format == Format::Xml ? SerializeXml(object, path) : SerializeBin(object, path);
}

template <class T>
std::optional<T> Desiralize(const std::filesystem::path& path) {
    T object{};
    return ReadBinary(engine::FieldTarget::Of(object), path) ? std::optional(std::move(object)) : std::nullopt;
}

// From a resource with the extension ".bytes".
template <class T>
std::optional<T> DesiralizeFromResources(std::string_view path) {
    T object{};
    return ReadBinaryResource(engine::FieldTarget::Of(object), path) ? std::optional(std::move(object)) : std::nullopt;
}

}  // namespace gui::ObjectFiles
