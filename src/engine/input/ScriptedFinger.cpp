#include "engine/input/ScriptedFinger.h"

#include <map>
#include <span>

#include "engine/app/Application.h"
#include "engine/core/Errors.h"
#include "engine/core/Strings.h"
#include "engine/graphics/Display.h"
#include "engine/graphics/Window.h"
#include "engine/input/Input.h"

namespace engine {
namespace {

using Action = PointerEvent::Action;

// The words after a step's verb.
struct Arguments {
    std::span<const std::string> words;

    const std::string& Word(std::size_t at) const { return at < words.size() ? words[at] : throw FormatError(); }
    float Number(std::size_t at) const {
        const auto number = ParseFloat(Word(at));
        return number && std::isfinite(*number) ? *number : throw FormatError();
    }
    Vector2 Place(std::size_t at) const { return {Number(at), Number(at + 1)}; }
    float Seconds(std::size_t at) const { return at < words.size() ? Number(at) : ScriptedFinger::kDragSeconds; }
    int WindowSide(std::size_t at) const {
        const int side = RoundToInt(Number(at));
        return side >= 1 && side <= Window::kLargestSide ? side : throw FormatError();
    }
    Key NamedKey() const {
        const std::string name = ToLower(Word(0));
        if (name.size() == 1) {
            return Key{name.front()};
        }
        return name == "escape" ? Key::Escape : name == "return" ? Key::Return : throw FormatError();
    }
};

void PlanResize(ScriptedFinger& finger, Arguments is) {
    finger.Then([width = is.WindowSide(0), height = is.WindowSide(1)] { Display::Resize(width, height); });
}

void PlanShot(ScriptedFinger& finger, Arguments is) {
    // A step comes before its frame, and before the first frame there is nothing to save.
    if (finger.IsDone()) {
        finger.Wait(ScriptedFinger::kTapSeconds);
    }
    finger.Then([file = is.Word(0)] {
        if (!Display::SaveScreenshot(file)) {
            throw IOError("The script ends, since its screenshot was not saved");
        }
    });
}

struct Verb {
    std::string_view name;
    void (*plan)(ScriptedFinger&, Arguments);
};

constexpr Verb kVerbs[] = {
    {"wait", [](ScriptedFinger& finger, Arguments is) { finger.Wait(is.Number(0)); }},
    {"tap", [](ScriptedFinger& finger, Arguments is) { finger.Tap(is.Place(0)); }},
    {"drag", [](ScriptedFinger& finger, Arguments is) { finger.Drag(is.Place(0), is.Place(2), is.Seconds(4)); }},
    {"press", [](ScriptedFinger& finger, Arguments is) { finger.Press(is.Place(0)); }},
    {"move", [](ScriptedFinger& finger, Arguments is) { finger.MoveTo(is.Place(0), is.Seconds(2)); }},
    {"release", [](ScriptedFinger& finger, Arguments) { finger.Release(); }},
    {"key", [](ScriptedFinger& finger, Arguments is) { finger.PressKey(is.NamedKey()); }},
    {"resize", PlanResize},
    {"shot", PlanShot},
    {"quit", [](ScriptedFinger& finger, Arguments) { finger.Then(Application::Quit); }},
};

void PlanStep(ScriptedFinger& finger, std::string_view step) {
    std::vector<std::string> words = Split(step, ' ');
    std::erase(words, "");
    try {
        const auto* verb = std::ranges::find(kVerbs, words.front(), &Verb::name);
        if (verb == std::end(kVerbs)) {
            throw FormatError();
        }
        verb->plan(finger, {std::span(words).subspan(1)});
    } catch (const FormatError&) {
        throw FormatError("The finger cannot do \"" + std::string(step) + "\"");
    }
}

}  // namespace

ScriptedFinger ScriptedFinger::Parse(std::string_view script) {
    ScriptedFinger finger;
    for (const std::string& step : Split(ReplaceAll(script, "\n", ";"), ';')) {
        if (!Trim(step).empty()) {
            PlanStep(finger, Trim(step));
        }
    }
    return finger;
}

ScriptedFinger& ScriptedFinger::Wait(float seconds) {
    m_Steps.push_back({seconds, [](float) {}});
    return *this;
}

ScriptedFinger& ScriptedFinger::Press(Vector2 at) {
    m_PlannedPosition = at;
    return Post(PointerEvent{Action::Press, at});
}

ScriptedFinger& ScriptedFinger::MoveTo(Vector2 to, float seconds) {
    const Vector2 from = std::exchange(m_PlannedPosition, to);
    m_Steps.push_back({seconds, [from, to](float done) {
                           Input::Post(PointerEvent{Action::Move, done < 1 ? Lerp(from, to, done) : to});
                       }});
    return *this;
}

ScriptedFinger& ScriptedFinger::Release() {
    return Post(PointerEvent{Action::Release, m_PlannedPosition});
}

ScriptedFinger& ScriptedFinger::Tap(Vector2 at) {
    return Press(at).Wait(kTapSeconds).Release();
}

ScriptedFinger& ScriptedFinger::Drag(Vector2 from, Vector2 to, float seconds) {
    // Like a real finger, it comes to rest before it lifts.
    return Press(from).MoveTo(to, seconds).Wait(kTapSeconds).Release();
}

ScriptedFinger& ScriptedFinger::PressKey(Key key) {
    return Post(KeyEvent{KeyEvent::Action::Press, key})
        .Wait(kTapSeconds)
        .Post(KeyEvent{KeyEvent::Action::Release, key});
}

ScriptedFinger& ScriptedFinger::Then(std::function<void()> call) {
    m_Steps.push_back({0, [call = std::move(call)](float) { call(); }});
    return *this;
}

ScriptedFinger& ScriptedFinger::Post(InputEvent event) {
    return Then([event = std::move(event)] { Input::Post(event); });
}

// The frame shows the finger as it is at the frame's start, so a press is seen where it was made.
void ScriptedFinger::Advance(double seconds) {
    constexpr double kRoundingSlack = 1e-6;
    while (!m_Steps.empty() && m_TimeInStep + kRoundingSlack >= m_Steps.front().seconds) {
        const Step step = std::move(m_Steps.front());
        m_Steps.pop_front();
        m_TimeInStep -= step.seconds;
        step.perform(1);
    }
    if (m_Steps.empty()) {
        m_TimeInStep = 0;
        return;
    }
    if (m_TimeInStep > 0) {
        m_Steps.front().perform(static_cast<float>(m_TimeInStep / m_Steps.front().seconds));
    }
    m_TimeInStep += seconds;
}

}  // namespace engine
