/*
 * Fills a tool panel with one column of controls that edit the level while it is on the board.
 * InitParam builds them from top to bottom: a switch for a flag of the card lines, the switches of
 * the table, then two choices. The listener of each control writes the new value straight to its
 * target, so nothing is left to apply when the panel closes. While the panel is open, PanelButton
 * calls UpdatePanel and DrawPanel, which pass the call on to every control.
 */
#include "leveltools/panels/BtParams.h"

#include <array>
#include <utility>

#include "levels/LevelPrototype.h"
#include "leveltools/panels/BtPresetValue.h"
#include "leveltools/panels/BtToggle.h"
#include "play/LevelController.h"

namespace leveltools {

using namespace engine;
using levels::LevelPrototype;

namespace {

constexpr Vector2 kButtonCentre{171, 708};
constexpr Rect kPanel{71, 18, 243, 680};
constexpr Vector2 kFirstPlace{30, 30};
constexpr float kStep = 35;
constexpr Vector2 kChoiceSize{211, 34};

// One row of the table. The pointer to member lets a single loop read and write whichever flag the
// row names, so a new switch takes only a new row.
struct Switch {
    std::string_view label;
    bool LevelPrototype::*flag;
    // Set for a flag whose press must also run LayBoardOut.
    bool movesBoard = false;
};

// The listeners keep references to these rows, so the table has to live as long as the program
// does.
constexpr std::array kSwitches{
    Switch{"Guidance", &LevelPrototype::m_Guidance},
    Switch{"Inline", &LevelPrototype::m_FormatInLine, true},
    Switch{"FxDrawBox", &LevelPrototype::m_FxDrawBox},
    Switch{"FxDrawXParticles", &LevelPrototype::m_FxDrawXParticles},
    Switch{"FxRadar", &LevelPrototype::m_FxRadar},
    Switch{"FxShowChains", &LevelPrototype::m_FxShowChains},
    Switch{"FxCrack", &LevelPrototype::m_FxCrack},
    Switch{"SoundCrack", &LevelPrototype::m_SoundCrack},
    Switch{"CardHole", &LevelPrototype::m_CardHoleMode},
    Switch{"OneCardInDeck", &LevelPrototype::m_OneCardInDeck},
    Switch{"LeftSideOnly", &LevelPrototype::m_DisplayLeftSideOnly, true},
    Switch{"DisplayHorizontaly", &LevelPrototype::m_DisplayHorizontaly, true},
    Switch{"ShowStarYum", &LevelPrototype::m_ShowStarYum},
    Switch{"ShowStarNbCoup", &LevelPrototype::m_ShowStarNbCoup},
};

// In the order of the enumerations.
constexpr std::array<std::string_view, 6> kHistoryModes{
    "No", "NextLineAutomatic", "NextLineHighlighted", "NextLineCorrection", "NextLineNoCorrection", "NoHelp"};

// The board has its own copies of these two flags, so a change in the prototype must be carried
// over. The refit comes last, when both copies are up to date.
void LayBoardOut(play::LevelController& level) {
    level.board.m_DisplayLeftSideOnly = level.levelPrototype->m_DisplayLeftSideOnly;
    level.board.m_DisplayHorizontaly = level.levelPrototype->m_DisplayHorizontaly;
    level.RefitTable();
}

}  // namespace

BtParams::BtParams(play::LevelController& level)
    : PanelButton("BtParams", "btnParametres", kButtonCentre, "fondParametres", kPanel), m_Level(level) {
    InitParam();
}

void BtParams::InitParam() {
    BtToggle& equalSign = AddToggle("Show =", board::CardLineList::m_ShowEqual);
    equalSign.InputDown.Add(equalSign, [&equalSign] { board::CardLineList::m_ShowEqual = equalSign.m_Toggle; });

    // The listeners below keep this reference, so the prototype has to outlive the controls.
    LevelPrototype& level = *m_Level.levelPrototype;
    for (const Switch& each : kSwitches) {
        BtToggle& toggle = AddToggle(each.label, level.*each.flag);
        // The toggle's own listener was added in its constructor and has flipped m_Toggle before
        // this one reads it.
        toggle.InputDown.Add(toggle, [this, &level, &toggle, &each] {
            level.*each.flag = toggle.m_Toggle;
            if (each.movesBoard) LayBoardOut(m_Level);
        });
    }
    AddChoice("HistoryM", kHistoryModes, static_cast<int>(level.m_HistoryMode),
              [&level](int value) { level.m_HistoryMode = static_cast<LevelPrototype::HistoryMode>(value); });
    // This list may go at the end of the method, because BtPresetValue makes strings of its own. A
    // style's position is cast to CardType, so CardStyles must keep the order of that enumeration.
    std::vector<std::string_view> styles;
    std::ranges::transform(equation::CardStyles(), std::back_inserter(styles), &equation::CardStyle::name);
    AddChoice("PreferedCardType", styles, static_cast<int>(level.m_PreferedCardType),
              [&level](int value) { level.SetPreferedCardType(static_cast<equation::CardType>(value)); });
}

Vector2 BtParams::NextPlace() const {
    // The row follows from the number of controls so far, so ask before adding the new one. The
    // first lies at y = 18 + 30 = 48, the third at 48 + 2 * 35 = 118.
    return kPanel.Position() + kFirstPlace + Vector2{0, kStep * static_cast<float>(m_LBtParam.size())};
}

BtToggle& BtParams::AddToggle(std::string_view label, bool isOn) {
    auto toggle = std::make_unique<BtToggle>(std::string(label), isOn);
    toggle->m_BtPixelInset = NextPlace();
    // Moving the pointer or growing the list leaves the toggle itself where it is, so the
    // listeners can hold on to this reference.
    BtToggle& added = *toggle;
    m_LBtParam.push_back(std::move(toggle));
    return added;
}

void BtParams::AddChoice(std::string_view label, std::span<const std::string_view> values, int value,
                         std::function<void(int)> take) {
    auto choice = std::make_unique<BtPresetValue>(std::string(label), values);
    choice->setFontSize(1);
    // An index outside the values is refused, and the choice then starts at the first.
    choice->setValueFromIndex(value);
    choice->m_Size = kChoiceSize;
    // The inset is the control's centre, here the middle of the panel at x = 71 + 243 / 2 = 192.5.
    // Only the row comes from NextPlace.
    choice->m_BtPixelInset = {kPanel.Center().x, NextPlace().y};
    BtPresetValue& added = *choice;
    added.InputDown.Add(added, [&added, take = std::move(take)] { take(added.ActualIndex()); });
    m_LBtParam.push_back(std::move(choice));
}

void BtParams::UpdatePanel() {
    for (const auto& button : m_LBtParam) button->Update();
}

void BtParams::DrawPanel() {
    for (const auto& button : m_LBtParam) button->Draw();
}

}  // namespace leveltools
