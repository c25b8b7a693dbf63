#pragma once

#include "levels/ProgressionManager.h"
#include "shell/support/TestApp.h"

namespace test {

// The real game, for a walk through its menus: things are tapped where they are seen.
class MenuApp : public TestApp {
public:
    using TestApp::TestApp;

    levels::Progression& Progress() const { return Resolve<levels::ProgressionManager>().Progression(); }
    levels::Progression::Chapter& Chapter(int index) const {
        return Progress().GetOrCreateBundle().GetOrCreateChapter(index);
    }
    std::size_t Count(std::string_view picture) const { return Drawn().Pictures(picture).size(); }
    engine::Vector2 Where(std::string_view picture, std::size_t which = 0) const {
        return Drawn().Pictures(picture).at(which).Center();
    }

    void TapPicture(std::string_view picture, std::size_t which = 0) { Tap(Where(picture, which)); }
    // Runs until that scene has come and faded in. Raises an error if it doesn't.
    void ArriveIn(const std::string& scene, float mostSeconds = 20) {
        if (!RunUntilScene(scene, mostSeconds)) throw engine::Error("In " + SceneName() + " instead of " + scene);
        RunFor(1);
    }
    void EscapeTo(const std::string& scene) {
        PressKey(engine::Key::Escape);
        ArriveIn(scene);
    }
    // As a new student at school, from the start to the game's title.
    void JoinAClass() {
        ArriveIn("ScLoginAccess");
        Tap("Student");
        RunFor(2);
        Type("otter");
        PressKey(engine::Key::Return);
        RunFor(2);
        Tap("AvatarSelection/Validate");
        ArriveIn("Intro");
    }
};

}  // namespace test
