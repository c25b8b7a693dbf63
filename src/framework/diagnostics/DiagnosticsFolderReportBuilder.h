#pragma once

#include <filesystem>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Record.h"
#include "engine/os/Device.h"

namespace framework {

class IDiagnosticReportBuilder {
public:
    using Metadata = std::vector<std::pair<std::string, std::string>>;

    struct Data {
        std::string bytes;
        std::string fileName;
    };

    virtual ~IDiagnosticReportBuilder() = default;

    virtual Metadata GetMetadata() const = 0;
    virtual Data GetData() const = 0;
};

// What a report tells of a device, under the names that the servers know.
IDiagnosticReportBuilder::Metadata Describe(const engine::DeviceFacts& device);

// Packs a folder of the saved data, and tells of the build and the device. It leaves out where secrets may lie:
// whatever has a name that begins with "." at the top of that folder, the preferences, and the cache.
class DiagnosticsFolderReportBuilder : public IDiagnosticReportBuilder {
public:
    struct Settings {
        // Under the folder of the saved data; empty is all of that.
        std::string sourceFolder;
        std::string fileNameWithoutExtension = "DiagnosticsReport";
        ENGINE_FIELDS(sourceFolder, fileNameWithoutExtension)
    };

    DiagnosticsFolderReportBuilder(Settings settings, const engine::IDevice& device)
        : m_Settings(std::move(settings)), m_Device(device) {}

    std::filesystem::path SourceFolderPath() const;
    // A file there is taken for an older report, and left out. This one is made in memory.
    std::filesystem::path SourceTargetFile() const;
    // Breadth first, and through no symbolic link. A folder that can't be listed is logged.
    static std::vector<std::filesystem::path> GetFilesRecursively(const std::filesystem::path& folder);

    Metadata GetMetadata() const override;
    Data GetData() const override;

private:
    Settings m_Settings;
    const engine::IDevice& m_Device;
};

}  // namespace framework
