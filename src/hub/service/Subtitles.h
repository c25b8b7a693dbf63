#pragma once

#include <string>

// Where a film that is published in pieces (RFC 8216) has its subtitles. A list without them is a FormatError.
namespace hub::Subtitles {

// The list for that language, from the list of all there is.
std::string FindPlaylist(const std::string& masterPlaylist, const std::string& language);
// The file itself, from the list that stands at `playlistUrl`.
std::string FindFile(const std::string& playlist, std::string playlistUrl);

}  // namespace hub::Subtitles
