#pragma once

#include <optional>
#include <string>

// The facts of this build, from the resource "BuildEnv". It is read at the first question.
namespace framework::BuildEnv {

// The value as a text; none when it is null. An unknown key is a MissingKeyError.
std::optional<std::string> GetPref(const std::string& key);

std::optional<std::string> GetFullVersionNumber();
std::optional<std::string> GetBuildVersion();
std::optional<std::string> GetBuildProductId();

// Reads the resource again.
void Refresh();

}  // namespace framework::BuildEnv
