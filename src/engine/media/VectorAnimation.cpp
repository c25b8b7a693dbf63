#include "engine/media/VectorAnimation.h"

#include <rlottie.h>

#include <algorithm>

#include "engine/core/Errors.h"

namespace engine {
namespace {

constexpr std::size_t kMostBytes = 4 << 20;
constexpr float kMostFramesPerSecond = 60;
// One side over the other. To cover a screen, a strip would have to be drawn far beyond it.
constexpr float kLongestShape = 4;

class VectorAnimation : public IFrameSource {
public:
    explicit VectorAnimation(std::unique_ptr<rlottie::Animation> animation) : m_Animation(std::move(animation)) {
        std::size_t width = 0;
        std::size_t height = 0;
        m_Animation->size(width, height);
        m_Size = {static_cast<float>(width), static_cast<float>(height)};
    }

    Vector2 Size() const override { return m_Size; }
    // Its own answer leaves out the last frame.
    float Length() const override { return static_cast<float>(m_Animation->totalFrame()) / FramesPerSecond(); }
    float FramesPerSecond() const override { return static_cast<float>(m_Animation->frameRate()); }

    // The player only knows how to fit a whole picture in, so it gets an image that is larger in one direction.
    Image Draw(float seconds, int width, int height) override {
        const float scale = std::max(static_cast<float>(width) / m_Size.x, static_cast<float>(height) / m_Size.y);
        Image whole(std::max(width, RoundToInt(m_Size.x * scale)), std::max(height, RoundToInt(m_Size.y * scale)));
        const auto side = [](int pixels) { return static_cast<std::size_t>(pixels); };
        const std::size_t last = std::max<std::size_t>(m_Animation->totalFrame(), 1) - 1;
        const auto frame = static_cast<std::size_t>(std::max(0.0f, seconds) * FramesPerSecond() + 0.01f);
        m_Animation->renderSync(std::min(frame, last),
                                rlottie::Surface(whole.Row(0), side(whole.Width()), side(whole.Height()),
                                                 side(whole.Width()) * sizeof(std::uint32_t)));
        if (whole.Width() == width && whole.Height() == height) return whole;

        Image shown(width, height);
        const int left = (whole.Width() - width) / 2;
        const int top = (whole.Height() - height) / 2;
        for (int y = 0; y < height; ++y) std::copy_n(whole.Row(top + y) + left, width, shown.Row(y));
        return shown;
    }

private:
    std::unique_ptr<rlottie::Animation> m_Animation;
    Vector2 m_Size;
};

}  // namespace

std::unique_ptr<IFrameSource> ReadVectorAnimation(const std::string& json) {
    if (json.size() > kMostBytes) throw FormatError("The animation is too large");
    // It must not be kept for the next one of that name, nor open other files.
    auto animation = rlottie::Animation::loadFromData(json, "", "", false);
    if (!animation) throw FormatError("That is no animation");
    auto read = std::make_unique<VectorAnimation>(std::move(animation));
    const auto [shorter, longer] = std::minmax({read->Size().x, read->Size().y});
    const bool isUsable = shorter >= 1 && longer <= kLongestShape * shorter && read->FramesPerSecond() > 0 &&
                          read->FramesPerSecond() <= kMostFramesPerSecond && read->Length() > 0;
    if (!isUsable) throw FormatError("The animation has no sensible shape or speed");
    return read;
}

}  // namespace engine
