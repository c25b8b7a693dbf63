#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

// Zip archives, to and from memory. Nothing is ever unpacked to the disk, so an entry's name can lead nowhere.
namespace engine::Zip {

struct Entry {
    // With "/" between folders.
    std::string name;
    std::string bytes;

    bool operator==(const Entry&) const = default;
};

// A name that comes twice is an IOError.
std::string Pack(const std::vector<Entry>& entries);
// A broken archive is a FormatError, and so is one that holds more than `mostBytes` in all.
std::vector<Entry> Unpack(std::string_view archive, std::size_t mostBytes = 256 << 20);

}  // namespace engine::Zip
