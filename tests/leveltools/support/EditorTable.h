#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "leveltools/chapters/OpenChapter.h"
#include "leveltools/editor/ScPlayEditor2.h"
#include "leveltools/panels/BtFinder.h"
#include "play/support/Table.h"
#include "shell/support/TestApp.h"

namespace test {

// The level editor on a chapter folder of its own, with the finger and the addresses of a Table, and buttons by their
// words:
//
//     EditorTable editor{{"x + a = b", "2*x = 4"}};  // the chapter's levels; all moves are allowed
//     editor.Open(1);
//     editor.Push("Tester");
class EditorTable : public Table {
public:
    explicit EditorTable(const std::vector<std::string>& levels = {}, BenchSettings settings = {});

    TestApp& Bench() const override { return m_App; }
    leveltools::ScPlayEditor2& Screen() const;
    // For commands that no button gives.
    leveltools::BtFinder& Finder() const;
    play::LevelController& Level() const override { return *Screen().levelController; }

    // The level under work, and those of the chapter: the list's, and what the chapter's file says.
    levels::LevelPrototype& Edited() const;
    static leveltools::LevelList& Chapter() { return leveltools::OpenChapter::m_LPto; }
    leveltools::LevelList Saved() const;

    // The first text with these words, wherever it is drawn.
    void Push(std::string_view words);
    // A button of the panels' row, by its name in the button manager. Opens or closes its panel.
    void PushPanel(std::string_view name);
    // On an open panel: the tick or the cross before these words.
    void Flip(std::string_view label);
    // Takes that level from the list, which is open or gets opened.
    void Open(int row);

private:
    void TapAndWait(engine::Vector2 place);

    mutable TestApp m_App;
};

}  // namespace test
