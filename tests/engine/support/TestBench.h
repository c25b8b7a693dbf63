#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/audio/Audio.h"
#include "engine/core/Log.h"
#include "engine/graphics/Display.h"
#include "engine/graphics/DrawList.h"
#include "engine/input/Input.h"
#include "engine/input/ScriptedFinger.h"
#include "engine/scene/Component.h"
#include "engine/support/FunctionTransport.h"

namespace test {

struct BenchSettings {
    int width = 1024;
    int height = 768;
    int framesPerSecond = 60;
    engine::PointerKind pointer = engine::PointerKind::Mouse;
};

struct PlayedSound {
    std::string name;
    float time = 0;
    float volume = 0;
    engine::Playback playback = engine::Playback::Once;
};

// Lambdas for the hooks of a frame, where a test needs no component of its own.
struct Hooks {
    std::function<void()> fixedUpdate;
    std::function<void()> update;
    std::function<void()> onGUI;
};

// The real frame loop without display, sound card, network or the user's files. Time passes only when the test says so.
// It starts as a new process would and shuts down like the program. One at a time.
// The loop swallows errors, so the bench doesn't: an error in the log that the test has not taken fails the test.
// It owns a test's tasks and listeners: `event.Add(bench, [&] { ... })`.
class TestBench : public engine::Owner {
public:
    explicit TestBench(BenchSettings settings = {});
    TestBench(const TestBench&) = delete;
    ~TestBench();

    // What the last frame drew, back to front.
    const engine::DrawList& Drawn() const { return engine::Display::LastFrame(); }
    const std::vector<PlayedSound>& Sounds() const { return m_Sounds; }
    const std::vector<engine::LogEntry>& Logs() const { return m_Logs; }
    // What has reached the bench's server, oldest first.
    const std::vector<engine::WebRequest>& Requests() const { return m_Requests; }
    // Stands for the user's folders; it is removed with the bench.
    const std::filesystem::path& UserFolder() const { return m_UserFolder; }

    // The names of the sounds since the last call.
    std::vector<std::string> TakeSounds();
    // The messages of the errors and exceptions since the last call.
    std::vector<std::string> TakeErrors();
    // Saves the last frame as screenshots/NAME.png in the build folder, and answers that path.
    std::filesystem::path Screenshot(std::string_view name) const;
    // Puts a file among the resources, for this bench only: AddResource("Levels/Broken.txt", "{").
    void AddResource(const std::filesystem::path& path, std::string_view content);
    // Who answers every web request, after a restart too. Without one there is no connection.
    void Serve(WebServer server) { m_Server = std::move(server); }

    // While a request is open on a transport with a network, a frame takes its real time.
    void RunFrames(int count = 1);
    // One frame of any length: a hitch, say.
    void RunFrameOf(double seconds);
    void RunFor(float seconds);
    // Answers false when the time ran out first.
    bool RunUntil(const std::function<bool()>& condition, float mostSeconds = 20);
    // Runs frames until the task has ended, and answers or throws as it does.
    template <class T>
    T Await(engine::Task<T> task, float mostSeconds = 60) {
        if (!RunUntil([&] { return task.IsDone(); }, mostSeconds)) throw engine::TimeoutError("The task doesn't end");
        return task.Result();
    }
    // A component on a kept object.
    engine::Component& AddHooks(Hooks hooks);

    // Places are device pixels, y down. Each call returns after the frame that shows its last step.
    void Press(engine::Vector2 at);
    void MoveTo(engine::Vector2 to, float seconds = engine::ScriptedFinger::kDragSeconds);
    void Release();
    void Tap(engine::Vector2 at);
    void Drag(engine::Vector2 from, engine::Vector2 to, float seconds = engine::ScriptedFinger::kDragSeconds);
    void PressKey(engine::Key key);
    void Type(std::string text);

    // On a canvas. A path such as "Dialog/Ok" may skip levels, and must fit exactly one visible object.
    // Tap scrolls it into view and presses its middle; if that can't be done, an error says why.
    void Tap(std::string_view path);
    // Taps the field, and types in the place of what it holds.
    void Type(std::string_view path, std::string text);
    bool Sees(std::string_view path) const;
    // Of its text field or label, or of the first one below it.
    std::string TextOf(std::string_view path) const;
    // What is wrong with the canvases as they stand; see ScreenFaults.h.
    std::vector<std::string> ScreenFaults() const;

    // For a longer path: plan it, then run the finger, or just frames.
    engine::ScriptedFinger& Finger() { return m_Finger; }
    void RunFinger();

    void Resize(int width, int height);
    // Ends the program as closing its window would, and starts afresh on the same user files.
    void Restart();
    // The same as a power cut would: the files are as they were at this moment.
    void CutPower();

private:
    void Start();
    void Stop();

    BenchSettings m_Settings;
    std::filesystem::path m_UserFolder;
    engine::ScriptedFinger m_Finger;
    std::vector<PlayedSound> m_Sounds;
    std::size_t m_SoundsTaken = 0;
    std::vector<engine::LogEntry> m_Logs;
    std::vector<engine::LogEntry> m_Errors;
    WebServer m_Server;
    std::vector<engine::WebRequest> m_Requests;
    engine::Subscription m_LogListener;
};

}  // namespace test
