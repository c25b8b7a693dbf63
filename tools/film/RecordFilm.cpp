// Films the game as it shows its own solutions, from pictures to numbers, for tools/film/make.
// The fixtures report through GoogleTest, so the film is a test.

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <fstream>

#include "engine/core/Resources.h"
#include "engine/graphics/Display.h"
#include "engine/graphics/Image.h"
#include "framework/kit/Kit.h"
#include "gui/widgets/ButtonManager.h"
#include "shell/support/PlayTable.h"

namespace {

using namespace engine;

constexpr test::BenchSettings kScreen{.width = 960, .height = 720};
// With 30 pictures a second this makes 60 steps of the bench for each second of film.
constexpr int kStepsPerPicture = 2;
constexpr float kPicturesPerSecond = 30;
constexpr float kFadeSeconds = 0.4f;

// Writes pictures, and lines about what is heard, to the folder that the tool has prepared.
class Film : public testing::Test {
protected:
    // Film time is counted from the pictures written, so it runs on from one scene to the next,
    // whatever the bench's own clock says.
    float Seconds() const { return static_cast<float>(m_Pictures) / kPicturesPerSecond; }

    // A scene of the film begins and ends in the dark. `goesOn` is asked before each picture.
    void Shoot(test::TestBench& bench, const std::function<bool()>& goesOn) {
        m_Log << fmt::format("{:.3f} scene\n", Seconds());
        // Sounds from before the scene are skipped.
        std::size_t heard = bench.Sounds().size();
        float light = 0;
        // Light climbs by 1/12 a picture, is held at 1 by the clamp, and falls from the first time
        // that goesOn answers false. It is 0 at both ends, so the direction tells the start from
        // the finish.
        for (float change = 1; light > 0 || change > 0;) {
            if (!goesOn()) change = -1;
            light = Clamp01(light + change / (kFadeSeconds * kPicturesPerSecond));
            bench.RunFrames(kStepsPerPicture);
            for (; heard < bench.Sounds().size(); ++heard) {
                const test::PlayedSound& sound = bench.Sounds()[heard];
                m_Log << fmt::format("{:.3f} {:.3f} {}\n", Seconds(), sound.volume, sound.name);
            }
            Print(light);
        }
    }

    void ShootSolution(const std::string& place) {
        constexpr float kSecondsToLook = 1.2f;
        test::PlayTable table{place, kScreen};
        table.Screen().PlaySolution();
        float left = kSecondsToLook;
        Shoot(table.Bench(), [&] {
            // Repeated for each picture, so that buttons which appear later lose their texture
            // too.
            for (const gui::ButtonPtr& button : gui::ButtonManager::Instance().Buttons()) button->m_Texture = nullptr;
            // Counts down only once the reader has finished, which leaves about 36 pictures of the
            // result before the fade.
            if (table.Screen().m_Reader->ReadIsFinished()) left -= 1 / kPicturesPerSecond;
            return left > 0;
        });
    }

private:
    void Print(float light) {
        Image picture = Display::Screenshot();
        for (std::uint32_t& pixel : picture.Pixels()) {
            // Moves one channel from the dark colour towards the screen's: light 0 gives the dark
            // colour alone, light 1 the pixel's own value.
            const auto channel = [&](int shift, int dark) {
                const auto bright = static_cast<float>(pixel >> shift & 0xff);
                return static_cast<std::uint32_t>(Lerp(static_cast<float>(dark), bright, light)) << shift;
            };
            pixel = channel(16, 0x27) | channel(8, 0x2a) | channel(0, 0x52);
        }
        // The pixels go out raw and without a header, so the reader of the file must know their
        // size and format.
        m_Film.write(reinterpret_cast<const char*>(picture.Row(0)),
                     static_cast<std::streamsize>(picture.Pixels().size_bytes()));
        ++m_Pictures;
    }

    // Must stay above the streams, since members are initialised in the order of their declaration
    // and both open files in this folder. FILM_FOLDER has to be set.
    const std::filesystem::path m_Folder = std::getenv("FILM_FOLDER");
    std::ofstream m_Film{m_Folder / "pictures", std::ios::binary};
    std::ofstream m_Log{m_Folder / "log.txt"};
    int m_Pictures = 0;
};

TEST_F(Film, FromPicturesToNumbers) {
    // All scenes belong to one test, because each test gets a fixture of its own, which would open
    // the files anew.
    for (const char* place : {"1-9", "6-3", "8-3"}) ShootSolution(place);

    using namespace framework::kit;
    test::TestBench bench{kScreen};
    Mount(
        Layer("End", engine::depth::kHostScreen,
              {Stack("Ground").Plate({"Hub/Morning"}), Icon("Logo", "Hub/Splash").At(kCenter, {0, 0}).Size(572, 528)}),
        Scenes::Active());
    const float end = Seconds() + 2;
    Shoot(bench, [&] { return Seconds() < end; });
}

}  // namespace
