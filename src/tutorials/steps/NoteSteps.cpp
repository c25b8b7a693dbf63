// Steps without a hand: a few words and arrows at fixed places, for boards that are laid out to suit them.

#include <optional>
#include <set>
#include <string>

#include "gui/screen/GUIUtility.h"
#include "tutorials/steps/Step.h"

namespace tutorials {
namespace {

using namespace board;
using namespace equation;
using engine::Vector2;

MthTutoTextArrow::Arrow ArrowAt(std::string picture, Vector2 place) {
    return {.m_ArrowPos = OnThisScreen(place), .m_ArrowName = std::move(picture)};
}

// It stays for the whole level, unless a move is undone.
class MthTutoOnlyBox final : public MthTutoTextArrow {
public:
    MthTutoOnlyBox() {
        AddText(Note("MthTutoOnlyBox", OnThisScreen({386, 84})));
        AddArrow(ArrowAt("Images/Fx/Arrows/fl03", {686, 224}));
    }
};

// Shows its notes until the player has done what they ask.
class NoteUntilDone : public MthTutoTextArrow {
public:
    void StartAction() final {
        Clear();
        m_ActionDone = false;
        m_Screen = gui::GUIUtility::IpadScreen();
        AddNotes();
        MthTutoTextArrow::StartAction();
    }

    bool DoAction() override {
        if (!m_ActionDone && IsDone()) {
            m_ActionDone = true;
            Clear();
        }
        // The cards that they point at follow the window.
        if (!m_ActionDone && m_Screen != gui::GUIUtility::IpadScreen() && !Level().IsTableOutOfShape()) StartAction();
        return true;
    }

protected:
    virtual void AddNotes() = 0;
    virtual bool IsDone() const = 0;

private:
    bool m_ActionDone = false;
    Vector2 m_Screen;  // For which they have their places.
};

class MthTutoTooManyBoxes final : public NoteUntilDone {
    void AddNotes() override { AddText(Note("MthTutoTooManyBoxes", OnThisScreen({400, 250}))); }
    bool IsDone() const override { return !LevelFunc::FindXOneSide(LeftSide()); }
};

class MthTutoTurnOnlyCard final : public NoteUntilDone {
    void AddNotes() override {
        AddText(Note("MthTutoTurnOnlyCard", OnThisScreen({80, 160})));
        AddArrow(ArrowAt("Images/Fx/Arrows/fl04", {180, 300}));
    }
    bool IsDone() const override { return !NumbersIn(LeftSide(), 1).empty(); }
};

class MthTutoNaddNToN final : public NoteUntilDone {
    void AddNotes() override {
        AddText(Note("MthTutoNaddNToN", OnThisScreen({560, 300})));
        AddArrow(ArrowAt("Images/Fx/Arrows/fl04N0", {450, 250}));
        AddArrow(ArrowAt("Images/Fx/Arrows/fl04S0", {490, 370}));
        m_NbCardAtStart = LeftSide()->Count();
    }
    bool IsDone() const override { return LeftSide()->Count() < m_NbCardAtStart; }

    int m_NbCardAtStart = 0;
};

class MthTutoNAaddNAToNA final : public NoteUntilDone {
    void AddNotes() override {
        AddText(Note("MthTutoNAaddNAToNA", OnThisScreen({430, 290})));
        AddArrow(ArrowAt("Images/Fx/Arrows/fl04S0", {325, 320}));
        AddArrow(ArrowAt("Images/Fx/Arrows/fl04S0", {435, 428}));
    }
    bool IsDone() const override { return LeftSide()->Count() <= 1; }
};

// Rings every product, where the level file has put it, and writes above the first.
class MthTutoXdivXTo1 final : public NoteUntilDone {
    void AddNotes() override {
        bool isFirstArrow = true;
        for (const CardGroupAdd* side : Sides()) {
            for (const Card* term : side->GetLCardInGroup()) {
                if (!Is<CardGroupMult>(term)) continue;
                const Vector2 place = term->m_WL2.Position() - Vector2{40, 10};
                AddArrow({.m_ArrowPos = place, .m_ArrowName = "Images/Fx/Arrows/xDiv1"});
                if (std::exchange(isFirstArrow, false)) AddText(Note("MthTutoXdivXTo1", place - Vector2{140, 120}));
            }
        }
    }
    bool IsDone() const override { return NumbersIn(LeftSide(), 1).size() >= 2; }
};

// Waits for the classic error, a card added to the right side that cancels nothing there, and explains it a second
// later.
class MthTutoAddOnWrongSide final : public MthTutoTextArrow {
public:
    void StartAction() override {
        DoUndo();
        m_ClassicErrorStartTime.reset();
        m_NbCardOnLeft = LeftSide()->Count();
        m_NbCardOnRight = RightSide()->Count();
        NoteHarmlessValues();
        MthTutoTextArrow::StartAction();
    }

    bool DoAction() override {
        if (m_HasDoneTheClassicError || Level().IsMoveHalfDone()) return true;
        if (!HasBadCard()) {
            if (LeftSide()->Count() != m_NbCardOnLeft || RightSide()->Count() != m_NbCardOnRight) NoteHarmlessValues();
        } else if (!m_ClassicErrorStartTime) {
            m_ClassicErrorStartTime.emplace();
        } else if (m_ClassicErrorStartTime->Passed(1)) {
            Explain();
        }
        return true;
    }

    void DoUndo() override {
        Clear();
        m_HasDoneTheClassicError = false;
    }

private:
    using Values = std::multiset<std::string>;

    static Values PresentValues() {
        Values values;
        for (const CardElementString* term : RightSide()->GetLNumOrStrCard()) values.insert(term->m_StrValue);
        return values;
    }

    static std::string OppositeOf(const std::string& value) {
        return value.starts_with('-') ? value.substr(1) : "-" + value;
    }

    // What is there, one box, one zero, and the opposite of each card that has none yet.
    void NoteHarmlessValues() {
        Values opposites;
        m_HarmlessValues = PresentValues();
        for (const std::string& value : m_HarmlessValues) {
            if (!opposites.extract(value)) opposites.insert(OppositeOf(value));
        }
        m_HarmlessValues.merge(opposites);
        m_HarmlessValues.insert({"x", "0"});
    }

    bool HasBadCard() const { return !std::ranges::includes(m_HarmlessValues, PresentValues()); }

    void Explain() {
        m_HasDoneTheClassicError = true;
        AddText(Note("MthTutoAddOnWrongSide", OnThisScreen({400, 70})));
        AddArrow(ArrowAt("Images/Fx/Arrows/fl01NE", {724, 70}));
        MthTutoTextArrow::StartAction();
    }

    Values m_HarmlessValues;
    int m_NbCardOnLeft = 0;
    int m_NbCardOnRight = 0;
    bool m_HasDoneTheClassicError = false;
    std::optional<actions::Stopwatch> m_ClassicErrorStartTime;  // from the first error on
};

const TutoRegistration<MthTutoOnlyBox> onlyBox{"MthTutoOnlyBox"};
const TutoRegistration<MthTutoTooManyBoxes> tooManyBoxes{"MthTutoTooManyBoxes"};
const TutoRegistration<MthTutoTurnOnlyCard> turnOnlyCard{"MthTutoTurnOnlyCard"};
const TutoRegistration<MthTutoNaddNToN> naddNToN{"MthTutoNaddNToN"};
const TutoRegistration<MthTutoNAaddNAToNA> naAddNAToNA{"MthTutoNAaddNAToNA"};
const TutoRegistration<MthTutoXdivXTo1> xDivXTo1{"MthTutoXdivXTo1"};
const TutoRegistration<MthTutoAddOnWrongSide> addOnWrongSide{"MthTutoAddOnWrongSide"};

}  // namespace
}  // namespace tutorials
