#pragma once

#include <ostream>
#include <string>
#include <vector>

#include "shell/developer/LevelShortcut.h"

namespace test {

// A tutorial, and the smallest level that shows it.
struct Lesson {
    std::string tutorial;
    // The moves that its hand shows, by their rules' names; empty where there is no hand to copy.
    std::string moves;
    play::LevelText level;
    // The equation when the hand has nothing more to show, as SortedText has it.
    std::string end = {};

    shell::LevelShortcut SmallLevel() const;
    // Those of all bundles that name the tutorial, for LevelShortcut::Parse. It needs a bench of its own.
    std::vector<std::string> ShippedLevels() const;

    friend std::ostream& operator<<(std::ostream& out, const Lesson& lesson) { return out << lesson.tutorial; }
};

// One for every name that the registry knows.
const std::vector<Lesson>& Lessons();
const Lesson& LessonOf(std::string_view tutorial);

}  // namespace test
