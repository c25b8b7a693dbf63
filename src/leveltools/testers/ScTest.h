#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace levels {
class LevelPrototype;
}

namespace leveltools {

// Lets the solver loose on every level of the game, and compares what it finds with the level's best solution.
// It does all that in the frame in which its scene starts, writes a line for each level into a file, and then only
// shows the summary.
class ScTest final : public engine::Component {
public:
    // What a finished test tells on the screen.
    struct TestResult {
        std::string ToString() const;

        std::string m_TestName;
        std::string m_FilePath;
        std::vector<std::string> m_ResultTestInfo{};
    };

    // The level's line, for the table in the file: "TRUE" in it means that the solver has agreed.
    // `number` counts the chapter's levels from 1.
    static std::string ApplyTest(const levels::LevelPrototype& level, int number);

    const std::vector<TestResult>& Results() const { return m_LTestsResult; }

    void Inject(engine::Container& container) override { m_Services = &container; }

private:
    void Start() override;
    void OnGUI() override;

    // Answers the share of levels that have passed, in whole per cent.
    int TestChapter(int index, std::vector<std::string>& lines) const;

    engine::Container* m_Services = nullptr;
    std::vector<TestResult> m_LTestsResult;
};

}  // namespace leveltools
