#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "leveltools/panels/ReferenceScreen.h"
#include "leveltools/panels/WarningSign.h"
#include "play/replay/LevelRecorder.h"
#include "play/screen/ScPlayBase.h"

namespace levels {
class ILevelBundleManager;
class LevelBank;
class LevelPrototype;
}  // namespace levels

namespace leveltools {

class BtFinder;
class LevelForm;
class PanelButton;
class SolverPanel;

// The level editor: the play screen on which a designer builds an equation with the game's own moves, chooses what
// the level allows, tries it out, records it and saves it into the open chapter.
// It starts with the list of the chapter's levels, which stays open until one of them is on the board.
class ScPlayEditor2 final : public play::ScPlayBase {
public:
    enum class EditorMode {
        Edition,   // every move is allowed, and the panels show
        PlayTest,  // the level is played as a child would play it
    };

    // For whoever loads the play scene with the level type `Editor`, as an extra binding of its container.
    static void Install(engine::Container& container);

    ScPlayEditor2();
    ~ScPlayEditor2() override;

    EditorMode CurrentMode() const { return m_EditorMode; }
    Mode LevelMode() const override;

    void Inject(engine::Container& container) override;
    void ScRestartLevel() override;

private:
    void InternalAwake() override;
    void Start() override;
    void InternalOnDisable() override;
    void EndLevel() override;
    void ScStart() override;
    void StartEdition();
    void AddFinder();

    // The level list
    void EventLvlPtoSelected(const std::shared_ptr<levels::LevelPrototype>& level);
    void EventFileSelected(const std::filesystem::path& file);
    void EventNewFile();
    void EventDuplicateFile();
    void EventDelFile();
    // The same for folders, should the list show any.
    void EventNewDirectory();
    void EventDuplicateDirectory();
    void EventDelDirectory();
    int RowOnBoard() const;
    void FollowFinder();

    // The level on the board
    void FulfilWish();
    void ComputeLvlEditorPto();
    void TestLevel();
    void Save();
    void SaveFile();
    void CompareSides();

    // The test
    std::string RecordName() const;
    void AutoRecordLvl();
    void NoteWin();
    void ShowRecording(std::optional<play::LevelRecorder::Recording> recording);
    void BackToEditor();

    bool HandleOnScBackButton() override;
    void ScUpdate() override;
    void ScOnGUI() override;
    bool IsPanelOpen() const;
    void ReadGesture();
    void GUI_Editor();
    void GUI_PlayTest();

    levels::ILevelBundleManager* m_Bundles = nullptr;
    levels::LevelBank* m_LvlBank = nullptr;
    std::optional<ReferenceScreen> m_ReferenceScreen;

    EditorMode m_EditorMode = EditorMode::Edition;
    // At the next frame, since the wish comes from the middle of one.
    std::optional<EditorMode> m_RestartScene;
    // To test or to save, as soon as the board is at rest: cards on their way can't be written down. Until then nothing
    // else can be asked for.
    void (ScPlayEditor2::*m_Wish)() = nullptr;

    // The chapter's own copy of the level on the board; none before the first, and after it has been deleted.
    std::shared_ptr<levels::LevelPrototype> m_LevelInChapter;

    std::shared_ptr<BtFinder> m_BtFinder;
    // New for each start, but for the finder.
    std::vector<std::shared_ptr<PanelButton>> m_Panels;
    std::unique_ptr<LevelForm> m_Form;
    std::unique_ptr<SolverPanel> m_Solver;
    bool m_WasPanelOpen = false;

    bool m_AutoRecordLvl = false;
    bool m_RecordDone = false;
    std::string m_WonLine;
    std::optional<play::LevelRecorder::Recording> m_Recording;
    engine::Subscription m_ReplayStopped;

    WarningSign m_Warning;
};

}  // namespace leveltools
