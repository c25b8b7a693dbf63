#include "engine/files/Preferences.h"

#include <map>
#include <optional>

#include "engine/app/StillMoment.h"
#include "engine/core/Errors.h"
#include "engine/core/Guarded.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/StaticReset.h"
#include "engine/files/Folders.h"
#include "engine/files/SaveFile.h"
#include "engine/tasks/Waits.h"

namespace engine::Preferences {
namespace {

using Values = std::map<std::string, std::string, std::less<>>;

struct State {
    std::optional<SaveFile> file;
    std::optional<Values> values;
    bool changed = false;
    bool saveIsPlanned = false;
};

State state;
const StaticReset reset{[] { state = {}; }};

SaveFile& File() {
    if (!state.file) state.file.emplace(Folders::Config() / "preferences.json");
    return *state.file;
}

Values Parse(std::string_view text) {
    const Json document = ParseJson(text);
    if (!document.is_object()) throw FormatError("The preferences are not a JSON object");
    Values values;
    for (const auto& [key, value] : document.items()) {
        if (!value.is_string()) throw FormatError("A preference is not a text");
        values[key] = value.get<std::string>();
    }
    return values;
}

Values ReadFile() {
    try {
        return Parse(File().Read());
    } catch (const FileNotFoundError&) {
    } catch (const FolderNotFoundError&) {
    } catch (const FormatError& error) {
        Log::Exception(error, "reading the preferences");
        Guarded("setting the preferences aside", [] { File().SetAside(); });
    }
    return {};
}

Values& Loaded() {
    if (!state.values) state.values = ReadFile();
    return *state.values;
}

Task<> SaveSoon() {
    constexpr float kPauseSeconds = 5;
    co_await StillMoment();
    Guarded("saving the preferences", Save);
    // A full disk may have room again long before the next change. One line in the log says enough.
    while (state.changed) {
        co_await Delay(kPauseSeconds);
        co_await StillMoment();
        try {
            Save();
        } catch (const std::exception&) {
        }
    }
    state.saveIsPlanned = false;
}

void MarkChanged() {
    state.changed = true;
    if (!std::exchange(state.saveIsPlanned, true)) SaveSoon();
}

}  // namespace

bool HasKey(std::string_view key) {
    return Loaded().contains(key);
}

std::string GetString(std::string_view key, std::string_view defaultValue) {
    const auto found = Loaded().find(key);
    return found != Loaded().end() ? found->second : std::string(defaultValue);
}

void SetString(std::string_view key, std::string_view value) {
    Loaded()[std::string(key)] = value;
    MarkChanged();
}

void DeleteKey(std::string_view key) {
    if (Loaded().erase(std::string(key)) > 0) MarkChanged();
}

void DeleteAll() {
    state.values = Values();
    MarkChanged();
}

void Save() {
    if (!state.changed) return;
    File().Write(Json(Loaded()).dump(2, ' ', false, Json::error_handler_t::replace));
    state.changed = false;
}

}  // namespace engine::Preferences
