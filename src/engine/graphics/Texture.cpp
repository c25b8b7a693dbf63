#include "engine/graphics/Texture.h"

#include <fmt/format.h>

#include <algorithm>
#include <deque>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <unordered_map>
#include <utility>

#include "engine/core/Log.h"
#include "engine/core/Resources.h"
#include "engine/graphics/PictureSource.h"

namespace engine {
namespace {

// Never emptied, not even between tests: whoever holds a picture may hold it for good.
struct Library {
    std::deque<Texture> resources;
    std::deque<Texture> madeAtRunTime;
    std::unordered_map<std::string, const Texture*> byFile;  // None for a broken file.
};

Library& TheLibrary() {
    static Library library;
    return library;
}

const Texture* Keep(std::deque<Texture>& shelf, std::string name, std::unique_ptr<PictureSource> source) {
    if (source) return &shelf.emplace_back(std::move(name), std::move(source));
    Log::Warning(fmt::format("Unreadable picture: {}", name));
    return nullptr;
}

std::optional<std::filesystem::path> FindFile(std::string_view path) {
    return Resources::Find(path, {".svg", ".png", ".jpg"});
}

const Texture* LoadFile(const std::filesystem::path& file, std::string_view path) {
    const auto [entry, isNew] = TheLibrary().byFile.try_emplace(file.native());
    if (isNew) {
        std::ostringstream bytes;
        bytes << std::ifstream(file, std::ios::binary).rdbuf();
        entry->second = Keep(TheLibrary().resources, std::string(path), PictureSource::FromBytes(bytes.view()));
    }
    return entry->second;
}

Texture* FindMadeAtRunTime(const Texture* texture) {
    std::deque<Texture>& made = TheLibrary().madeAtRunTime;
    const auto found = std::ranges::find(made, texture, [](const Texture& each) { return &each; });
    return found == made.end() ? nullptr : &*found;
}

}  // namespace

const Texture* Texture::Load(std::string_view path) {
    if (const auto file = FindFile(path)) return LoadFile(*file, path);
    Resources::ReportMissing("picture", path);
    return nullptr;
}

const Texture* Texture::TryLoad(std::string_view path) {
    const auto file = FindFile(path);
    return file ? LoadFile(*file, path) : nullptr;
}

const Texture* Texture::FromBytes(std::string_view bytes, std::string name) {
    return Keep(TheLibrary().madeAtRunTime, std::move(name), PictureSource::FromBytes(bytes));
}

const Texture* Texture::FromPixels(Image pixels, std::string name) {
    return Keep(TheLibrary().madeAtRunTime, std::move(name), PictureSource::FromPixels(std::move(pixels)));
}

const Texture* Texture::White() {
    static const Texture* const white = [] {
        Image pixel(1, 1);
        pixel.SetPixel(0, 0, Color::White());
        return Keep(TheLibrary().resources, "White", PictureSource::FromPixels(std::move(pixel)));
    }();
    return white;
}

void Texture::Destroy(const Texture* texture) {
    if (Texture* const made = FindMadeAtRunTime(texture)) made->m_Source.reset();
}

void Texture::Replace(const Texture* texture, Image pixels, AlphaKind alpha) {
    Texture* const made = FindMadeAtRunTime(texture);
    if (!made || made->IsDestroyed() || pixels.IsEmpty()) return;
    made->m_Width = pixels.Width();
    made->m_Height = pixels.Height();
    made->m_Source = PictureSource::FromPixels(std::move(pixels), alpha);
    ++made->m_Revision;
}

Texture::Texture(std::string path, std::unique_ptr<PictureSource> source)
    : m_Path(std::move(path)), m_Source(std::move(source)), m_Width(m_Source->Width()), m_Height(m_Source->Height()) {}

Texture::~Texture() = default;

std::string Texture::Name() const {
    return m_Path.substr(m_Path.rfind('/') + 1);
}

Image Texture::Pixels(int width, int height) const {
    return m_Source && width > 0 && height > 0 ? m_Source->Render(width, height) : Image(width, height);
}

}  // namespace engine
