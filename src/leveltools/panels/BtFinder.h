#pragma once

#include <filesystem>
#include <memory>

#include "engine/core/Event.h"
#include "leveltools/panels/PanelButton.h"

namespace levels {
class LevelPrototype;
}

namespace leveltools {

// Where designers choose: a button at the top of the screen that opens a list, either of the chapter folders or of
// the open chapter's levels. The first press on a row selects it, the second takes it.
// It changes neither files nor levels: its owner hears each choice and command.
class BtFinder final : public PanelButton {
public:
    using FinderFunc = engine::Event<const std::filesystem::path&>;
    using FinderFuncPto = engine::Event<const std::shared_ptr<levels::LevelPrototype>&>;

    // Nothing selected.
    static constexpr int kNone = -1;

    // As Init.
    explicit BtFinder(const std::filesystem::path& folder = {});

    // An empty path lists the chapter folders; that of a chapter lists the levels of the open one.
    void Init(const std::filesystem::path& folder);

    bool ListsFolders() const { return m_SelectDirectory; }
    // The one whose folders are listed, or that of the chapter.
    const std::filesystem::path& Folder() const { return m_Folder; }
    int IndexSelected() const { return m_IndexSelected; }

    // Also scrolls there.
    void setIndex(int row);
    // The same by name, while folders are listed.
    std::string SelectedDirectory() const;
    void SelectDirectory(std::string_view name);

    // Each is told the folder that it concerns.
    FinderFunc m_SelectDirectorySelectionFunc;
    FinderFunc m_NewDirectory;
    FinderFunc m_DelDirectory;
    FinderFunc m_DuplicateDirectory;
    FinderFunc m_NewFile;
    FinderFunc m_DelFile;
    FinderFunc m_DuplicateFile;
    FinderFuncPto m_SelectLvlPto;
    // Told a file that holds one level. The panel lists none: it is for owners that offer such files.
    FinderFunc m_SelectFileSelectionFunc;

    // The way back from a chapter to the folders is closed.
    bool m_BlockRootDirectory = false;
    // The commands show below the list.
    bool m_EditionOption = false;

private:
    void DrawPanel() override;
    void DrawCommands();
    void DrawFolders();
    void DrawLevels();
    // Calls draw(row) for each row, in the space of the list.
    void DrawList(std::size_t count, const std::function<void(int)>& drawRow);
    // Answers whether a press takes the row. The first press only selects it.
    bool DrawRow(int row, const engine::Rect& cell, std::string_view text);
    void List(const std::filesystem::path& folder, bool isChapter);

    std::filesystem::path m_Folder;
    engine::Vector2 m_ScrollPos;  // in device pixels
    int m_IndexSelected = kNone;
    bool m_SelectDirectory = true;
};

}  // namespace leveltools
