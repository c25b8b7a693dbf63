#include "engine/core/Resources.h"

#include <fmt/core.h>

#include <algorithm>
#include <fstream>
#include <set>
#include <sstream>
#include <unordered_map>

#include "engine/core/Log.h"
#include "engine/core/StaticReset.h"
#include "engine/core/Strings.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

struct Entry {
    std::string path;
    fs::path file;
};

struct Index {
    fs::path root;
    // By path and extension, in lower case.
    std::unordered_map<std::string, Entry> entries;
    bool customised = false;

    void Add(const fs::path& folder) {
        std::error_code ignored;
        for (const auto& file : fs::recursive_directory_iterator(folder, ignored)) {
            if (file.is_regular_file(ignored)) {
                fs::path path = file.path().lexically_relative(folder);
                const std::string key = ToLower(path.generic_string());
                entries[key] = {path.replace_extension().generic_string(), file.path()};
            }
        }
    }
};

std::optional<Index> listed;
std::set<std::string> reported;

const StaticReset reset{[] {
    reported.clear();
    if (listed && listed->customised) {
        listed.reset();
    }
}};

// From the program's own place: PREFIX/share/duzavur/assets once it is installed, else those of the checkout.
fs::path FindRoot() {
    std::error_code ignored;
    for (fs::path at = fs::read_symlink("/proc/self/exe", ignored); at.has_relative_path(); at = at.parent_path()) {
        for (const char* place : {"share/duzavur/assets", "assets"}) {
            if (fs::is_directory(at.parent_path() / place, ignored)) return at.parent_path() / place;
        }
    }
    return "assets";
}

Index& ListFrom(const fs::path& root) {
    listed = Index{.root = root};
    listed->Add(root);
    return *listed;
}

Index& Listed() {
    return listed ? *listed : ListFrom(FindRoot());
}

std::optional<fs::path> FindText(std::string_view path) {
    return Resources::Find(path, {".txt", ".json"});
}

}  // namespace

const fs::path& Resources::Root() {
    return Listed().root;
}

std::optional<fs::path> Resources::Find(std::string_view path, std::initializer_list<std::string_view> extensions) {
    const auto& entries = Listed().entries;
    for (const std::string_view extension : extensions) {
        if (const auto found = entries.find(ToLower(path).append(extension)); found != entries.end()) {
            return found->second.file;
        }
    }
    return std::nullopt;
}

std::vector<std::string> Resources::List(std::string_view folder) {
    const std::string prefix = ToLower(folder) + (folder.empty() || folder.ends_with('/') ? "" : "/");
    std::vector<std::string> paths;
    for (const auto& [key, entry] : Listed().entries) {
        if (key.starts_with(prefix)) {
            paths.push_back(entry.path);
        }
    }
    std::ranges::sort(paths);
    return paths;
}

std::optional<std::string> Resources::LoadText(std::string_view path) {
    std::ifstream file(FindText(path).value_or(fs::path()), std::ios::binary);
    if (!file) {
        ReportMissing("text", path);
        return std::nullopt;
    }
    std::ostringstream content;
    content << file.rdbuf();
    std::string text = std::move(content).str();
    constexpr std::string_view kByteOrderMark = "\xef\xbb\xbf";
    return text.starts_with(kByteOrderMark) ? text.substr(kByteOrderMark.size()) : text;
}

bool Resources::HasText(std::string_view path) {
    return FindText(path).has_value();
}

void Resources::ReportMissing(std::string_view kind, std::string_view path) {
    if (reported.insert(ToLower(path)).second) {
        Log::Warning(fmt::format("Missing or unreadable {}: {}", kind, path));
    }
}

void Resources::SetRoot(const fs::path& root) {
    ListFrom(root).customised = true;
}

void Resources::AddOverlay(const fs::path& folder) {
    Listed().Add(folder);
    Listed().customised = true;
}

}  // namespace engine
