// A teacher with 60 students in three classes, in a window of 1920 x 1080 with the dummy driver.
// The aims: no frame over 50 ms when a list opens or changes its class, and 4 ms while it scrolls.

#include <benchmark/benchmark.h>
#include <fmt/core.h>

#include <cstdlib>

#include "accounts/profiles/ProfileExtensions.h"
#include "accounts/support/TeacherDevice.h"
#include "engine/canvas/ScrollView.h"
#include "engine/graphics/Display.h"
#include "engine/graphics/Texture.h"

namespace {

using namespace accounts;
using namespace engine;

// The constructor deals out pupils by number % 3, so a change in the number of classes has to be
// made there too.
constexpr const char* kClasses[] = {"3A", "3B", "Maths club"};

class Teacher {
public:
    Teacher() : device(100, ProfileImportMode::Multiple) {
        setenv("SDL_VIDEODRIVER", "dummy", 1);
        Display::Open({.width = 1920, .height = 1080});
        for (const char* name : kClasses) device.school.classes.push_back({.id = name, .name = name});
        for (int number = 0; number < 60; ++number) {
            const std::string name = fmt::format("Pupil {}", number);
            // Pupils 0, 3, 6 and so on go to the first class, which makes 20 in each.
            device.school.classes[number % 3].profiles.emplace_back(name, name);
        }
    }

    // The constructor fills only the school; this seats its pupils on the device, each with an
    // avatar. The profile list benchmarks call it before they open their scene, while the import
    // benchmark does without.
    void SeatAll() {
        const ProfileAvatarBundle avatars;
        for (const auto& group : device.school.classes) {
            for (const auto& student : group.profiles) {
                SetAvatar(*device.Seat(student.Id(), {group.name}), avatars.GetRandomAvatar()->Name());
            }
        }
    }
    void OpenImport() {
        device.Open("ProfileManagement");
        device.Tap("Panel/Actions/Import");
        // Gives the panel time to open before the caller looks for its tabs.
        device.RunFor(1);
    }

    test::TeacherDevice device;
};

void ProfileListOpens(benchmark::State& state) {
    Teacher teacher;
    teacher.SeatAll();
    for ([[maybe_unused]] auto opening : state) {
        // Single mode replaces the scene that is open, so each iteration builds the list anew.
        framework::SceneContext::LoadScene("ProfileManagement", LoadSceneMode::Single, {});
        teacher.device.RunFrames();
    }
}
BENCHMARK(ProfileListOpens)->Unit(benchmark::kMillisecond);

void ProfileListScrolls(benchmark::State& state) {
    Teacher teacher;
    teacher.SeatAll();
    teacher.device.Open("ProfileManagement");
    ScrollView& list = *Scenes::FindComponent<ScrollView>();
    for ([[maybe_unused]] auto frame : state) {
        // Back to the other end once the list has run out, or the later frames would measure a
        // list at rest.
        if (list.NormalizedPosition().y <= 0) list.SetNormalizedPosition({0, 1});
        // Set again before each frame, so that the scrolling doesn't die down.
        list.SetVelocity({0, 900});
        teacher.device.RunFrames();
    }
}
BENCHMARK(ProfileListScrolls)->Unit(benchmark::kMillisecond);

// Into a class of 20, and back.
void ImportListChangesItsClass(benchmark::State& state) {
    Teacher teacher;
    teacher.OpenImport();
    ToggleGroup& tabs = *Scenes::FindComponent<ToggleGroup>();
    // Starts at 1 and goes round the tabs as 1, 2, 0, 1, so each iteration picks another tab than
    // the one before.
    for (int turn = 1; [[maybe_unused]] auto change : state) {
        tabs.Toggles()[turn++ % 3]->SetOn(true);
        teacher.device.RunFrames();
    }
}
BENCHMARK(ImportListChangesItsClass)->Unit(benchmark::kMillisecond);

}  // namespace
