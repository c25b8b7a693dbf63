/*
 * Draws one scrolling list that holds either chapter folders or the open chapter's levels, and
 * reports presses through events. The folder, the kind of list, the selected row and the scroll
 * position form its state, and List sets them together whenever the content changes. Rows are
 * drawn through a shared routine that notes which one was taken, and the choice is acted on only
 * after the list is finished.
 */
#include "leveltools/panels/BtFinder.h"

#include <algorithm>

#include "engine/imgui/GUI.h"
#include "equation/cards/CardLine.h"
#include "gui/text/FontManager.h"
#include "leveltools/chapters/ChapterFiles.h"
#include "leveltools/chapters/OpenChapter.h"
#include "leveltools/panels/ReferenceScreen.h"

namespace leveltools {

using namespace engine;
using gui::FontManager;

namespace {

constexpr Vector2 kButtonCentre{512, 30};
constexpr Rect kPanel{307, 40, 410, 502};
constexpr Rect kTitle{327, 80, 370, 40};
constexpr Rect kList{327, 140, 370, 302};
constexpr Rect kFirstCommand{327, 492, 116, 40};
// Commands start at x = 327, 453 and 579; each is 116 wide, which leaves 10 between them.
constexpr float kCommandStep = 126;
// In the list, whose left edge is at 0.
constexpr Rect kFirstNumber{0, 10, 30, 40};
constexpr Rect kFirstLabel{40, 10, 280, 40};
// A row is 40 high with 10 below it.
constexpr float kRowStep = 50;
constexpr float kContentWidth = 330;

// Moves a cell of row 0 down to the given row: from y = 10, row 3 comes to 160, before conversion
// to the screen.
Rect CellOf(int row, const Rect& first) {
    return OnScreen(first.Moved({0, kRowStep * static_cast<float>(row)}));
}

// A long equation keeps its beginning, and is cut off at the edge.
bool DrawButton(const Rect& rect, std::string_view text, GUIStyle style) {
    // The style is a copy, so the alignment changes for this button only. The group clips the text
    // at the cell, and inside it coordinates start again at 0.
    if (style.CalcSize(text).x > rect.width) style.alignment = TextAnchor::MiddleLeft;
    GUI::BeginGroup(rect);
    const bool isPushed = GUI::Button(Rect::At({}, rect.Size()), text, style);
    GUI::EndGroup();
    return isPushed;
}

}  // namespace

BtFinder::BtFinder(const std::filesystem::path& folder)
    : PanelButton("BtFinder", "btnExplorateur", kButtonCentre, "fondExplorateur", kPanel) {
    Init(folder);
}

void BtFinder::Init(const std::filesystem::path& folder) {
    folder.empty() ? List(ChapterFiles::Root(), false) : List(folder, true);
}

// A row number means nothing in another list, so the selection and scrolling start afresh.
void BtFinder::List(const std::filesystem::path& folder, bool isChapter) {
    m_Folder = folder;
    m_SelectDirectory = !isChapter;
    m_IndexSelected = kNone;
    m_ScrollPos = {};
}

// The row is not checked against the list. Clearing the selection with kNone leaves the scroll
// position alone.
void BtFinder::setIndex(int row) {
    m_IndexSelected = row;
    if (row != kNone) m_ScrollPos.y = CellOf(row, {}).y;
}

// Needs a selected row while folders are listed. With kNone the cast gives a huge index, and at()
// throws.
std::string BtFinder::SelectedDirectory() const {
    return ChapterFiles::FolderNames(m_Folder).at(static_cast<std::size_t>(m_IndexSelected));
}

void BtFinder::SelectDirectory(std::string_view name) {
    const std::vector<std::string> names = ChapterFiles::FolderNames(m_Folder);
    setIndex(static_cast<int>(std::ranges::find(names, name) - names.begin()));
}

void BtFinder::DrawPanel() {
    const GUIScope scope;
    GUI::SetSkin(&FontManager::SkinCBOGreen());
    if (m_EditionOption) DrawCommands();
    m_SelectDirectory ? DrawFolders() : DrawLevels();
}

void BtFinder::DrawCommands() {
    // Each button has one event for folders and one for levels, and the kind of list at the moment
    // of the press decides which is told.
    const auto draw = [&](int place, std::string_view label, const FinderFunc& folders, const FinderFunc& levels) {
        const Rect rect = kFirstCommand.Moved({kCommandStep * static_cast<float>(place), 0});
        // The folder itself, since a handler may list another one.
        if (GUI::Button(OnScreen(rect), label)) {
            (m_SelectDirectory ? folders : levels)(std::filesystem::path(m_Folder));
        }
    };
    // Drawn before the others are disabled, since creating something needs no selection.
    draw(0, "Nouveau", m_NewDirectory, m_NewFile);
    const GUIScope scope;
    // Combined with the current state, so that a GUI already disabled from outside is not enabled
    // again.
    GUI::SetEnabled(GUI::IsEnabled() && m_IndexSelected != kNone);
    draw(1, "Dupliquer", m_DuplicateDirectory, m_DuplicateFile);
    draw(2, "Supprimer", m_DelDirectory, m_DelFile);
}

void BtFinder::DrawFolders() {
    // Asked for anew in every pass, since the commands add and remove folders.
    const std::vector<std::string> names = ChapterFiles::FolderNames(m_Folder);
    // Taking a row replaces the folder and the scroll position, so it waits until the list has
    // been drawn to its end.
    std::optional<std::filesystem::path> taken;
    DrawList(names.size(), [&](int row) {
        const std::string& name = names[static_cast<std::size_t>(row)];
        if (DrawRow(row, kFirstLabel, name)) taken = m_Folder / name;
    });
    if (!taken) return;
    // The chapter is listed before the event, so a handler already finds the panel in its new
    // state and may change it again.
    List(*taken, true);
    m_SelectDirectorySelectionFunc(*taken);
}

void BtFinder::DrawLevels() {
    const bool isBack = GUI::Button(OnScreen(kTitle), m_Folder.filename().string());
    // A copy, so the loop and its indices do not depend on the open chapter's own list.
    const LevelList levels = OpenChapter::m_LPto;
    std::shared_ptr<levels::LevelPrototype> taken;
    DrawList(levels.size(), [&](int row) {
        const auto& level = levels[static_cast<std::size_t>(row)];
        // The number and the equation are two buttons for the same row, and either one selects or
        // takes it.
        if (DrawRow(row, kFirstNumber, std::to_string(row)) || DrawRow(row, kFirstLabel, level->m_EqtLine->Print()))
            taken = level;
    });
    // The way back wins over a row taken in the same pass. When it is blocked, the title is still
    // drawn, but a press on it has no effect.
    if (isBack && !m_BlockRootDirectory) {
        List(m_Folder.parent_path(), false);
    } else if (taken) {
        Clicked();
        m_SelectLvlPto(taken);
    }
}

void BtFinder::DrawList(std::size_t count, const std::function<void(int)>& drawRow) {
    // One row more than needed, which leaves space below the last: three rows give a height of
    // 200.
    const Rect content{0, 0, kContentWidth, kRowStep * static_cast<float>(count + 1)};
    m_ScrollPos = GUI::BeginScrollView(OnScreen(kList), m_ScrollPos, OnScreen(content));
    for (int row = 0; row < static_cast<int>(count); ++row) drawRow(row);
    GUI::EndScrollView();
}

bool BtFinder::DrawRow(int row, const Rect& cell, std::string_view text) {
    // Remembered before the press changes the selection. A first press on row 2 selects it and
    // answers false; a second one finds it selected and answers true. Pressing another row in
    // between starts over there.
    const bool wasSelected = row == m_IndexSelected;
    const GUISkin& skin = wasSelected ? FontManager::SkinCBOBlue() : FontManager::SkinCBOGreen();
    if (!DrawButton(CellOf(row, cell), text, skin.button)) return false;
    m_IndexSelected = row;
    return wasSelected;
}

}  // namespace leveltools
