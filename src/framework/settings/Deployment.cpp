#include "framework/settings/Deployment.h"

#include <fmt/core.h>

#include <algorithm>
#include <vector>

#include "engine/app/CommandLine.h"
#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Resources.h"
#include "engine/core/StaticReset.h"
#include "engine/core/Strings.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "framework/settings/SettingsAsset.h"

namespace framework {
namespace {

using namespace engine;
namespace fs = std::filesystem;

constexpr const char* kFileName = "deployment.json";

constexpr const char* kMachineFolder = "/etc/duzavur";

const Option chosenFile{"--deployment", "FILE", "takes hosts, keys and other settings from this file",
                        OptionFor::Players};

// Like the command line, it is given once for the whole process, before any container exists.
Json deployment;
const StaticReset reset{[] { deployment = nullptr; }};

std::vector<const SettingsAssetBase*>& Assets() {
    static std::vector<const SettingsAssetBase*> assets;
    return assets;
}

void WarnOfUnknown(const std::string& path) {
    Log::Warning(fmt::format("The deployment names an unknown setting \"{}\"", path));
}

void CheckPart(const std::string& name, const Json& part) {
    const auto asset = std::ranges::find(Assets(), name, &SettingsAssetBase::Name);
    if (asset == Assets().end()) return WarnOfUnknown(name);
    try {
        (*asset)->Check(part, {.onUnknown = [&](const std::string& path) { WarnOfUnknown(name + '.' + path); }});
    } catch (const FormatError& error) {
        throw FormatError(fmt::format("{}: {}", name, error.what()));
    }
}

}  // namespace

SettingsAssetBase::SettingsAssetBase(std::string name) : m_Name(std::move(name)) {
    Assets().push_back(this);
}

SettingsAssetBase::~SettingsAssetBase() {
    std::erase(Assets(), this);
}

void SettingsAssetBase::ApplyDeployment(FieldTarget settings) const {
    const auto part = deployment.find(m_Name);
    if (part != deployment.end()) FieldReader::Read(*part, settings, {});
}

std::optional<fs::path> Deployment::FindFile() {
    if (chosenFile.IsSet()) return *chosenFile.Value();
    for (const fs::path& folder : {Folders::Config(), fs::path(kMachineFolder), Resources::Root().parent_path()}) {
        // One that can't be looked at, or is a link to nowhere, is no missing one: reading it says why.
        std::error_code ignored;
        if (fs::symlink_status(folder / kFileName, ignored).type() != fs::file_type::not_found) {
            return folder / kFileName;
        }
    }
    return std::nullopt;
}

void Deployment::Use(std::string_view text) {
    Json parts = Trim(text).empty() ? Json::object() : ParseJson(text);
    if (!parts.is_object()) throw FormatError("A deployment should be an object");
    for (const auto& [name, part] : parts.get_ref<const Json::object_t&>()) CheckPart(name, part);
    deployment = std::move(parts);
}

void Deployment::UseFile() {
    const std::optional<fs::path> file = FindFile();
    if (!file) return;
    try {
        Use(Files::Read(*file));
    } catch (const FormatError& error) {
        throw FormatError(fmt::format("{}: {}", file->string(), error.what()));
    }
}

}  // namespace framework
