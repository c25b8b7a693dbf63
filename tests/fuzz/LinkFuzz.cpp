// Whatever another program hands over: what passes for a link is one short line, and its log line holds no parameter.

#include <cstdint>
#include <cstdlib>

#include "engine/os/Links.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* bytes, std::size_t size) {
    const std::string_view text(reinterpret_cast<const char*>(bytes), size);
    if (!engine::Links::IsLink(text)) return 0;
    const std::string logged = engine::Links::WithoutParameters(text);
    const bool isOneLine = text.find_first_of(std::string_view("\r\n\0", 3)) == text.npos;
    const bool isFitForTheLog = logged.find("://") != logged.npos && logged.find_first_of("?#") == logged.npos;
    if (size > engine::Links::kLongest || !isOneLine || !isFitForTheLog) std::abort();
    return 0;
}
