// What the runner and the lists of a step offer beyond what the game's own tutorials use.

#include <gmock/gmock.h>

#include "actions/Compose.h"
#include "engine/core/Errors.h"
#include "engine/graphics/Texture.h"
#include "gui/text/TextManager.h"
#include "play/support/MoveTable.h"
#include "tutorials/MthTutoBk.h"
#include "tutorials/MthTutoMgr.h"
#include "tutorials/MthTutoTextArrow.h"

namespace test {
namespace {

using namespace engine;
using namespace tutorials;

struct LongFilm : MthTutoBase {
    LongFilm() {
        m_FondName = "Images/fond/Fond2";
        // Far longer than the test runs, so the labels change because of elapsed time and not
        // because the movement ended.
        m_ActionParallel = actions::Parallel({actions::Wait(60)});
    }
};

// Mixes usable entries with an arrow whose picture does not exist and a null texture, so that
// drawing has to pass over the bad ones and still reach the good ones.
struct Lists : MthTutoTextArrow {
    Lists() {
        AddText({.m_Texte = "TapIt", .m_Delay = 1, .m_LetterByLetter = false});
        AddArrow({.m_ArrowName = "Images/NoSuchArrow"});
        AddTexture(ShowTexture::Filling({0, 0, 10, 10}, nullptr));
        AddTexture(ShowTexture::Filling({10, 20, 300, 400}, Texture::Load("Images/Fx/Arrows/fl03")));
    }
};

struct Broken : MthTutoBase {
    bool OnGUI() override { throw Error("no ink"); }
};

// These run during static initialisation; StartTuto then finds a step by the string given here.
const TutoRegistration<LongFilm> longFilm{"LongFilm"};
const TutoRegistration<Lists> lists{"Lists"};
const TutoRegistration<Broken> broken{"Broken"};

class TutorialRunner : public testing::Test {
protected:
    TutorialRunner() {
        // The runner is driven by the bench's frames: the first hook updates it and the last one
        // draws. Without them StartTuto would show nothing.
        table.Bench().AddHooks({[this] { runner.FixedUpdate(); }, {}, [this] { runner.OnGUI(); }});
    }

    // Looks for the translated text of a key, so the tests do not depend on the wording.
    bool Says(std::string_view key) const {
        return table.Bench().Drawn().HasText(gui::TextManager::Instance().Get(key));
    }

    MoveTable table{{"x + a = b"}};
    MthTutoMgr runner;
};

TEST_F(TutorialRunner, LabelsAMovementWithSkipAndAfterFiveSecondsWithOKAndReplay) {
    runner.StartTuto("LongFilm");
    table.Bench().RunFor(4.8f);
    EXPECT_TRUE(table.Shows("Fond2"));
    EXPECT_TRUE(Says("Skip") && !Says("OK") && !Says("Replay"));
    // Brings the total to 5.2 s, just past the switch.
    table.Bench().RunFor(0.4f);
    EXPECT_TRUE(!Says("Skip") && Says("OK") && Says("Replay"));

    runner.EndTuto();
    // A second end with no tutorial running must do no harm.
    runner.EndTuto();
    table.Bench().RunFrames();
    EXPECT_FALSE(Says("OK") || table.Shows("Fond2"));
}

TEST_F(TutorialRunner, ShowsAStepsListsOnTimeAndPassesOverMissingPictures) {
    runner.StartTuto("Lists");
    table.Bench().RunFor(1.6f);
    // The text's delay of 1 s does not count from the start: it is still absent at 1.6 s and there
    // at 1.8 s. Skip is missing because this step has no movement.
    EXPECT_FALSE(Says("TapIt") || Says("Skip"));
    // The rectangle begins at y 20 and is 400 high, hence 420.
    EXPECT_NEAR(table.Bench().Drawn().Pictures("fl03").at(0).rect.YMax(), 420, 0.01f);
    table.Bench().RunFor(0.2f);
    EXPECT_TRUE(Says("TapIt"));

    runner.DoUndoTuto();
    table.Bench().RunFrames();
    EXPECT_FALSE(Says("TapIt") || table.Shows("fl03"));
}

TEST_F(TutorialRunner, NamesTheStepThatFailsToDraw) {
    runner.StartTuto("Broken");
    table.Bench().RunFrames();
    // The exception must not escape the frame; it becomes exactly one error that names the running
    // step.
    EXPECT_THAT(table.Bench().TakeErrors(),
                testing::ElementsAre(testing::ContainsRegex("no ink m_CurrentTuto=.*Broken")));
}

}  // namespace
}  // namespace test
