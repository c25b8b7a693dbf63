#include "framework/diagnostics/DiagnosticsFolderReportBuilder.h"

#include <queue>

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/os/Zip.h"
#include "framework/analytics/AppInfoUtility.h"
#include "framework/core/BuildEnv.h"

namespace framework {

using namespace engine;
namespace fs = std::filesystem;

namespace {

bool LiesIn(const fs::path& folder, const fs::path& file) {
    const fs::path way = file.lexically_normal().lexically_relative(folder.lexically_normal());
    return !way.empty() && *way.begin() != "..";
}

// With --data these two folders lie among the saved data. The first may hold a deployment's keys.
bool IsTheEngines(const fs::path& file) {
    return LiesIn(Folders::Config(), file) || LiesIn(Folders::Cache(), file);
}

}  // namespace

IDiagnosticReportBuilder::Metadata Describe(const DeviceFacts& device) {
    return {
        {"os", device.operatingSystem},
        {"deviceModel", device.deviceModel},
        {"deviceName", device.deviceName},
        {"processorType", device.processorType},
        {"systemMemorySize", std::to_string(device.systemMegabytes)},
        {"graphicsMemorySize", std::to_string(device.graphicsMegabytes)},
        {"graphicsDeviceName", device.graphicsDeviceName},
        {"graphicsDeviceVendor", device.graphicsDeviceVendor},
        {"graphicsDeviceVersion", device.graphicsDeviceVersion},
        {"graphicsDeviceType", device.graphicsDeviceType},
    };
}

fs::path DiagnosticsFolderReportBuilder::SourceFolderPath() const {
    return Folders::PersistentData() / m_Settings.sourceFolder;
}

fs::path DiagnosticsFolderReportBuilder::SourceTargetFile() const {
    return Folders::PersistentData() / (m_Settings.fileNameWithoutExtension + ".zip");
}

std::vector<fs::path> DiagnosticsFolderReportBuilder::GetFilesRecursively(const fs::path& folder) {
    std::vector<fs::path> files;
    for (std::queue<fs::path> waiting({folder}); !waiting.empty(); waiting.pop()) {
        try {
            for (const fs::directory_entry& entry : fs::directory_iterator(waiting.front())) {
                if (fs::is_directory(entry.symlink_status())) waiting.push(entry);
                if (fs::is_regular_file(entry.symlink_status())) files.push_back(entry);
            }
        } catch (const fs::filesystem_error& error) {
            Log::Error(error.what());
        }
    }
    return files;
}

IDiagnosticReportBuilder::Metadata DiagnosticsFolderReportBuilder::GetMetadata() const {
    Metadata facts = Describe(m_Device.Facts());
    facts.insert(facts.begin(), {{"version", AppInfoUtility::GetFullVersion()},
                                 {"isEditor", "False"},
                                 {"buildProductId", BuildEnv::GetBuildProductId().value_or("")},
                                 {"bundleId", AppInfoUtility::GetBundleId()}});
    return facts;
}

IDiagnosticReportBuilder::Data DiagnosticsFolderReportBuilder::GetData() const {
    const fs::path folder = SourceFolderPath();
    const fs::path archive = SourceTargetFile();
    Files::CreateFolders(folder);
    std::vector<Zip::Entry> entries;
    for (const fs::path& file : GetFilesRecursively(folder)) {
        const std::string name = file.lexically_relative(folder).string();
        if (name.starts_with('.') || IsTheEngines(file) || EqualsIgnoreCase(file.string(), archive.string())) continue;
        entries.push_back({name, Files::Read(file)});
    }
    return {Zip::Pack(entries), m_Settings.fileNameWithoutExtension + ".zip"};
}

}  // namespace framework
