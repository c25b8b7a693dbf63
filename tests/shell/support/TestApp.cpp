/*
 * Starts the game on the test bench, restarts it on the files that it has left there, and runs it
 * until a wanted scene is in front.
 */
#include "shell/support/TestApp.h"

#include "profiles/model/Profile.h"
#include "shell/root/StartGame.h"
#include "shell/root/StorageUtility.h"

namespace test {

TestApp::TestApp(const std::string& firstScene, BenchSettings settings) : TestBench(settings) {
    Start(firstScene);
}

std::filesystem::path TestApp::AppFile() const {
    return shell::StorageUtility::GetAppSavePath();
}

std::filesystem::path TestApp::ProfileFile() const {
    return shell::StorageUtility::GetProfileSavePath(profiles::Profile().Id());
}

void TestApp::Start(const std::string& firstScene) {
    shell::StartHost(firstScene);
    RunFrames();
}

void TestApp::RestartIn(const std::string& firstScene) {
    Restart();
    Start(firstScene);
}

bool TestApp::RunUntilScene(const std::string& sceneName, float mostSeconds) {
    if (!RunUntil([&] { return SceneName() == sceneName; }, mostSeconds)) return false;
    // The name can already match before the scene has run, so it gets its first frame here.
    RunFrames();
    return true;
}

}  // namespace test
