#pragma once

#include <deque>
#include <functional>
#include <string>
#include <string_view>

#include "engine/input/InputEvent.h"

namespace engine {

// A finger that does what it was told, over time, through the same door as a real one.
// Its steps are planned in seconds, so it draws the same path at any frame rate. Places are device pixels, y down.
class ScriptedFinger {
public:
    static constexpr float kTapSeconds = 0.05f;
    static constexpr float kDragSeconds = 0.4f;
    static constexpr float kPatienceSeconds = 20;
    static constexpr std::string_view kSyntax =
        "steps with ; between them, places in pixels from the top left:\n"
        "wait SECONDS, tap X Y, drag X Y X Y [SECONDS], press X Y, move X Y [SECONDS], release,\n"
        "tap NAME and see NAME (on a canvas, such as Dialog/Ok; both wait for it), type TEXT,\n"
        "spot WHAT and hit WHAT (the same for any picture or text that is drawn), reach SCENE [SECONDS],\n"
        "key LETTER|escape|return|tab|backspace, away SECONDS, minimise SECONDS,\n"
        "resize WIDTH HEIGHT, shot FILE.png, quit";

    // From a text in the syntax above. Raises a FormatError that names the step it cannot read.
    static ScriptedFinger Parse(std::string_view script);

    bool IsDone() const { return m_Steps.empty(); }

    // These only plan.
    ScriptedFinger& Wait(float seconds);
    ScriptedFinger& Press(Vector2 at);
    ScriptedFinger& MoveTo(Vector2 to, float seconds = kDragSeconds);
    ScriptedFinger& Release();
    ScriptedFinger& Tap(Vector2 at);
    ScriptedFinger& Drag(Vector2 from, Vector2 to, float seconds = kDragSeconds);
    ScriptedFinger& PressKey(Key key);
    ScriptedFinger& Type(std::string text);
    // These two wait for the thing that the path names. When their patience ends, Advance raises Probe's error.
    ScriptedFinger& See(std::string path);
    ScriptedFinger& TapOn(std::string path);
    // The same for a picture, by its name, or a text, by its words, wherever it is drawn. Of several, the first.
    ScriptedFinger& Spot(std::string what);
    ScriptedFinger& Hit(std::string what);
    // Waits until that scene is in front.
    ScriptedFinger& Reach(std::string scene, float patience = kPatienceSeconds);
    // The window loses the keyboard for so long, or is out of sight too.
    ScriptedFinger& GoAway(float seconds);
    ScriptedFinger& Minimise(float seconds);
    ScriptedFinger& Then(std::function<void()> call);

    // Before each frame, with that frame's length.
    void Advance(double seconds);

private:
    struct Step {
        float seconds = 0;
        // Called with the part of the step that is done, last with 1.
        std::function<void(float)> perform;
        // Tried once a frame before the step, until it no longer misses an object.
        std::function<void()> attempt{};
        float patience = kPatienceSeconds;
    };

    ScriptedFinger& Post(InputEvent event);
    ScriptedFinger& Retry(std::function<void()> attempt, float patience = kPatienceSeconds);
    ScriptedFinger& TapWhere(std::function<Vector2()> find);
    bool Succeeds(const Step& step) const;

    std::deque<Step> m_Steps;
    Vector2 m_PlannedPosition;
    double m_TimeInStep = 0;
};

}  // namespace engine
