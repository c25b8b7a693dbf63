// Subtitles come from a server. Whatever it sends, both readers answer blocks that can be played.

#include <cstdint>
#include <cstdlib>

#include "hub/screens/video/SubtitleParsers.h"

template <class Parser>
static void Play(const std::string& text) {
    for (const auto& block : Parser().LoadText(text)) {
        if (!(block->From >= 0 && block->From < 86400 && block->To >= 0 && block->To < 86400)) std::abort();
    }
    Parser parser;
    parser.LoadFromString(text);
    for (double time = 0; parser.GetForTime(time); time += 1000) {
    }
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* bytes, std::size_t size) {
    const std::string text(reinterpret_cast<const char*>(bytes), size);
    Play<hub::VTTParser>(text);
    Play<hub::SRTParser>(text);
    return 0;
}
