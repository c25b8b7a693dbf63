/*
 * Turns a script of steps, separated by semicolons or line breaks, into a queue of timed actions
 * and plays it back. Parse finds each step's verb in kVerbs and calls the planning methods, which
 * only append to m_Steps; Advance performs them as time passes. Pointer, key and text steps go out
 * through Input::Post, others call the display or the application directly. Steps that look for
 * something are tried again until it is there or their patience runs out.
 */
#include "engine/input/ScriptedFinger.h"

#include <limits>
#include <map>
#include <memory>
#include <span>

#include "engine/app/Application.h"
#include "engine/canvas/Probe.h"
#include "engine/core/Errors.h"
#include "engine/core/Strings.h"
#include "engine/graphics/Display.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Window.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"

namespace engine {
namespace {

using Action = PointerEvent::Action;

// The words after a step's verb.
struct Arguments {
    // A view into the list that PlanStep holds, as `rest` is into the script. Neither outlives the
    // planning call, so a step that runs later has to copy what it needs.
    std::span<const std::string> words;
    // All of them as they were written.
    std::string_view rest;

    std::string Text() const { return rest.empty() ? throw FormatError() : std::string(rest); }
    // A name may be a number, as a key's is; a place is two.
    bool IsPlace() const { return words.size() == 2 && ParseFloat(words.front()); }
    const std::string& Word(std::size_t at) const { return at < words.size() ? words[at] : throw FormatError(); }
    float Number(std::size_t at) const {
        const auto number = ParseFloat(Word(at));
        // Infinity and NaN are refused along with words that are no number.
        return number && std::isfinite(*number) ? *number : throw FormatError();
    }
    Vector2 Place(std::size_t at) const { return {Number(at), Number(at + 1)}; }
    float Seconds(std::size_t at) const { return at < words.size() ? Number(at) : ScriptedFinger::kDragSeconds; }
    int WindowSide(std::size_t at) const {
        // Rounding comes before the check, so 0.4 becomes 0 and is refused.
        const int side = RoundToInt(Number(at));
        return side >= 1 && side <= Window::kLargestSide ? side : throw FormatError();
    }
    Key NamedKey() const {
        const std::string name = ToLower(Word(0));
        // Any single character names its own key, after lowering: both "A" and "a" give Key::A,
        // and "7" gives Key{'7'}.
        if (name.size() == 1) {
            return Key{name.front()};
        }
        const std::map<std::string, Key> named{
            {"escape", Key::Escape}, {"return", Key::Return}, {"tab", Key::Tab}, {"backspace", Key::Backspace}};
        return named.contains(name) ? named.at(name) : throw FormatError();
    }
};

void PlanResize(ScriptedFinger& finger, Arguments is) {
    // The sides are read while planning, so a bad number stops Parse and not the running script.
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

void PlanReach(ScriptedFinger& finger, Arguments is) {
    finger.Reach(is.Word(0), is.words.size() > 1 ? is.Number(1) : ScriptedFinger::kPatienceSeconds);
}

Vector2 PlaceOfDrawn(const std::string& what) {
    const DrawList& frame = Display::LastFrame();
    // Pictures win over text, and of several with the same name the first is taken.
    if (frame.HasPicture(what)) return frame.Pictures(what).front().Center();
    if (const auto text = frame.FindText(what)) return text->Center();
    throw MissingObjectError("The scene " + Scenes::Active().Name() + " shows no picture or text \"" + what + "\"");
}

void SetFocus(bool focused) {
    Application::FocusChanged()(focused);
}

void SetMinimised(bool minimised) {
    Display::PretendHidden(minimised);
    Application::PauseChanged()(minimised);
}

// No step can have more words than this, so names and texts with spaces pass the check.
constexpr std::size_t kAnyWords = std::numeric_limits<std::size_t>::max();

struct Verb {
    std::string_view name;
    // An upper limit only. Too few words are noticed by Arguments, which throws when a missing one
    // is asked for.
    std::size_t mostWords;
    void (*plan)(ScriptedFinger&, Arguments);
};

// Each row plans one verb. For example "tap 120 300" is a tap at a place, while "tap Play" looks
// for something to tap once its turn comes.
constexpr Verb kVerbs[] = {
    {"wait", 1, [](ScriptedFinger& finger, Arguments is) { finger.Wait(is.Number(0)); }},
    {"tap", kAnyWords,
     [](ScriptedFinger& finger, Arguments is) { is.IsPlace() ? finger.Tap(is.Place(0)) : finger.TapOn(is.Text()); }},
    {"see", kAnyWords, [](ScriptedFinger& finger, Arguments is) { finger.See(is.Text()); }},
    {"spot", kAnyWords, [](ScriptedFinger& finger, Arguments is) { finger.Spot(is.Text()); }},
    {"hit", kAnyWords, [](ScriptedFinger& finger, Arguments is) { finger.Hit(is.Text()); }},
    {"reach", 2, PlanReach},
    {"type", kAnyWords, [](ScriptedFinger& finger, Arguments is) { finger.Type(is.Text()); }},
    {"away", 1, [](ScriptedFinger& finger, Arguments is) { finger.GoAway(is.Number(0)); }},
    {"minimise", 1, [](ScriptedFinger& finger, Arguments is) { finger.Minimise(is.Number(0)); }},
    {"drag", 5, [](ScriptedFinger& finger, Arguments is) { finger.Drag(is.Place(0), is.Place(2), is.Seconds(4)); }},
    {"press", 2, [](ScriptedFinger& finger, Arguments is) { finger.Press(is.Place(0)); }},
    {"move", 3, [](ScriptedFinger& finger, Arguments is) { finger.MoveTo(is.Place(0), is.Seconds(2)); }},
    {"release", 0, [](ScriptedFinger& finger, Arguments) { finger.Release(); }},
    {"key", 1, [](ScriptedFinger& finger, Arguments is) { finger.PressKey(is.NamedKey()); }},
    {"resize", 2, PlanResize},
    {"shot", 1, PlanShot},
    {"quit", 0, [](ScriptedFinger& finger, Arguments) { finger.Then(Application::Quit); }},
};

// The step must be trimmed and not blank, as Parse sees to: words.front() needs a word, and the
// cut below assumes that the verb stands at the very start.
void PlanStep(ScriptedFinger& finger, std::string_view step) {
    std::vector<std::string> words = Split(step, ' ');
    // Several spaces in a row leave empty words, which would count against the verb's limit.
    std::erase(words, "");
    try {
        const auto* verb = std::ranges::find(kVerbs, words.front(), &Verb::name);
        // A ; that was forgotten would else hide all the steps behind it.
        if (verb == std::end(kVerbs) || words.size() - 1 > verb->mostWords) {
            throw FormatError();
        }
        // Besides the split words, the verb gets the text uncut: "type a  b" keeps both of its
        // spaces.
        verb->plan(finger, {std::span(words).subspan(1), Trim(step.substr(words.front().size()))});
    } catch (const FormatError&) {
        // The errors thrown above carry no message, so this one names the step.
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
    // Where the finger will be once the steps planned so far have run, not where it is now. MoveTo
    // starts from it and Release lifts there.
    m_PlannedPosition = at;
    return Post(PointerEvent{Action::Press, at});
}

ScriptedFinger& ScriptedFinger::MoveTo(Vector2 to, float seconds) {
    const Vector2 from = std::exchange(m_PlannedPosition, to);
    m_Steps.push_back({seconds, [from, to](float done) {
                           // The end is posted as given, not interpolated, so the finger arrives
                           // exactly at its goal.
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

ScriptedFinger& ScriptedFinger::Type(std::string text) {
    return Post(TextEvent{std::move(text)}).Wait(kTapSeconds);
}

ScriptedFinger& ScriptedFinger::See(std::string path) {
    // What is found is dropped; the step only waits for the search to stop throwing
    // MissingObjectError.
    return Retry([path = std::move(path)] { Probe::Find(path); });
}

ScriptedFinger& ScriptedFinger::TapOn(std::string path) {
    return TapWhere([path = std::move(path)] { return Probe::Aim(path); });
}

ScriptedFinger& ScriptedFinger::Spot(std::string what) {
    return Retry([what = std::move(what)] { PlaceOfDrawn(what); });
}

ScriptedFinger& ScriptedFinger::Hit(std::string what) {
    return TapWhere([what = std::move(what)] { return PlaceOfDrawn(what); });
}

ScriptedFinger& ScriptedFinger::Reach(std::string scene, float patience) {
    // Takes its own copy of the name, since the look happens long after this call has returned.
    const auto look = [scene = std::move(scene)] {
        const std::string& front = Scenes::Active().Name();
        if (front != scene) throw MissingObjectError("The scene " + scene + " has not come after " + front);
    };
    return Retry(look, patience);
}

ScriptedFinger& ScriptedFinger::TapWhere(std::function<Vector2()> find) {
    // The place is known only when the search succeeds during play. The three steps share it
    // through this pointer, so the release goes where the press went even if the target has moved
    // since.
    const auto place = std::make_shared<Vector2>();
    const auto post = [place](Action action) { return [=] { Input::Post(PointerEvent{action, *place}); }; };
    // The last wait lets the screen answer before the next step looks at it.
    return Retry([place, find = std::move(find)] { *place = find(); })
        .Then(post(Action::Press))
        .Wait(kTapSeconds)
        .Then(post(Action::Release))
        .Wait(kTapSeconds);
}

ScriptedFinger& ScriptedFinger::GoAway(float seconds) {
    return Then([] { SetFocus(false); }).Wait(seconds).Then([] { SetFocus(true); });
}

// Coming back mirrors leaving: the focus is lost first and regained last, with the window hidden
// only in between.
ScriptedFinger& ScriptedFinger::Minimise(float seconds) {
    return Then([] { SetFocus(false); })
        .Then([] { SetMinimised(true); })
        .Wait(seconds)
        .Then([] { SetMinimised(false); })
        .Then([] { SetFocus(true); });
}

ScriptedFinger& ScriptedFinger::Then(std::function<void()> call) {
    // A step of no length, so several in a row run within one call of Advance.
    m_Steps.push_back({0, [call = std::move(call)](float) { call(); }});
    return *this;
}

ScriptedFinger& ScriptedFinger::Post(InputEvent event) {
    return Then([event = std::move(event)] { Input::Post(event); });
}

ScriptedFinger& ScriptedFinger::Retry(std::function<void()> attempt, float patience) {
    // The step has no length or action of its own: it is over as soon as the attempt succeeds.
    m_Steps.push_back({0, [](float) {}, std::move(attempt), patience});
    return *this;
}

// Here m_TimeInStep is the time spent trying. Only a MissingObjectError is worth another try, and
// once patience is used up it goes on to the caller; other errors pass through at once.
bool ScriptedFinger::Succeeds(const Step& step) const {
    try {
        step.attempt();
        return true;
    } catch (const MissingObjectError&) {
        if (m_TimeInStep >= step.patience) throw;
        return false;
    }
}

// The frame shows the finger as it is at the frame's start, so a press is seen where it was made.
void ScriptedFinger::Advance(double seconds) {
    // Frame times do not add up exactly: ten times 0.1 falls just short of 1, and a wait of one
    // second would otherwise last a frame longer.
    constexpr double kRoundingSlack = 1e-6;
    while (!m_Steps.empty() && m_TimeInStep + kRoundingSlack >= m_Steps.front().seconds) {
        if (m_Steps.front().attempt) {
            // The step stays at the front and the time below still grows, so the next frame tries
            // again with less patience left.
            if (!Succeeds(m_Steps.front())) break;
            // Time spent searching must not shorten the steps that follow.
            m_TimeInStep = 0;
        }
        // Taken off the queue before it runs, so a step that throws is not performed a second
        // time.
        const Step step = std::move(m_Steps.front());
        m_Steps.pop_front();
        // What is left over counts for the next step: 0.08 seconds into a wait of 0.05 leave 0.03.
        // The slack can bring this slightly below zero, hence the test for more than zero further
        // down.
        m_TimeInStep -= step.seconds;
        step.perform(1);
    }
    if (m_Steps.empty()) {
        // Idle time is not saved up, so steps added later start from zero.
        m_TimeInStep = 0;
        return;
    }
    if (m_TimeInStep > 0 && !m_Steps.front().attempt) {
        // Shows a step that is still under way: 0.2 seconds into a move of 0.5 from (0, 0) to
        // (100, 0) posts (40, 0). The loop above has run all steps of no length, so the divisor is
        // not zero.
        m_Steps.front().perform(static_cast<float>(m_TimeInStep / m_Steps.front().seconds));
    }
    m_TimeInStep += seconds;
}

}  // namespace engine
