#pragma once

#include <filesystem>
#include <string>

#include "engine/container/Container.h"
#include "engine/scene/Scenes.h"
#include "engine/support/TestBench.h"

namespace test {

// The bench with the real game on it, started as `main` starts it, on empty user folders.
// A scene of the test's own is an `engine::SceneEntry` that is declared before the app.
class TestApp : public TestBench {
public:
    // Without a scene nothing is started yet, so that the test can lay out files or resources first.
    explicit TestApp(BenchSettings settings = {}) : TestBench(settings) {}
    explicit TestApp(const std::string& firstScene, BenchSettings settings = {});

    // A service as the scene in front would get it.
    template <class T>
    T& Resolve() const {
        return engine::Scenes::Active().FindContainer()->Resolve<T>();
    }
    const std::string& SceneName() const { return engine::Scenes::Active().Name(); }
    std::filesystem::path AppFile() const;
    std::filesystem::path ProfileFile() const;

    // Both return after the first frame.
    void Start(const std::string& firstScene);
    // Ends the program as closing its window would, and starts it again on the same files.
    void RestartIn(const std::string& firstScene);
    // Runs until that scene is in front and has started. Answers false when the time ran out first.
    bool RunUntilScene(const std::string& sceneName, float mostSeconds = 20);
};

}  // namespace test
