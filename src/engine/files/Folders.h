#pragma once

#include <filesystem>

// Where the user's files live. Asking creates nothing: a folder is made by the first file written into it.
namespace engine::Folders {

// Saves and logs: $XDG_DATA_HOME/duzavur, as a rule ~/.local/share/duzavur.
std::filesystem::path PersistentData();
// Preferences: $XDG_CONFIG_HOME/duzavur, as a rule ~/.config/duzavur.
std::filesystem::path Config();
// What can be fetched or made again: $XDG_CACHE_HOME/duzavur, as a rule ~/.cache/duzavur.
std::filesystem::path Cache();

// Puts all of them under one folder: the data in `root` itself, the others in its "config" and "cache".
// An empty path goes back to the user's own folders. Resetting the statics leaves this alone, so that a test can
// start the program twice on the same files and never falls back to the real ones.
void SetUserRoot(const std::filesystem::path& root);
bool HasUserRoot();

}  // namespace engine::Folders
