#pragma once

#include <filesystem>
#include <optional>
#include <string_view>

// What one installation sets otherwise than the defaults: hosts, keys, switches. It is one JSON object,
//     {"BackendSettings": {"host": "https://school.example", "oauth": {"clientId": "duzavur"}}}
// There is none until somebody gives one. Only the program's `main` looks for a file, so a test never meets the
// user's or the checkout's; it gives its own text to Use, after its bench has started.
namespace framework::Deployment {

// That of --deployment, else "deployment.json" among the preferences, else the one beside the assets.
std::optional<std::filesystem::path> FindFile();

// Takes the place of the one before; an empty text is none. An unknown name is a warning. Broken JSON or a value of
// the wrong kind is a FormatError, here and not when somebody loads that asset, and changes nothing.
void Use(std::string_view text);
// Uses the file that FindFile answers, if any. Its errors name the file.
void UseFile();

}  // namespace framework::Deployment
