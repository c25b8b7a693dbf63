#include <fmt/format.h>

#include "engine/core/Errors.h"
#include "engine/files/Files.h"
#include "engine/graphics/Display.h"
#include "engine/scene/SceneObject.h"
#include "gui/util/FileUtility.h"
#include "levels/ChapterBank.h"
#include "levels/LevelBank.h"
#include "leveltools/ToolScene.h"
#include "leveltools/testers/SceneWalker.h"

namespace leveltools {
namespace {

using namespace engine;

// Until a level's cards have come in.
constexpr float m_WaitDelayTuto = 2;

// Walks through the game's screens, and saves a picture of each, and of every level of every chapter.
// They lie in the designers' folder. At the end the last scene stays.
class ScreenShotManager final : public SceneWalker {
private:
    // In the order of the walk. The names are those of the pictures and, but for the level menu's, of the scenes.
    // There is no ScProfile2: the walk goes on without it.
    enum class State {
        Intro,
        ScOption,
        ScProfile2,
        ScMenuChap,
        ScMenuLevel1,
        MathPlay,
        ScVictory1,
        ScVictory5,
        ScAbout,
        Max,
    };
    static constexpr std::array kNames{"Intro",    "ScOption",   "ScProfile2", "ScMenuChap", "ScMenuLevel1",
                                       "MathPlay", "ScVictory1", "ScVictory5", "ScAbout"};

    void Update() override;
    void GoTo(State state);
    void PhotographLevel();
    void SaveScreen(std::string_view name) const;

    std::string Name() const { return kNames.at(static_cast<std::size_t>(state)); }

    State state = State::Intro;
    int currentChapter = 0;
    int currentLevel = 0;
};

void ScreenShotManager::Update() {
    if (state == State::Max || !HasWaited(state == State::MathPlay ? m_WaitDelayTuto : kSecondsPerStep)) return;
    if (state == State::MathPlay) return PhotographLevel();
    SaveScreen(Name());
    GoTo(static_cast<State>(static_cast<int>(state) + 1));
}

void ScreenShotManager::GoTo(State next) {
    state = next;
    RestartClock();
    if (state == State::Max) return;
    if (state == State::ScMenuLevel1) currentChapter = StartChapter(0);
    state == State::MathPlay ? LoadLevel(currentLevel)
                             : LoadScene(state == State::ScMenuLevel1 ? "ScMenuLevel" : Name());
}

void ScreenShotManager::PhotographLevel() {
    SaveScreen(fmt::format("C{:02}L{:02}", currentChapter + 1, currentLevel + 1));
    if (++currentLevel >= levels::LevelBank::CountAllSubLevel()) {
        currentLevel = 0;
        currentChapter = StartChapter(currentChapter + 1);
    }
    const bool isOver = currentChapter >= Services().Resolve<levels::ChapterBank>().GetNbChapter();
    GoTo(isOver ? State::ScVictory1 : State::MathPlay);
}

void ScreenShotManager::SaveScreen(std::string_view name) const {
    const std::filesystem::path folder = gui::FileUtility::GetTargetPath() / "Screenshots/English";
    Files::CreateFolders(folder);
    Display::SaveScreenshot(folder / fmt::format("{}.png", name));
}

const ToolScene entry{"ScreenShotManager",
                      [](Scene& scene) { scene.CreateObject("ScreenShotManager").AddComponent<ScreenShotManager>(); }};

}  // namespace
}  // namespace leveltools
