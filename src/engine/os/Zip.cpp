#include "engine/os/Zip.h"

#include <zip.h>

#include "engine/core/Errors.h"

namespace engine::Zip {
namespace {

using Source = std::unique_ptr<zip_source_t, void (*)(zip_source_t*)>;
using Archive = std::unique_ptr<zip_t, void (*)(zip_t*)>;
using File = std::unique_ptr<zip_file_t, int (*)(zip_file_t*)>;

// The directory's end mark and nothing else. For an archive without entries the library writes no byte at all.
const std::string kEmptyArchive = "PK\5\6" + std::string(18, '\0');

// The bytes must outlive it.
Source SourceOf(std::string_view bytes) {
    Source source(zip_source_buffer_create(bytes.data(), bytes.size(), 0, nullptr), zip_source_free);
    if (!source) throw std::bad_alloc();
    return source;
}

// Null when it can't be opened. The source stays the caller's too.
Archive Open(const Source& source, int flags) {
    Archive archive(zip_open_from_source(source.get(), flags, nullptr), zip_discard);
    if (archive) zip_source_keep(source.get());
    return archive;
}

void RequireWritten(bool written) {
    if (!written) throw IOError("The archive can't be made");
}

void RequireSound(bool sound) {
    if (!sound) throw FormatError("The archive is broken");
}

std::string BytesOf(const Source& source) {
    zip_stat_t facts;
    RequireWritten(zip_source_stat(source.get(), &facts) == 0 && zip_source_open(source.get()) == 0);
    std::string bytes(facts.size, '\0');
    RequireWritten(zip_source_read(source.get(), bytes.data(), bytes.size()) == std::ssize(bytes));
    return bytes;
}

// Counts what really comes, since an archive may lie about its sizes.
std::string ReadEntry(const File& file, std::size_t mostBytes) {
    std::string bytes;
    std::array<char, 16384> piece;
    while (const zip_int64_t count = zip_fread(file.get(), piece.data(), piece.size())) {
        RequireSound(count > 0);
        bytes.append(piece.data(), count);
        if (bytes.size() > mostBytes) throw FormatError("The archive holds too much");
    }
    return bytes;
}

}  // namespace

std::string Pack(const std::vector<Entry>& entries) {
    if (entries.empty()) return kEmptyArchive;
    const Source target = SourceOf({});
    Archive archive = Open(target, ZIP_TRUNCATE);
    RequireWritten(archive != nullptr);
    for (const Entry& entry : entries) {
        Source content = SourceOf(entry.bytes);
        RequireWritten(zip_file_add(archive.get(), entry.name.c_str(), content.get(), ZIP_FL_ENC_GUESS) >= 0);
        // On success the archive has taken it, and below, closing has freed the archive.
        content.release();
    }
    RequireWritten(zip_close(archive.get()) == 0);
    archive.release();
    return BytesOf(target);
}

std::vector<Entry> Unpack(std::string_view bytes, std::size_t mostBytes) {
    RequireSound(!bytes.empty());
    const Source source = SourceOf(bytes);
    const Archive archive = Open(source, ZIP_RDONLY);
    RequireSound(archive != nullptr);
    std::vector<Entry> entries;
    for (zip_int64_t index = 0; index < zip_get_num_entries(archive.get(), 0); ++index) {
        const char* const name = zip_get_name(archive.get(), index, ZIP_FL_ENC_GUESS);
        const File file(zip_fopen_index(archive.get(), index, 0), zip_fclose);
        RequireSound(name && file);
        entries.push_back({name, ReadEntry(file, mostBytes)});
        mostBytes -= entries.back().bytes.size();
    }
    return entries;
}

}  // namespace engine::Zip
