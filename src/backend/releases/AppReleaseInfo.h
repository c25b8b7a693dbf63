#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Record.h"
#include "profiles/cloud/DateTime.h"

namespace backend {

struct AppReleaseInfo {
    std::string bundleId;
    std::string version;
    profiles::DateTime releasedAt;
    std::string operatingSystem;

    std::string ToString() const;
};

namespace JsonArrayUtility {

template <class T>
std::vector<T> FromJsonArray(std::string_view json) {
    return engine::FromJsonText<std::vector<T>>(json);
}

// The same document, one member a line.
std::string Indent(std::string_view json);

template <class T>
std::string ToJsonArray(const std::vector<T>& array, bool prettyPrint = false) {
    const std::string json = engine::ToJsonText(array);
    return prettyPrint ? Indent(json) : json;
}

}  // namespace JsonArrayUtility
}  // namespace backend

// A release without a readable date is a FormatError.
template <>
struct engine::FieldKind<backend::AppReleaseInfo> {
    static void Read(const FieldReader& in, backend::AppReleaseInfo& release);
    static void Write(FieldWriter& out, const backend::AppReleaseInfo& release);
};
