#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

// Small text helpers. None depends on the locale; letter case means that of ASCII letters.
namespace engine {

std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
bool EqualsIgnoreCase(std::string_view a, std::string_view b);
bool Contains(std::string_view text, std::string_view part);

std::string_view Trim(std::string_view text);
// Keeps empty pieces: "a,,b" has three, "" has one.
std::vector<std::string> Split(std::string_view text, char separator);
std::string Join(std::span<const std::string> pieces, std::string_view separator);
std::string ReplaceAll(std::string_view text, std::string_view from, std::string_view to);

// The whole text must be the number.
std::optional<int> ParseInt(std::string_view text);
std::optional<float> ParseFloat(std::string_view text);

// Counting in the characters of UTF-8, not in its bytes.
int CountCharacters(std::string_view text);
std::string_view FirstCharacters(std::string_view text, int count);

// As it is written in the source, with its namespace.
std::string TypeName(const std::type_info& type);

}  // namespace engine
