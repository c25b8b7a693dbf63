#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "play/support/random/Dice.h"
#include "profiles/game/support/Device.h"
#include "shell/support/HostDay.h"

namespace test {

// A small child alone with the device: it presses whatever can be pressed, drags things about, types, turns the screen,
// leaves, comes back, and lets the battery run flat, while the servers come and go. Now and then somebody older helps
// to win a level. The seed decides everything. Whatever must never happen raises a Foul.
class CarelessChild {
public:
    // Gets a line for each deed, before it is done, and the scene in front.
    using Diary = std::function<void(const std::string& scene, const std::string& deed)>;
    struct World {
        // Where everybody knows the way, and the buttons that lead there, the better ones first.
        std::vector<std::string> homes;
        std::vector<std::string> wayHome;
        // What somebody older does for the child: one button after another, of those that are there, or "type Mia".
        std::vector<std::vector<std::string>> outings;
    };

    CarelessChild(HostDay& day, World world, unsigned seed, Diary diary);

    // Ends at home, with every star.
    void Play(int deeds);

private:
    // Something that looks as if it could be touched, in device pixels with y down.
    struct Thing {
        std::string name;
        engine::Vector2 place;
    };

    void DoSomething();
    void Look();
    void CheckStars();
    void ComeHome();
    void CheckChildrenWhoWereAway();

    // What it may do
    void Press();
    void PressTwice();
    void Drag();
    void Swipe();
    void UseTwoFingers();
    void PressAnyKey();
    void PressKey(engine::Key key);
    void Type();
    void TurnWheel();
    void Wait();
    void LookAway();
    void Minimise();
    void TurnScreen();
    void Stutter();
    void TakePicture();
    void SpoilServers();
    void MendServers();
    void UnlockKeyring();
    void GetHelp();
    void WinLevel();
    void CloseProgram();
    void PullPlug();

    std::vector<Thing> Controls() const;
    std::vector<Thing> GameButtons() const;
    std::vector<Thing> Drawn() const;
    std::optional<Thing> PickThing();
    Thing PickPlace();
    void Note(const std::string& deed);

    HostDay& m_Day;
    const World m_World;
    Dice m_Dice;
    Diary m_Diary;
    const engine::PointerKind m_Pointer;
    // How far each child has come, by its save's file. Whoever has logged out leaves none, and comes back to another.
    std::map<std::filesystem::path, Rank> m_Saved;
    std::map<std::filesystem::path, Rank> m_SavedBeforeLeaving;
    bool m_MayHaveRemovedChildren = false;
};

}  // namespace test
