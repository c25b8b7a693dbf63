#pragma once

#include <filesystem>
#include <memory>

#include "engine/core/Event.h"
#include "gui/widgets/CVButton.h"

namespace levels {
class LevelPrototype;
}

namespace leveltools {

// Where designers choose: a button at the top of the screen that opens a list, either of the chapter folders or of
// the open chapter's levels. The first press on a row selects it, the second takes it.
// It changes neither files nor levels: its owner hears each choice and command. It starts closed.
class BtFinder final : public gui::CVButton {
public:
    using FinderFunc = engine::Event<const std::filesystem::path&>;
    using FinderFuncPto = engine::Event<const std::shared_ptr<levels::LevelPrototype>&>;

    // Nothing selected.
    static constexpr int kNone = -1;

    // As Init.
    explicit BtFinder(const std::filesystem::path& folder = {});

    // An empty path lists the chapter folders; that of a chapter lists the levels of the open one.
    void Init(const std::filesystem::path& folder);

    bool IsOpen() const { return m_Open; }
    bool ListsFolders() const { return m_SelectDirectory; }
    // The folder whose folders are listed, or that of the chapter.
    const std::filesystem::path& Folder() const { return m_Folder; }
    int IndexSelected() const { return m_IndexSelected; }

    // Opens or closes the list.
    void Clicked();
    // Also scrolls there.
    void setIndex(int row);

    void Draw() override;

    // Each is told the folder that it concerns.
    FinderFunc m_SelectDirectorySelectionFunc;
    FinderFunc m_NewDirectory;
    FinderFunc m_DelDirectory;
    FinderFunc m_DuplicateDirectory;
    FinderFunc m_NewFile;
    FinderFunc m_DelFile;
    FinderFunc m_DuplicateFile;
    FinderFuncPto m_SelectLvlPto;

    // The way back from a chapter to the folders is closed.
    bool m_BlockRootDirectory = false;
    // The commands show below the list.
    bool m_EditionOption = false;

private:
    std::filesystem::path m_Folder;
    engine::Vector2 m_ScrollPos;
    int m_IndexSelected = kNone;
    bool m_Open = false;
    bool m_SelectDirectory = true;
};

}  // namespace leveltools
