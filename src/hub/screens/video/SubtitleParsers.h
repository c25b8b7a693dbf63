#pragma once

#include <deque>
#include <memory>
#include <string>
#include <string_view>

// Readers of two subtitle formats, each for the small part of it that the product's films use. A line that they can't
// read is passed over. Times are seconds.
namespace hub {

struct VTTSubtitleBlock {
    // The one for the time between two others. Blocks are compared by identity.
    static const std::shared_ptr<const VTTSubtitleBlock>& Blank();

    double Length = 0;
    double From = 0;
    double To = 0;
    std::string Text;
};

struct SRTSubtitleBlock {
    static const std::shared_ptr<const SRTSubtitleBlock>& Blank();

    int Index = 0;
    double Length = 0;
    double From = 0;
    double To = 0;
    std::string Text;
};

// What both share: a list that is used up by one playing of the film.
template <class Block>
class SubtitleParser {
public:
    using BlockPtr = std::shared_ptr<const Block>;
    using Blocks = std::deque<BlockPtr>;

    virtual ~SubtitleParser() = default;

    // In the order of the file, and nothing is kept.
    virtual Blocks LoadText(const std::string& text) const = 0;

    void LoadFromString(const std::string& fileContent) { subtitles = LoadText(fileContent); }
    // A missing one is an error in the log, and then the old blocks stay.
    void LoadFromResoucesPath(const std::string& resourcePath);

    // The blank one between two blocks, and none after the last. Each call drops at most one, for good.
    BlockPtr GetForTime(double time);

private:
    Blocks subtitles;
};

// WebVTT. The lines of a block run together, and a block with settings after its time is left out.
class VTTParser final : public SubtitleParser<VTTSubtitleBlock> {
public:
    Blocks LoadText(const std::string& text) const override;
};

// SubRip, whose blocks are numbered.
class SRTParser final : public SubtitleParser<SRTSubtitleBlock> {
public:
    Blocks LoadText(const std::string& text) const override;
};

}  // namespace hub
