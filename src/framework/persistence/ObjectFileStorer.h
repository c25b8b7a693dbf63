#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include "engine/core/JsonFwd.h"
#include "engine/files/SaveFile.h"

namespace framework {

class ISerializor;

// Where a store keeps its one document.
class IObjectFileStorer {
public:
    using ContentCallback = std::function<void(const std::string& written)>;

    virtual ~IObjectFileStorer() = default;

    virtual std::string ToString() const = 0;
    virtual engine::Json LoadObject() = 0;
    virtual void SaveObject(const engine::Json& document, const ContentCallback& onWritten = {}) = 0;
    // Keeps a copy of what could not be understood.
    virtual void SetAside() = 0;
};

// A document in one file, read whole and replaced whole. A failed or interrupted save leaves the old file.
class ObjectFileStorer : public IObjectFileStorer {
public:
    // A stream is parsed as it is read, and tells nobody what was written.
    enum class Reading { Whole, Streaming };

    // The serializer must outlive the storer. Only a JsonSerializor can stream.
    ObjectFileStorer(const ISerializor& serializer, std::filesystem::path path, Reading reading = Reading::Whole);

    const std::filesystem::path& GetPath() const { return m_File.Path(); }
    std::string ToString() const override;

    // An empty file is an InvalidOperationError.
    engine::Json LoadObject() override;
    void SaveObject(const engine::Json& document, const ContentCallback& onWritten = {}) override;
    void SetAside() override;

private:
    const ISerializor& m_Serializer;
    engine::SaveFile m_File;
    bool m_EnableStreaming;
};

}  // namespace framework
