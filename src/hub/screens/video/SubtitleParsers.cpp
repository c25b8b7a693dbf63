/*
 * Turns WebVTT and SubRip text into a queue of timed blocks and hands them out by time. Both
 * readers go line by line: they pass over lines until one holds two times, then gather words up to
 * an empty line or the end. GetForTime takes used blocks off the front, so it relies on blocks in
 * order of time and on a time that only rises.
 */
#include "hub/screens/video/SubtitleParsers.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Resources.h"
#include "engine/core/Strings.h"

namespace hub {

using namespace engine;

namespace {

// The pair has to be replaced first. Otherwise "\r\n" would become two line ends, and the empty
// line between them would end a block too early.
std::vector<std::string> LinesOf(const std::string& text) {
    return Split(ReplaceAll(ReplaceAll(text, "\r\n", "\n"), "\r", "\n"), '\n');
}

// "1:02:03.5" is 3723.5: hours, minutes and seconds, with or without a fraction.
std::optional<double> SecondsOf(std::string_view text) {
    const std::vector<std::string> parts = Split(text, ':');
    if (parts.size() != 3) return std::nullopt;
    constexpr std::array<int, 3> kLimits{24, 60, 60};
    double seconds = 0;
    for (std::size_t i = 0; i < parts.size(); ++i) {
        const std::vector<std::string> halves = Split(parts[i], '.');
        const bool mayHaveFraction = i == 2;
        const auto isNumber = [](std::string_view digits) {
            // Seven digits always fit into an int, so the results of ParseInt below can be used
            // unchecked.
            constexpr std::size_t kMostDigits = 7;
            return !digits.empty() && digits.size() <= kMostDigits &&
                   digits.find_first_not_of("0123456789") == digits.npos;
        };
        if (halves.size() > (mayHaveFraction ? 2 : 1) || !isNumber(halves[0])) return std::nullopt;
        const int whole = *ParseInt(halves[0]);
        if (whole >= kLimits[i]) return std::nullopt;
        seconds = 60 * seconds + whole;
        if (halves.size() == 1) continue;
        if (!isNumber(halves[1])) return std::nullopt;
        // The number of digits gives the weight: "5" adds 0.5 and "050" adds 50 / 1000 = 0.05.
        seconds += *ParseInt(halves[1]) / std::pow(10.0, static_cast<double>(halves[1].size()));
    }
    return seconds;
}

struct Span {
    double from = 0;
    double to = 0;
};

// Reads each half as `tidy` leaves it.
template <class Tidy>
std::optional<Span> SpanOf(std::string_view line, Tidy tidy) {
    constexpr std::string_view kArrow = "-->";
    std::vector<std::string> halves;
    // Cuts at each arrow and drops empty pieces; exactly two must remain. After the last piece
    // `end` is the size of the line, so `start` moves beyond it and the loop ends.
    for (std::size_t start = 0; start <= line.size();) {
        const std::size_t end = std::min(line.find(kArrow, start), line.size());
        if (end > start) halves.push_back(tidy(line.substr(start, end - start)));
        start = end + kArrow.size();
    }
    if (halves.size() != 2) return std::nullopt;
    const auto from = SecondsOf(halves[0]);
    const auto to = SecondsOf(halves[1]);
    return from && to ? std::optional(Span{*from, *to}) : std::nullopt;
}

std::optional<Span> VTTSpanOf(std::string_view line) {
    return SpanOf(line, [](std::string_view half) {
        // WebVTT may leave out the hours, which SecondsOf needs. "01:02.500" has 9 characters and
        // becomes "00:01:02.500", which is 62.5; with its hours it has 12 and stays as it is.
        constexpr std::size_t kLongestWithoutHours = 11;
        const std::string time = ReplaceAll(half, " ", "");
        return time.size() <= kLongestWithoutHours ? "00:" + time : time;
    });
}

// SubRip writes the fraction after a comma, and SecondsOf expects a point: "00:00:01,600" is read
// as 1.6.
std::optional<Span> SRTSpanOf(std::string_view line) {
    return SpanOf(ReplaceAll(line, ",", "."), [](std::string_view half) { return std::string(Trim(half)); });
}

}  // namespace

// The same object each time, so callers can recognise a pause by comparing pointers.
const std::shared_ptr<const VTTSubtitleBlock>& VTTSubtitleBlock::Blank() {
    static const auto blank = std::make_shared<const VTTSubtitleBlock>();
    return blank;
}

const std::shared_ptr<const SRTSubtitleBlock>& SRTSubtitleBlock::Blank() {
    static const auto blank = std::make_shared<const SRTSubtitleBlock>();
    return blank;
}

template <class Block>
void SubtitleParser<Block>::LoadFromResoucesPath(const std::string& resourcePath) {
    // If the resource can't be loaded, this is logged and the queue stays as it was.
    const auto text = Resources::LoadText(resourcePath);
    text ? LoadFromString(*text) : Log::Error("Failed to load subtitle file:" + resourcePath);
}

template <class Block>
typename SubtitleParser<Block>::BlockPtr SubtitleParser<Block>::GetForTime(double time) {
    // The start belongs to a block and the end doesn't: one from 2 to 4 is returned at 2 and
    // removed at 4.
    if (!subtitles.empty() && time >= subtitles.front()->To) subtitles.pop_front();
    if (subtitles.empty()) return nullptr;
    return time < subtitles.front()->From ? Block::Blank() : subtitles.front();
}

// The bodies of the template are in this file only, so both kinds have to be instantiated here for
// other files to link.
template class SubtitleParser<VTTSubtitleBlock>;
template class SubtitleParser<SRTSubtitleBlock>;

VTTParser::Blocks VTTParser::LoadText(const std::string& text) const {
    Blocks blocks;
    std::optional<Span> span;
    std::string words;
    const std::vector<std::string> lines = LinesOf(text);
    for (const std::string& line : lines) {
        // Whatever isn't a line of times is passed over here, such as the header, notes and names
        // of cues.
        if (!span) {
            span = VTTSpanOf(line);
            continue;
        }
        words += line;
        // The address tells the last line from others with the same text. It closes a block that
        // has no empty line after it.
        if (!line.empty() && &line != &lines.back()) continue;
        blocks.push_back(std::make_shared<VTTSubtitleBlock>(span->to - span->from, span->from, span->to, words));
        span.reset();
        words.clear();
    }
    return blocks;
}

SRTParser::Blocks SRTParser::LoadText(const std::string& text) const {
    Blocks blocks;
    std::optional<int> index;
    std::optional<Span> span;
    std::string words;
    const std::vector<std::string> lines = LinesOf(text);
    for (const std::string& line : lines) {
        if (!index) {
            // A line that isn't a number leaves the index empty, so the next line is tried.
            index = ParseInt(Trim(line));
            continue;
        }
        if (!span) {
            span = SRTSpanOf(line);
            continue;
        }
        words += line;
        if (!line.empty() && &line != &lines.back()) continue;
        blocks.push_back(
            std::make_shared<SRTSubtitleBlock>(*index, span->to - span->from, span->from, span->to, words));
        // All three start afresh. If the index stayed, the next number would be passed over as a
        // line without times, and its block would carry the old index.
        index.reset();
        span.reset();
        words.clear();
    }
    return blocks;
}

}  // namespace hub
