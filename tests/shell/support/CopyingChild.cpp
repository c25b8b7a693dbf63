/*
 * Reads the teaching hand's fingertip from the drawn pictures, records its strokes, and replays
 * them with the bench's finger. `CopyTheHand` lets `Watch` follow the whole demonstration first,
 * and only then turns the recorded touches into taps, flicks and drags. HandClick or HandDrag
 * counts as pressing; HandPoint only keeps the hand in sight between presses.
 */
#include "shell/support/CopyingChild.h"

#include "engine/core/Time.h"
#include "gui/screen/GUIUtility.h"

namespace test {
namespace {

using namespace engine;

// Where tools/art/hand.py draws it, as a share of the picture.
constexpr Vector2 kFingertipInPicture{42.0f / 144, 46.0f / 144};
constexpr float kSecondsOfPatience = 7;
// A stroke that the hand makes faster than this is a flick to the child.
constexpr float kLongestFlick = 0.8f;
constexpr float kSecondsOfFlick = 0.3f;
constexpr float kSecondsOfTap = 0.08f;
constexpr float kSecondsToLook = 0.6f;

}  // namespace

// The fingertip is a fixed share of the first such picture: one of 72 by 72 at (100, 200) puts it
// at (121, 223).
std::optional<Vector2> CopyingChild::FingertipOf(std::string_view hand) const {
    const std::vector<DrawCommand> pictures = m_Bench.Drawn().Pictures(hand);
    if (pictures.empty()) return std::nullopt;
    const Rect picture = pictures.front().Bounds();
    return picture.Position() + Scale(picture.Size(), kFingertipInPicture);
}

std::optional<Vector2> CopyingChild::PressingFingertip() const {
    const std::optional<Vector2> tapping = FingertipOf("HandClick");
    return tapping ? tapping : FingertipOf("HandDrag");
}

std::optional<Vector2> CopyingChild::Fingertip() const {
    const std::optional<Vector2> pressing = PressingFingertip();
    return pressing ? pressing : FingertipOf("HandPoint");
}

std::vector<CopyingChild::Touch> CopyingChild::Watch() {
    std::vector<Touch> touches;
    const auto isPressing = [this] { return PressingFingertip().has_value(); };
    if (!m_Bench.RunUntil(isPressing, kSecondsOfPatience)) return touches;

    while (isPressing()) {
        onSight();
        const float start = Time::Now();
        Touch& touch = touches.emplace_back(Touch{.down = *PressingFingertip(), .up = {}, .seconds = 0});
        // The end is taken before this loop runs a frame, so even the shortest touch has one;
        // later the last place seen while pressing stands.
        for (; isPressing(); m_Bench.RunFrames()) touch.up = *PressingFingertip();
        touch.seconds = Time::Now() - start;
        if (touch.up != touch.down) onSight();
        // If the pointing hand goes too before another press, the outer loop ends.
        m_Bench.RunUntil([&] { return isPressing() || !FingertipOf("HandPoint"); });
    }
    return touches;
}

bool CopyingChild::CopyTheHand() {
    const std::vector<Touch> touches = Watch();
    const Vector2 missOfPress = gui::GUIUtility::AdaptToScreen(m_Manner.missOfPress);
    const Vector2 missOfDrop = gui::GUIUtility::AdaptToScreen(m_Manner.missOfDrop);
    ScriptedFinger& finger = m_Bench.Finger();
    for (std::size_t i = 0; i < touches.size(); ++i) {
        const auto [down, up, seconds] = touches[i];
        if (down == up) {
            // A touch that starts where this tap was follows after 0.08 seconds instead of 0.6, so
            // that a double tap stays one.
            const bool isFirstOfTwo = i + 1 < touches.size() && touches[i + 1].down == down;
            finger.Press(down + missOfPress)
                .Wait(kSecondsOfTap)
                .Release()
                .Wait(isFirstOfTwo ? kSecondsOfTap : kSecondsToLook);
        } else {
            // A stroke seen for 0.6 seconds becomes a flick of 0.3; one of 1.2 takes 0.5 with
            // `kHasty` and 1.8 with `kCareful`.
            finger.Drag(down + missOfPress, up + missOfDrop,
                        seconds < kLongestFlick ? kSecondsOfFlick : m_Manner.secondsOfDrag);
            finger.Wait(kSecondsToLook);
        }
    }
    m_Bench.RunFinger();
    return !touches.empty();
}

}  // namespace test
