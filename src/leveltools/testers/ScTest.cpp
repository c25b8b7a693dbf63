#include "leveltools/testers/ScTest.h"

#include <fmt/format.h>

#include <utility>

#include "engine/container/Container.h"
#include "engine/core/Log.h"
#include "engine/core/ScopeExit.h"
#include "engine/core/Strings.h"
#include "engine/graphics/Camera.h"
#include "engine/imgui/GUI.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "equation/checker/FuncVerification.h"
#include "equation/checker/SampleValue.h"
#include "framework/kit/Theme.h"
#include "gui/util/FileUtility.h"
#include "levels/ChapterBank.h"
#include "levels/LevelBank.h"
#include "levels/LevelPrototype.h"
#include "leveltools/ToolScene.h"
#include "leveltools/editor/SolverPipelines.h"
#include "leveltools/editor/SolvingLine.h"
#include "shell/menus/ChapterChoice.h"

namespace leveltools {

using namespace engine;
using namespace equation;
using levels::LevelBank;
using levels::LevelPrototype;

namespace {

constexpr int kMostChapters = 10;

// What the solver would make of the best solution, so that the two are written alike.
Card* ExpectedAnswer(const LevelPrototype& level) {
    auto* left = MakeCard<CardGroupAdd>();
    left->Add(FuncVerification::X_CARD()->Clone());
    auto* right = level.m_BestSolution ? level.m_BestSolution->Clone() : MakeCard<CardGroupAdd>();
    auto* line = MakeCard<CardLine>(left, right);
    SolvingLine{line, SolvingLine::AllRules(), "Failed solving equation : "}.ApplyLEqtFunc();
    return line->m_RightSide;
}

Card* SolutionOf(const LevelPrototype& level) {
    try {
        return SolveForTest(level.m_EqtLine->Clone());
    } catch (const std::exception& error) {
        Log::Info(fmt::format("Failed solving equation : {}: {}", level.m_EqtLine->Print(), error.what()));
        return nullptr;
    }
}

const ToolScene entry{"ScTest", [](Scene& scene) {
                          scene.CreateObject("Camera").AddComponent<Camera>().m_BackgroundColor = framework::kit::kInk;
                          scene.CreateObject("Test").AddComponent<ScTest>();
                      }};

}  // namespace

std::string ScTest::TestResult::ToString() const {
    return fmt::format("{}\nResult saved to -> {}\n{}\n", m_TestName, m_FilePath, Join(m_ResultTestInfo, "\n"));
}

std::string ScTest::ApplyTest(const LevelPrototype& level, int number) {
    CardArena arena;
    const CardArena::Scope scope{arena};
    std::string line = fmt::format("Index-> {}     ID-> {};{};", number, level.m_LevelId, level.m_EqtLine->Print());
    const Card* const expected = ExpectedAnswer(level);
    line += level.m_BestSolution ? expected->Print() + ";" : "Pas de best solution;";
    if (FuncVerification::IsAnyHoleCArd(level.m_EqtLine)) return line + "FALSE";

    const Card* const found = SolutionOf(level);
    if (!found) return line + "UNSOLVABLE EQUATION";
    line += found->Print() + ";";
    if (!level.m_BestSolution) return line;
    const bool agrees = SampleValue::Compare(found, expected) == Card::ComparedAbsoluteValue::SameSign;
    return line + (agrees ? "TRUE;" : "FALSE;");
}

void ScTest::Start() {
    // Or each step of each solution would be logged and kept.
    const bool wasTracing = std::exchange(FuncVerification::m_ShowSolverDebugInfo, false);
    const ScopeExit trace{[wasTracing] { FuncVerification::m_ShowSolverDebugInfo = wasTracing; }};

    const std::filesystem::path file = gui::FileUtility::GetTargetPath() / "Test.csv";
    gui::FileUtility::SaveTxtInFile("", file);
    TestResult result{"--Test Equation Solver--", file.string()};
    std::vector<std::string> lines;
    shell::SwitchBundle(*m_Services, shell::BundleSide::Main);
    const int count = std::min(kMostChapters, m_Services->Resolve<levels::ChapterBank>().GetNbChapter());
    for (int index = 0; index < count; ++index) {
        const int rate = TestChapter(index, lines);
        lines.push_back(fmt::format("Result;--;--;--;{}% TRUE", rate));
        result.m_ResultTestInfo.push_back(fmt::format("Chapitre {} Resultat -> {}% TRUE", index + 1, rate));
    }
    gui::FileUtility::AppendLinesToFile(lines, file);
    m_LTestsResult.push_back(std::move(result));
}

int ScTest::TestChapter(int index, std::vector<std::string>& lines) const {
    shell::StartChapter_LL(*m_Services, index);
    const LevelBank& bank = m_Services->Resolve<LevelBank>();
    lines.push_back(fmt::format("Chapitre -> {} (Classique) :", index + 1));
    int tested = 0;
    int passed = 0;
    for (int level = 0; level < LevelBank::GetNbLevel(); ++level) {
        for (int subLevel = 0; subLevel < LevelBank::GetNbSubLevel(level); ++subLevel) {
            const auto prototype =
                bank.LoadLevelById(*LevelBank::GetSubLevelId(level, subLevel), levels::Decode::WithEquation);
            lines.push_back(ApplyTest(*prototype, ++tested));
            passed += Contains(lines.back(), "TRUE");
        }
    }
    return tested == 0 ? 0 : passed * 100 / tested;
}

void ScTest::OnGUI() {
    for (const TestResult& result : m_LTestsResult) GUI::Label({50, 50, 500, 500}, result.ToString());
}

}  // namespace leveltools
