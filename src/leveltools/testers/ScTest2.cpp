#include <fmt/format.h>

#include <string>
#include <vector>

#include "engine/container/Container.h"
#include "engine/core/StaticReset.h"
#include "engine/graphics/Camera.h"
#include "engine/imgui/GUI.h"
#include "engine/scene/SceneObject.h"
#include "framework/kit/Theme.h"
#include "framework/scenes/ISceneContextLoader.h"
#include "gui/app/ProfileContext.h"
#include "gui/menu/Menu.h"
#include "gui/text/FontManager.h"
#include "gui/util/FileUtility.h"
#include "gui/util/ObjectFiles.h"
#include "levels/ChapterBank.h"
#include "levels/LevelBank.h"
#include "levels/LevelTools.h"
#include "leveltools/ToolScene.h"
#include "leveltools/panels/ReferenceScreen.h"
#include "play/replay/InputInfoReader.h"
#include "play/screen/ScPlayHelp.h"
#include "play/screen/ScPlayableSelection.h"
#include "shell/menus/ChapterChoice.h"
#include "shell/practice/Practice.h"

namespace leveltools {
namespace {

using namespace engine;
using framework::ISceneContextLoader;
using framework::LoadSceneRelationship;

constexpr const char* kScene = "ScTest2";

// In reference units.
constexpr Rect kFirstChapter{50, 50, 150, 30};
constexpr Rect kStart{250, 250, 150, 40};
constexpr Rect kExport{550, 20, 120, 20};
constexpr Rect kResults{500, 50, 400, 400};
constexpr float kStep = 40;

// What lasts through the scenes of a run.
struct Run {
    std::vector<int> ChaptersToTest() const {
        std::vector<int> indices;
        for (std::size_t index = 0; index < m_SelectedChap.size(); ++index) {
            if (m_SelectedChap[index]) indices.push_back(static_cast<int>(index));
        }
        return indices;
    }

    std::vector<bool> m_SelectedChap;
    // Among the chapters to test; past them when the run is over.
    std::size_t m_ActualIndex = 0;
    std::vector<std::string> m_TestResult;
    Subscription listening;
} run;

const StaticReset reset{[] { run = {}; }};

// The play screen goes through the chapter by itself.
void PlayChapter(ISceneContextLoader& loader) {
    shell::StartChapter_LL(*loader.Context()->GetContainer(), run.ChaptersToTest().at(run.m_ActualIndex));
    const std::optional<std::string> first = levels::LevelBank::GetSubLevelId(0, 0);
    if (!first) return;
    gui::ProfileContext::Instance()->SetLevelToLoad(*first);
    loader.LoadSceneAsync(std::string(play::kPlayScene), LoadSceneMode::Single, LoadSceneRelationship::Sibling);
}

void Next(ISceneContextLoader& loader) {
    ++run.m_ActualIndex;
    if (run.m_ActualIndex < run.ChaptersToTest().size()) {
        PlayChapter(loader);
    } else {
        loader.LoadSceneAsync(kScene, LoadSceneMode::Single, LoadSceneRelationship::Sibling);
    }
}

// The play-through test: the tester ticks practice chapters, and the play screen then replays the recording of each of
// their levels. The victory screens hand on from chapter to chapter and at last back to here, where the results are.
// A run leaves the game in its testing mode until the program ends.
class ScTest2 final : public gui::Menu {
public:
    void Inject(Container& container) override {
        Menu::Inject(container);
        m_Services = &container;
    }

private:
    void InternalAwake() override;
    void Update() override { InternalUpdate(); }
    void OnGUI() override;
    void StartRun();
    void DrawResults();

    Container* m_Services = nullptr;
    Vector2 m_ScrollPos;
};

void ScTest2::InternalAwake() {
    if (run.m_ActualIndex > 0) return;
    shell::EnterPractice(*m_Services);
    run.m_SelectedChap.assign(m_Services->Resolve<levels::ChapterBank>().chapters.size(), false);
}

void ScTest2::StartRun() {
    run.m_ActualIndex = 0;
    run.m_TestResult.clear();
    run.listening =
        play::ScPlayHelp::SolutionTested().Subscribe([](const std::string& line) { run.m_TestResult.push_back(line); });
    play::InputInfoReader::m_SolutionTester = true;
    levels::LevelTools::Next = Next;
    PlayChapter(*sceneContextLoader);
}

void ScTest2::OnGUI() {
    Menu::OnGUI();
    const GUIScope scope;
    GUI::SetSkin(&gui::FontManager::SkinCBOGreen());
    for (std::size_t index = 0; index < run.m_SelectedChap.size(); ++index) {
        const Rect rect = kFirstChapter.Moved({0, kStep * static_cast<float>(index)});
        run.m_SelectedChap[index] =
            GUI::Toggle(OnScreen(rect), run.m_SelectedChap[index], fmt::format("Chapter {}", index + 1));
    }
    GUI::SetEnabled(!run.ChaptersToTest().empty());
    if (GUI::Button(OnScreen(kStart), "Start")) StartRun();
    GUI::SetEnabled(true);
    DrawResults();
}

void ScTest2::DrawResults() {
    const std::vector<std::string>& results = run.m_TestResult;
    const float height = kStep * static_cast<float>(results.size() + 1);
    m_ScrollPos = GUI::BeginScrollView(OnScreen(kResults), m_ScrollPos, OnScreen({0, 0, kResults.width, height}));
    for (std::size_t index = 0; index < results.size(); ++index) {
        GUI::Label(OnScreen({0, kStep * static_cast<float>(index), kResults.width, kStep}), results[index]);
    }
    GUI::EndScrollView();
    if (!results.empty() && GUI::Button(OnScreen(kExport), "Export")) {
        gui::ObjectFiles::SerializeXml(results, gui::FileUtility::GetTargetPath() / "SolutionTest.xml");
    }
}

const ToolScene entry{kScene, [](Scene& scene) {
                          scene.CreateObject("Camera").AddComponent<Camera>().m_BackgroundColor = framework::kit::kInk;
                          scene.CreateObject("Test").AddComponent<ScTest2>();
                      }};

}  // namespace
}  // namespace leveltools
