#include "engine/support/TestBench.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <fstream>
#include <ranges>
#include <thread>

#include "engine/app/Loop.h"
#include "engine/canvas/Probe.h"
#include "engine/core/Errors.h"
#include "engine/core/Resources.h"
#include "engine/core/StaticReset.h"
#include "engine/core/Time.h"
#include "engine/files/Folders.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/support/ScreenFaults.h"
#include "engine/web/Web.h"

namespace test {
namespace {

using namespace engine;
namespace fs = std::filesystem;

class HookRunner : public Component {
public:
    explicit HookRunner(Hooks hooks) : m_Hooks(std::move(hooks)) {}

private:
    static void Run(const std::function<void()>& hook) {
        if (hook) {
            hook();
        }
    }
    void FixedUpdate() override { Run(m_Hooks.fixedUpdate); }
    void Update() override { Run(m_Hooks.update); }
    void OnGUI() override { Run(m_Hooks.onGUI); }

    Hooks m_Hooks;
};

fs::path MakeTemporaryFolder() {
    std::string pattern = fs::temp_directory_path() / "duzavur-test-XXXXXX";
    return mkdtemp(pattern.data()) ? pattern : throw IOError("Cannot make " + pattern);
}

}  // namespace

TestBench::TestBench(BenchSettings settings) : m_Settings(settings), m_UserFolder(MakeTemporaryFolder()) {
    m_LogListener = Log::Received().Subscribe([this](const LogEntry& entry) {
        m_Logs.push_back(entry);
        if (entry.type != LogType::Log && entry.type != LogType::Warning) {
            m_Errors.push_back(entry);
        }
    });
    Start();
}

TestBench::~TestBench() {
    Stop();
    End();
    constexpr std::size_t kMostShown = 5;
    for (const LogEntry& error : m_Errors | std::views::take(kMostShown)) {
        ADD_FAILURE() << "One of " << m_Errors.size() << " errors in the log: " << error.message << " (" << error.origin
                      << ")";
    }
    std::error_code ignored;
    fs::remove_all(m_UserFolder, ignored);
}

std::vector<std::string> TestBench::TakeSounds() {
    std::vector<std::string> names;
    for (; m_SoundsTaken < m_Sounds.size(); ++m_SoundsTaken) {
        names.push_back(m_Sounds[m_SoundsTaken].name);
    }
    return names;
}

std::vector<std::string> TestBench::TakeErrors() {
    std::vector<std::string> messages;
    for (const LogEntry& error : std::exchange(m_Errors, {})) {
        messages.push_back(error.message);
    }
    return messages;
}

fs::path TestBench::Screenshot(std::string_view name) const {
    const fs::path buildFolder = fs::read_symlink("/proc/self/exe").parent_path().parent_path();
    const fs::path file = buildFolder / "screenshots" / (std::string(name) + ".png");
    fs::create_directories(file.parent_path());
    EXPECT_TRUE(Display::SaveScreenshot(file));
    return file;
}

void TestBench::AddResource(const fs::path& path, std::string_view content) {
    const fs::path overlay = m_UserFolder / "resources";
    fs::create_directories((overlay / path).parent_path());
    std::ofstream(overlay / path, std::ios::binary) << content;
    Resources::AddOverlay(overlay);
}

void TestBench::RunFrames(int count) {
    for (int frame = 0; frame < count; ++frame) {
        RunFrameOf(1.0 / m_Settings.framesPerSecond);
    }
}

void TestBench::RunFrameOf(double seconds) {
    if (Web::IsWaitingForNetwork()) {
        std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
    }
    m_Finger.Advance(seconds);
    Loop::RunFrame(seconds);
}

void TestBench::RunFor(float seconds) {
    RunFrames(RoundToInt(seconds * m_Settings.framesPerSecond));
}

bool TestBench::RunUntil(const std::function<bool()>& condition, float mostSeconds) {
    for (int left = RoundToInt(mostSeconds * m_Settings.framesPerSecond); !condition(); --left) {
        if (left == 0) {
            return false;
        }
        RunFrames();
    }
    return true;
}

Component& TestBench::AddHooks(Hooks hooks) {
    return Scenes::Kept().CreateObject("Hooks").AddComponent<HookRunner>(std::move(hooks));
}

void TestBench::Press(Vector2 at) {
    m_Finger.Press(at);
    RunFinger();
}

void TestBench::MoveTo(Vector2 to, float seconds) {
    m_Finger.MoveTo(to, seconds);
    RunFinger();
}

void TestBench::Release() {
    m_Finger.Release();
    RunFinger();
}

void TestBench::Tap(Vector2 at) {
    m_Finger.Tap(at);
    RunFinger();
}

void TestBench::Drag(Vector2 from, Vector2 to, float seconds) {
    m_Finger.Drag(from, to, seconds);
    RunFinger();
}

void TestBench::PressKey(Key key) {
    m_Finger.PressKey(key);
    RunFinger();
}

void TestBench::Type(std::string text) {
    Input::Post(TextEvent{std::move(text)});
    RunFrames();
}

void TestBench::Tap(std::string_view path) {
    Tap(Probe::Aim(path));
}

void TestBench::Type(std::string_view path, std::string text) {
    Tap(path);
    Input::Post(KeyEvent{KeyEvent::Action::Press, Key::Control});
    PressKey(Key::A);
    Input::Post(KeyEvent{KeyEvent::Action::Release, Key::Control});
    PressKey(Key::Backspace);
    Type(std::move(text));
}

bool TestBench::Sees(std::string_view path) const {
    return !Probe::FindAll(path).empty();
}

std::string TestBench::TextOf(std::string_view path) const {
    return Probe::TextOf(path);
}

std::vector<std::string> TestBench::ScreenFaults() const {
    return FindScreenFaults();
}

void TestBench::RunFinger() {
    while (!m_Finger.IsDone()) {
        RunFrames();
    }
}

void TestBench::Resize(int width, int height) {
    m_Settings.width = width;
    m_Settings.height = height;
    Display::Resize(width, height);
}

void TestBench::Restart() {
    Stop();
    Start();
}

void TestBench::CutPower() {
    const fs::path saved = MakeTemporaryFolder();
    fs::copy(m_UserFolder, saved, fs::copy_options::recursive);
    // Nobody hears what a program does that has ended.
    const WebServer server = std::exchange(m_Server, [](const WebRequest& request) -> WebResponse {
        throw WebError::Of(WebError::Kind::Connection, request, "the power is cut");
    });
    const std::vector<LogEntry> errors = m_Errors;
    Stop();
    m_Errors = errors;
    m_Server = server;
    fs::remove_all(m_UserFolder);
    fs::rename(saved, m_UserFolder);
    Start();
}

void TestBench::Start() {
    Folders::SetUserRoot(m_UserFolder);
    StaticReset::RunAll();
    if (fs::exists(m_UserFolder / "resources")) {
        Resources::AddOverlay(m_UserFolder / "resources");
    }
    Display::Open({.width = m_Settings.width, .height = m_Settings.height, .headless = true});
    Input::SetPointer(m_Settings.pointer);
    Audio::Started().Add(*this, [this](const Sound& sound, Playback playback) {
        m_Sounds.push_back({sound.Clip()->Name(), Time::Now(), sound.Volume(), playback});
    });
    Web::SetTransport(std::make_shared<FunctionTransport>([this](const WebRequest& request) {
        if (!m_Server) throw WebError::Of(WebError::Kind::Connection, request, "the bench has no network");
        m_Requests.push_back(request);
        return m_Server(request);
    }));
    m_Finger = {};
}

void TestBench::Stop() {
    Loop::Shutdown();
    Display::Close();
    StaticReset::RunAll();
}

}  // namespace test
