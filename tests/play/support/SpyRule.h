#pragma once

#include <string>
#include <vector>

#include "play/support/MoveTable.h"
#include "rules/snapping/RlRuleSnapTargetBase.h"

namespace test {

// A move that changes nothing and writes down what the manager asks of it. It snaps to the areas that it is given.
// Make it before the table, which must not outlive it, and put it into a list of the current tool.
class SpyRule : public rules::RlRuleSnapTargetBase {
public:
    struct Place {
        engine::Rect area;
        equation::Card* card;
    };

    explicit SpyRule(std::string name = "Spy") { m_Name = std::move(name); }

    // What it has noted since the last call, with ", " between.
    std::string TakeNotes() { return std::exchange(m_Notes, {}); }

    bool CanExecute(const rules::Evt&, equation::Card* card) override {
        if (!card || (!onlyCard.empty() && Write(card) != onlyCard)) return false;
        StartSnapTarget();
        for (const Place& place : places) RegisterSnapTarget(place.area, place.card);
        return true;
    }
    void ExecuteClic(const rules::Evt&, equation::Card* card) override { Note("tap " + Write(card)); }
    void ExecuteDragStart(const rules::Evt& evt, equation::Card* card) override {
        RlRuleSnapTargetBase::ExecuteDragStart(evt, card);
        Note("start " + Write(card));
    }
    bool ExecuteDragEnd(const rules::Evt&, equation::Card*) override {
        Note("release");
        return takesRelease;
    }
    bool ExecuteSnappingDragEnd(const rules::Evt&, equation::Card*) override {
        Note("drop on " + Write(m_RSTFound->m_AssociatedCard));
        return true;
    }
    bool ExecuteNonAutoSnappingDragEnd(const rules::Evt& evt, equation::Card* card) override {
        m_IsNonAutoFinished = --stepsLeft == 0;
        return ExecuteSnappingDragEnd(evt, card);
    }
    void ShowSolution() override { Note("solution"); }

    std::string onlyCard;  // empty: any card
    std::vector<Place> places;
    bool takesRelease = false;
    int stepsLeft = 1;  // of a second half

private:
    void Note(const std::string& note) { m_Notes += (m_Notes.empty() ? "" : ", ") + note; }

    std::string m_Notes;
};

}  // namespace test
