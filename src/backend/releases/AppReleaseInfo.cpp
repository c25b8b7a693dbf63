/*
 * Translates releases between JSON and memory. Both directions pass through ReleaseFile, which has
 * the file's field names and holds the date as text; only the date is converted.
 */
#include "backend/releases/AppReleaseInfo.h"

#include <fmt/core.h>

#include "engine/core/Json.h"
#include "engine/core/Strings.h"

using backend::AppReleaseInfo;
using namespace profiles::CloudStorageUtility;

namespace {

struct ReleaseFile {
    std::string bundleId;
    std::string version;
    std::string releasedAt;
    std::string operatingSystem;
    ENGINE_SNAKE_CASE_FIELDS(bundleId, version, releasedAt, operatingSystem)
};

}  // namespace

std::string AppReleaseInfo::ToString() const {
    // Keeps what stands before the first space, which drops the time.
    const std::string day = engine::Split(releasedAt.ToInvariantString(), ' ').front();
    return fmt::format("{}: release {} for {} ({})", bundleId, version, operatingSystem, day);
}

std::string backend::JsonArrayUtility::Indent(std::string_view json) {
    return engine::ParseJson(json).dump(4);
}

void engine::FieldKind<AppReleaseInfo>::Read(const FieldReader& in, AppReleaseInfo& release) {
    ReleaseFile file;
    FieldKind<ReleaseFile>::Read(in, file);
    // People write these files, and may name only the day.
    if (!Contains(file.releasedAt, ":")) file.releasedAt += " 00:00:00";
    // "2024-05-01" arrives here as "2024-05-01 00:00:00". The date is read before anything is
    // assigned, so a bad one leaves `release` as it was.
    release = {file.bundleId, file.version, DeserializeDateTime(file.releasedAt), file.operatingSystem};
}

void engine::FieldKind<AppReleaseInfo>::Write(FieldWriter& out, const AppReleaseInfo& release) {
    // The values go by position, and must follow the order of ReleaseFile's fields.
    FieldKind<ReleaseFile>::Write(
        out, {release.bundleId, release.version, SerializeDateTime(release.releasedAt), release.operatingSystem});
}
