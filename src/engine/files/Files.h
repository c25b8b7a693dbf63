#pragma once

#include <filesystem>
#include <string>
#include <string_view>

// Reads and writes the files the program owns. What it creates is private to the user.
// Failures are thrown as IOError.
namespace engine::Files {

// A missing file is a FileNotFoundError, a missing folder a FolderNotFoundError.
std::string Read(const std::filesystem::path& path);

// Replaces the file in one step: whatever happens, even a power cut, the path holds the whole old or the whole new
// content. Missing folders are made.
void WriteSafely(const std::filesystem::path& path, std::string_view content);

// Adds to the end of the file, without waiting for the disk. For logs.
void Append(const std::filesystem::path& path, std::string_view content);

void CreateFolders(const std::filesystem::path& folder);

// Whether a text from outside can be put into a file name: it has no path separator and no control character.
bool IsSafeNamePart(std::string_view text);

}  // namespace engine::Files
