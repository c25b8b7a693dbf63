#pragma once

#include <string>
#include <string_view>

// The small store of texts by key that all code of the program shares. It is read at its first use.
// Changes reach the disk together, in the next still moment or within a second, or with Save. On a full disk they wait
// for room.
namespace engine::Preferences {

bool HasKey(std::string_view key);
std::string GetString(std::string_view key, std::string_view defaultValue = {});

void SetString(std::string_view key, std::string_view value);
void DeleteKey(std::string_view key);
void DeleteAll();

// Writes now, if anything has changed. Throws IOError, and then the changes stay for the next attempt.
void Save();

}  // namespace engine::Preferences
