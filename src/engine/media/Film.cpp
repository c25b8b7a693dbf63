#include "engine/media/Film.h"

#include <dlfcn.h>

#include <filesystem>

#include "engine/core/Errors.h"

namespace engine {
namespace {

// It is found from the program's own place, so that nobody else's can be taken for it.
OpenVideoFunction LoadModule() {
    const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe");
    const std::filesystem::path module = program.parent_path().parent_path() / "lib/duzavur/video.so";
    void* const library = dlopen(module.c_str(), RTLD_NOW | RTLD_LOCAL);
    void* const function = library ? dlsym(library, kOpenVideoFunction) : nullptr;
    if (!function) throw IOError(std::string("Films can't be played here: ") + dlerror());
    return reinterpret_cast<OpenVideoFunction>(function);
}

}  // namespace

Film::Film(std::string bytes) : m_Bytes(std::move(bytes)) {
    static const OpenVideoFunction open = LoadModule();
    std::string why;
    m_Decoder.reset(open(m_Bytes.data(), m_Bytes.size(), why));
    if (!m_Decoder) throw FormatError(why);
    m_Facts = m_Decoder->GetFacts();
}

Vector2 Film::Size() const {
    return {static_cast<float>(m_Facts.width), static_cast<float>(m_Facts.height)};
}

Image Film::Draw(float seconds, int width, int height) {
    Image picture(width, height);
    return m_Decoder->Draw(seconds, picture.Row(0), width, height) ? std::move(picture) : Image();
}

}  // namespace engine
