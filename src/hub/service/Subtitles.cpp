/*
 * Finds the subtitle file of a streamed video in two steps over texts that the caller has loaded.
 * FindPlaylist takes the address of a language's playlist from the master playlist, and FindFile
 * takes the file from that playlist and makes its address complete.
 */
#include "hub/service/Subtitles.h"

#include "engine/core/Errors.h"
#include "engine/core/Strings.h"

namespace hub {
namespace {

using namespace engine;

// The pair goes first; otherwise "\r\n" would become two breaks with an empty line between them.
std::vector<std::string> Lines(const std::string& text) {
    return Split(ReplaceAll(ReplaceAll(text, "\r\n", "\n"), "\r", "\n"), '\n');
}

// Up to the last slash, which goes too.
void CutLastPart(std::string& url) {
    const std::size_t slash = url.rfind('/');
    if (slash == std::string::npos) throw FormatError("The subtitles lie outside their server");
    url.resize(slash);
}

}  // namespace

std::string Subtitles::FindPlaylist(const std::string& masterPlaylist, const std::string& language) {
    constexpr std::string_view kAddress = "URI=\"";
    for (const std::string& line : Lines(masterPlaylist)) {
        // The closing quote belongs to the search, so "en" doesn't match "en-US".
        if (!line.starts_with("#EXT-X-MEDIA:TYPE=SUBTITLES") || !Contains(line, "LANGUAGE=\"" + language + "\""))
            continue;
        const std::size_t start = line.rfind(kAddress);
        // An entry without an address gives an empty text, while a language that isn't listed
        // throws.
        if (start == std::string::npos) return "";
        const std::size_t end = line.find('"', start + kAddress.size());
        if (end == std::string::npos) throw FormatError("The list of subtitles breaks off");
        return line.substr(start + kAddress.size(), end - start - kAddress.size());
    }
    throw FormatError("no subtitle for language:" + language);
}

std::string Subtitles::FindFile(const std::string& playlist, std::string playlistUrl) {
    const std::vector<std::string> lines = Lines(playlist);
    const auto found =
        std::ranges::find_if(lines, [](const std::string& line) { return Contains(line, "texttrack/"); });
    if (found == lines.end()) throw FormatError("The list names no file with subtitles");
    std::string_view file = *found;
    // Each "../" takes one part off, and the cut after the loop takes one more: "s/a/b/list" with
    // "../texttrack/x" becomes "s/a/texttrack/x".
    for (; file.starts_with("../"); file.remove_prefix(3)) CutLastPart(playlistUrl);
    CutLastPart(playlistUrl);
    return playlistUrl + "/" + std::string(file);
}

}  // namespace hub
