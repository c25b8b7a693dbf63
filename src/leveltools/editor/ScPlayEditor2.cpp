/*
 * Runs the level editor as one screen component that switches between building a level and testing
 * it. The level being edited lives in LevelTools::m_LvlPtoEdition, while the chapter's list
 * OpenChapter::m_LPto holds separate copies, and m_LevelInChapter remembers which entry belongs to
 * the board. A change of mode or level is put into m_RestartScene, and the next ScUpdate takes it
 * and starts a new attempt from the edited level. Testing and saving go through m_Wish, which
 * waits until the board is at rest. In a test, a win writes the solution and its move count into
 * the edited level, and a later save takes them into the chapter.
 */
#include "leveltools/editor/ScPlayEditor2.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "board/CardGroupDeck.h"
#include "board/LevelFunc.h"
#include "board/history/CardLineHistory.h"
#include "board/history/LineCheck.h"
#include "board/scenery/MthDecor.h"
#include "board/scenery/PlayScenery.h"
#include "engine/container/Container.h"
#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/graphics/GUITexture.h"
#include "engine/imgui/GUI.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "equation/cards/Cards.h"
#include "equation/catalogue/CardPrototypeBank.h"
#include "gui/screen/GUIUtility.h"
#include "gui/stats/GamingStatsManager.h"
#include "gui/text/FontManager.h"
#include "gui/util/FileUtility.h"
#include "levels/ChapterManager.h"
#include "levels/LevelBank.h"
#include "levels/LevelBundleManager2.h"
#include "levels/LevelPrototype.h"
#include "levels/LevelTools.h"
#include "levels/LevelTypeUtility.h"
#include "leveltools/chapters/OpenChapter.h"
#include "leveltools/editor/LevelForm.h"
#include "leveltools/editor/SolverPanel.h"
#include "leveltools/editor/Verdict.h"
#include "leveltools/panels/BtDeck.h"
#include "leveltools/panels/BtFinder.h"
#include "leveltools/panels/BtParams.h"
#include "leveltools/panels/BtRubber.h"
#include "leveltools/panels/BtRules.h"
#include "play/LevelController.h"
#include "play/replay/InputInfoReader.h"
#include "play/screen/ScPlayableSelection.h"
#include "rules/RlRuleMgr.h"

namespace leveltools {

using namespace board;
using namespace engine;
using namespace equation;
using gui::ButtonManager;
using gui::FontManager;
using levels::LevelPrototype;
using levels::LevelTools;
using levels::LevelTypeUtility;
using play::LevelRecorder;

namespace {

constexpr const char* kChapterMapScene = "ScCreateChapter";
// The tool bar makes room for the panels' buttons.
constexpr float kToolBarAboveBottom = 190;

constexpr Vector2 kRubber{0.24f, 0.95f};

// In units of 1024 x 768.
constexpr Vector2 kPlaceOfNewBox{230, 250};
// This button and the two below share one column: the toggle spans 618 to 638, the test button 648
// to 688 and the save button 698 to 738, with gaps of 10.
constexpr Rect kTester{844, 648, 150, 40};
constexpr Rect kSave{844, 698, 150, 40};
constexpr Rect kRecordTest{844, 618, 150, 20};
constexpr Rect kCompare{884, 10, 80, 40};
// A test shows them to the right of the history panel's and the deck's buttons.
constexpr Rect kCounts{912, 596, 104, 48};
constexpr Rect kCount{918, 600, 98, 20};
constexpr Rect kBestCount{918, 620, 98, 20};
constexpr Rect kPlaySolution{912, 652, 104, 40};
constexpr Rect kBackToEditor{912, 700, 104, 40};

// Turns the cards of one side into text with positions, in the order of the side. The result holds
// no card pointers, so it can outlive the attempt.
std::vector<StringPos> TermsOf(const CardGroupAdd& side) {
    std::vector<StringPos> terms;
    for (Card* term : side.GetLCardInGroup()) terms.push_back(term->ToStrPos());
    return terms;
}

}  // namespace

// Nothing is created yet: the binding wraps a function that adds this component to whatever screen
// it is called with.
void ScPlayEditor2::Install(Container& container) {
    container.BindInstance(std::make_shared<play::ScPlayableSelection::Editor>(
        [](SceneObject& screen) { screen.AddComponent<ScPlayEditor2>(); }));
}

// Both are defined here and not in the header, because the header only declares LevelForm and
// SolverPanel, and a unique_ptr needs the full type to destroy what it owns.
ScPlayEditor2::ScPlayEditor2() = default;
ScPlayEditor2::~ScPlayEditor2() = default;

// --- The life of the screen

void ScPlayEditor2::Inject(Container& container) {
    ScPlayBase::Inject(container);
    container.Fill(m_Bundles, m_LvlBank);
}

// The chapter and an empty level must be in place before the base class awakes. Start then opens
// the first attempt on that empty level.
void ScPlayEditor2::InternalAwake() {
    m_ReferenceScreen.emplace();
    // The scenery and the statistics ask for a chapter. It is the first of the game.
    m_Bundles->SwitchToDefault();
    chapterManager->StartChapter(0);
    // Reads currentChapter, so it has to follow StartChapter.
    m_LvlBank->LoadChapter(chapterManager->currentChapter->prototype);

    LevelTools::m_LvlPtoEdition = LevelPrototype::CreateEmptyLvlPto();
    LevelTools::m_LvlPtoEdition->m_FormatInLine = true;
    ScPlayBase::InternalAwake();
    // When the replay stops, dropping the recording alone turns LevelMode from Replay to PlayTest,
    // without a restart. From the next frame on, wins are noted again and the solver's buttons
    // come back.
    m_ReplayStopped = m_Reader->m_StopEvent.Subscribe([this] { m_Recording.reset(); });
    AddFinder();
}

void ScPlayEditor2::Start() {
    ScRestartLevel();
}

void ScPlayEditor2::InternalOnDisable() {
    if (!levelController) return;
    ScPlayBase::InternalOnDisable();
    m_BtFinder.reset();
    m_ReferenceScreen.reset();
    // These two are static and outlive the screen, so they are put back by hand. Otherwise the
    // next level could start with the rules forced on.
    rules::RlRuleBase::m_ForceActivation = false;
    LevelTypeUtility::levelType = LevelTypeUtility::LevelType::Game;
}

// The recording matters only outside of Edition: a play test counts as a replay for as long as
// m_Recording is filled.
play::LevelHost::Mode ScPlayEditor2::LevelMode() const {
    if (m_EditorMode == EditorMode::Edition) return Mode::Edition;
    return m_Recording ? Mode::Replay : Mode::PlayTest;
}

// --- The life of an attempt

void ScPlayEditor2::ScRestartLevel() {
    // Set again for each start, and before StartLevel, so that the new attempt finds the value of
    // its own mode and not that of the one before.
    rules::RlRuleBase::m_ForceActivation = m_EditorMode == EditorMode::Edition;
    StartLevel(LevelTools::m_LvlPtoEdition, 0);
}

// The form, the solver and the panels were built on this attempt's level controller, so they go
// before the base class ends the level. The finder survives, since m_BtFinder holds it as well.
void ScPlayEditor2::EndLevel() {
    m_Form.reset();
    m_Solver.reset();
    m_Panels.clear();
    ScPlayBase::EndLevel();
}

void ScPlayEditor2::ScStart() {
    ScPlayBase::ScStart();
    CreateBackButton(kChapterMapScene);
    // Both describe a single attempt. BackToEditor has to read m_RecordDone before the restart
    // that clears it here.
    m_RecordDone = false;
    m_WonLine.clear();
    // Made in both modes, since ReadGesture asks the solver panel whether it is open without
    // checking for null.
    m_Solver = std::make_unique<SolverPanel>(*levelController);
    if (m_EditorMode == EditorMode::Edition) {
        StartEdition();
    } else if (m_Recording) {
        // ShowRecording only stores the recording. It reaches the reader here, once the level it
        // is to be played on has been started afresh.
        m_Reader->Start(m_Recording);
    }
    if (gamingStatsManager) gamingStatsManager->NotifyLevelStart(m_Bundles->GetCurrentLevelBundleKey(), "editor");
}

void ScPlayEditor2::StartEdition() {
    historyManager->Kill();
    // The history panel may have narrowed the moves that the level allows.
    levelController->PrepareRules();
    rules::RlToolMgr& tools = levelController->ruleManager.m_ToolMgr;
    // The tool bar and the tool that creates cards get the same height. A screen height of 768,
    // for example, puts both at 578.
    tools.m_RToolBar.y = tools.m_ToolCreateCard.m_Where.y = gui::GUIUtility::IpadScreen().y - kToolBarAboveBottom;
    levelController->CreateDeckPosition();
    // White words can't be read on every level's own background.
    if (GUITexture* background = FindScreenPicture(SceneryName::kBackground)) {
        background->texture = Texture::Load("Images/Editor/fond");
    }

    m_Form = std::make_unique<LevelForm>(*levelController, *decor);
    // The finder is the one panel that is reused, which keeps its selected row and its
    // subscriptions across restarts. The others depend on the new level controller.
    m_Panels = {m_BtFinder, std::make_shared<BtRules>(*levelController), std::make_shared<BtDeck>(*levelController),
                std::make_shared<BtParams>(*levelController)};
    for (const auto& panel : m_Panels) ButtonManager::Instance().AddButton(panel);
    // The rubber is not kept in m_Panels, so IsPanelOpen doesn't ask it and it can't disable the
    // editor's controls.
    ButtonManager::Instance().AddButton(std::make_shared<BtRubber>(kRubber, "Editor"));
}

// --- The level list

void ScPlayEditor2::AddFinder() {
    // The handlers that touch the disk, for loading a file or changing folders, run inside
    // m_Warning.Try. Those for new, duplicated and deleted levels change just the list in memory.
    m_BtFinder = std::make_shared<BtFinder>(LevelTools::m_CurrentChapter);
    m_BtFinder->m_BlockRootDirectory = m_BtFinder->m_EditionOption = true;
    m_BtFinder->m_SelectLvlPto.Add(*this, [this](const auto& level) { EventLvlPtoSelected(level); });
    m_BtFinder->m_SelectFileSelectionFunc.Add(
        *this, [this](const auto& file) { m_Warning.Try([&] { EventFileSelected(file); }); });
    m_BtFinder->m_NewFile.Add(*this, [this](const auto&) { EventNewFile(); });
    m_BtFinder->m_DuplicateFile.Add(*this, [this](const auto&) { EventDuplicateFile(); });
    m_BtFinder->m_DelFile.Add(*this, [this](const auto&) { EventDelFile(); });
    m_BtFinder->m_NewDirectory.Add(*this, [this](const auto&) { m_Warning.Try([this] { EventNewDirectory(); }); });
    m_BtFinder->m_DuplicateDirectory.Add(*this,
                                         [this](const auto&) { m_Warning.Try([this] { EventDuplicateDirectory(); }); });
    m_BtFinder->m_DelDirectory.Add(*this, [this](const auto&) { m_Warning.Try([this] { EventDelDirectory(); }); });
}

// The board works on a copy, so edits don't reach the chapter's entry until SaveFile. The restart
// waits for the next ScUpdate, because this handler may run in the middle of a frame.
void ScPlayEditor2::EventLvlPtoSelected(const std::shared_ptr<LevelPrototype>& level) {
    m_LevelInChapter = level;
    LevelTools::m_LvlPtoEdition = level->CopyTo();
    m_RestartScene = EditorMode::Edition;
}

void ScPlayEditor2::EventFileSelected(const std::filesystem::path& file) {
    const Json data = ParseJson(gui::FileUtility::LoadFileInTxt(file));
    const auto level = std::make_shared<LevelPrototype>();
    level->m_FullName = file.string();
    level->SetDataFromJson(data.at("config"), levels::Decode::WithEquation);
    // The level joins the list after it has been decoded, so an exception on the way leaves both
    // the list and the board as they were.
    OpenChapter::m_LPto.push_back(level);
    EventLvlPtoSelected(level);
}

void ScPlayEditor2::EventNewFile() {
    const auto level = LevelPrototype::CreateEmptyLvlPto();
    level->m_DisplayHorizontaly = level->m_ShowStarYum = level->m_ShowStarNbCoup = true;
    level->m_LLeftEqt.push_back({.m_Txt = CardPrototypeBank::m_CardKey->PrintAsJSON(), .m_Pos = kPlaceOfNewBox});
    // The list gets a copy of its own, and it is this entry that is selected below. RowOnBoard
    // compares pointers, so selecting the local level instead would find no row.
    OpenChapter::m_LPto.push_back(level->CopyTo());
    m_BtFinder->setIndex(static_cast<int>(OpenChapter::m_LPto.size()) - 1);
    EventLvlPtoSelected(OpenChapter::m_LPto.back());
}

// The copy goes to the end of the list: with 5 levels it becomes row 5, counted from 0. The board
// keeps its level, so once the list is closed FollowFinder moves the selection back.
void ScPlayEditor2::EventDuplicateFile() {
    const int row = m_BtFinder->IndexSelected();
    OpenChapter::m_LPto.push_back(OpenChapter::m_LPto.at(static_cast<std::size_t>(row))->CopyTo());
    m_BtFinder->setIndex(static_cast<int>(OpenChapter::m_LPto.size()) - 1);
}

// Deleting the level on the board doesn't clear the board. RowOnBoard then finds nothing, so
// FollowFinder opens the list again, and a save would append the level as a new entry.
void ScPlayEditor2::EventDelFile() {
    OpenChapter::m_LPto.erase(OpenChapter::m_LPto.begin() + m_BtFinder->IndexSelected());
    m_BtFinder->setIndex(BtFinder::kNone);
}

// Takes the first free number: if Dossier_lvl_0 and Dossier_lvl_1 exist, it creates Dossier_lvl_2.
// The new folder ends up selected, which EventDuplicateDirectory relies on.
void ScPlayEditor2::EventNewDirectory() {
    int number = 0;
    std::string name = "Dossier_lvl_0";
    while (std::filesystem::exists(m_BtFinder->Folder() / name)) name = fmt::format("Dossier_lvl_{}", ++number);
    Files::CreateFolders(m_BtFinder->Folder() / name);
    m_BtFinder->SelectDirectory(name);
}

void ScPlayEditor2::EventDuplicateDirectory() {
    // Must be read first, since EventNewDirectory moves the selection to the new folder, which is
    // then the target of the copy.
    const std::filesystem::path original = m_BtFinder->Folder() / m_BtFinder->SelectedDirectory();
    EventNewDirectory();
    ChapterFiles::CopyFiles(original, m_BtFinder->Folder() / m_BtFinder->SelectedDirectory());
}

void ScPlayEditor2::EventDelDirectory() {
    std::filesystem::remove_all(m_BtFinder->Folder() / m_BtFinder->SelectedDirectory());
    m_BtFinder->setIndex(BtFinder::kNone);
}

// Looks for the same object, not for equal contents, so a duplicate is not mistaken for its
// original. It gives kNone when the level is no longer in the list or none was chosen.
int ScPlayEditor2::RowOnBoard() const {
    const auto found = std::ranges::find(OpenChapter::m_LPto, m_LevelInChapter);
    return found == OpenChapter::m_LPto.end() ? BtFinder::kNone : static_cast<int>(found - OpenChapter::m_LPto.begin());
}

// A row that was only looked at must not be the one that is saved over.
void ScPlayEditor2::FollowFinder() {
    // While the list is open the designer may browse freely. Once it is closed the selection
    // returns to the level on the board, and if there is none, the list is opened again.
    if (m_BtFinder->IsOpen()) return;
    if (m_BtFinder->IndexSelected() != RowOnBoard()) m_BtFinder->setIndex(RowOnBoard());
    if (m_BtFinder->IndexSelected() == BtFinder::kNone) m_BtFinder->Clicked();
}

// --- The level on the board

void ScPlayEditor2::FulfilWish() {
    // The wish is cleared before it runs, so it runs once even if it throws. ComeToRest is not
    // called unless a wish is waiting.
    if (m_Wish && levelController->ComeToRest()) {
        m_Warning.Try([this] { (this->*std::exchange(m_Wish, nullptr))(); });
    }
    // Set anew in each frame of the edition, so the buttons are released in the same frame in
    // which the wish is fulfilled.
    for (const auto& button : ButtonManager::Instance().Buttons()) button->m_Greyed = m_Wish != nullptr;
}

// Writes the board into the edited level: the terms of both sides, an empty id, an unused timer
// and the deck. The chapter's list stays untouched until SaveFile.
void ScPlayEditor2::ComputeLvlEditorPto() {
    LevelPrototype& level = *LevelTools::m_LvlPtoEdition;
    const auto [left, right] = levelController->GetEqtLine()->Sides();
    level.m_LLeftEqt = TermsOf(*left);
    level.m_LRightEqt = TermsOf(*right);
    level.m_LevelId.clear();
    level.m_Timer = {.m_InUse = false, .m_TimeMax = 10, .m_IsVisible = false};
    // In the middle of a change it has been written down already.
    CardGroupDeck* deck = levelController->m_CardGroupDeck;
    if (deck->CountCard(CardClass::Capsule) == 0) CardGroupDeck::UpdateDeckListCardStr(deck);
}

void ScPlayEditor2::TestLevel() {
    // Without an x nothing is written down and no restart is asked for, so the designer stays on
    // the unchanged board.
    if (LevelFunc::FindAllXIncludingCpx().empty()) return m_Warning.Show("WARNING NO X IN EQUATION");
    ComputeLvlEditorPto();
    // The copy has its equation made anew from the terms.
    LevelTools::m_LvlPtoEdition = LevelTools::m_LvlPtoEdition->CopyTo();
    m_RestartScene = EditorMode::PlayTest;
}

// Without an x the board is not taken over, but the files are still generated, so that new,
// duplicated and deleted rows of the list are written out.
void ScPlayEditor2::Save() {
    if (LevelFunc::FindAllXIncludingCpx().empty()) {
        m_Warning.Show("WARNING NO X IN EQUATION");
    } else {
        ComputeLvlEditorPto();
        SaveFile();
    }
    OpenChapter::SaveAndGenerateFiles();
}

void ScPlayEditor2::SaveFile() {
    // The row must be found before m_LevelInChapter is replaced, as the search goes by the old
    // pointer. A level found at row 2 replaces entry 2; one without a row is appended.
    const int row = RowOnBoard();
    m_LevelInChapter = LevelTools::m_LvlPtoEdition->CopyTo();
    if (row == BtFinder::kNone) {
        OpenChapter::m_LPto.push_back(m_LevelInChapter);
    } else {
        OpenChapter::m_LPto[static_cast<std::size_t>(row)] = m_LevelInChapter;
    }
}

void ScPlayEditor2::CompareSides() {
    const auto [left, right] = levelController->GetEqtLine()->Sides();
    Log::Info(NameOf(left->CompareAbsoluteValue(right)));
}

// --- The test

// As the game files the solution of the level at that place of its chapter.
std::string ScPlayEditor2::RecordName() const {
    // The row counts from 0, so the fifth level of a folder named 2 gives "Ch2-Lvl4". The name
    // follows the place in the list and not the level itself.
    return fmt::format("Ch{}-Lvl{}", m_BtFinder->Folder().filename().string(), RowOnBoard());
}

// Not before the press that has started the test is over: nobody wants to watch that.
void ScPlayEditor2::AutoRecordLvl() {
    LevelRecorder& recorder = levelController->m_Recoder;
    const bool isFingerFree = mouseController.CurrentEvt().m_State == gui::MouseController::State::Waiting;
    // Called in each frame of a test, so m_RecordDone is needed to keep a second recording from
    // starting once a win has ended the first.
    if (m_AutoRecordLvl && isFingerFree && !m_RecordDone && !recorder.IsRecording()) recorder.StartRecord();
}

// When the game would find it won, too, and not by the solver's doing.
void ScPlayEditor2::NoteWin() {
    // One shown solver step rules out a win for the rest of the attempt, since the solver panel is
    // made anew at each start.
    if (m_Solver->HasShownStep() || levelController->m_State != RunningLevel::State::Waiting || !LevelFunc::IsWon())
        return;
    // With the level type Game a won line is enough. With another type the history must have ended
    // the level, too.
    const bool isHelped = LevelTypeUtility::levelType == LevelTypeUtility::LevelType::Game;
    if (!isHelped && !historyManager->HasEndedLevel()) return;

    CardLine& line = *levelController->GetEqtLine();
    // Keeps the text of this line and compares it with the one noted before, so a won line that
    // stays on the board is handled once and not in each frame. A line refused below is not
    // examined again either until it changes.
    const std::string lastWonLine = std::exchange(m_WonLine, line.PrintAsJSON());
    if (m_WonLine == lastWonLine) return;
    LevelPrototype& level = *LevelTools::m_LvlPtoEdition;
    // Without guidance the box may stand alone beside a wrong answer.
    if (isHelped && !level.IsGuided() && !KeepsSolution(*levelController->m_EqtLineList.LineAt(0), line)) return;

    // This changes the line itself, so the sides are read afterwards.
    if (line.CountCard(CardClass::Complex) > 0) {
        LevelFunc::ExploseAllCardCpx(&line);
        levelController->ActivateDplMgr();
    }
    const auto [left, right] = line.Sides();
    // The solution is the side across from the lone x: both x = 3 + 2 and 3 + 2 = x give the terms
    // 3 and 2.
    level.m_LBestSolution = TermsOf(LevelFunc::IsXAlone(left) ? *right : *left);
    level.m_BestCountPossible = RunningLevel::GetNbMove();
    if (levelController->m_Recoder.IsRecording()) {
        levelController->m_Recoder.StopRecord();
        m_RecordDone = true;
    }
}

// An empty result leaves the test running as it is. Otherwise the level restarts, because a replay
// has to begin from the level's first state.
void ScPlayEditor2::ShowRecording(std::optional<LevelRecorder::Recording> recording) {
    if (!recording) return;
    m_Recording = std::move(recording);
    m_RestartScene = EditorMode::PlayTest;
}

// A recording that doesn't win would only take the place of one that does.
void ScPlayEditor2::BackToEditor() {
    // Saving comes before the restart, while the recorder of the won attempt still exists.
    if (m_RecordDone) {
        m_Warning.Try([this] { levelController->m_Recoder.Save(RecordName()); });
    } else if (m_AutoRecordLvl) {
        m_Warning.Show("NOT WON, SO NOT RECORDED");
    }
    // Recording holds for one test and must be ticked again for the next.
    m_AutoRecordLvl = false;
    m_Reader->StopRead();
    m_RestartScene = EditorMode::Edition;
}

// --- The passes of a frame

// Escape in a text field only leaves the field.
bool ScPlayEditor2::HandleOnScBackButton() {
    return !m_Wish && !GUI::TextFieldHasFocus() && ScPlayBase::HandleOnScBackButton();
}

void ScPlayEditor2::ScUpdate() {
    // Restarting at the top of a frame means no code of the old attempt is still running on the
    // objects that are torn down. The request is taken out first, so it leads to one restart.
    if (const auto mode = std::exchange(m_RestartScene, std::nullopt)) {
        m_EditorMode = *mode;
        return ScRestartLevel();
    }
    // Comes before the level's update, so that a press forgotten there doesn't move a card in the
    // same frame.
    ReadGesture();
    levelController->Update();
    if (m_EditorMode == EditorMode::Edition) {
        FulfilWish();
        return FollowFinder();
    }

    // A replay is neither recorded nor counted as a win, so it can't overwrite the best solution.
    if (LevelMode() == Mode::Replay) return;
    AutoRecordLvl();
    NoteWin();
    if (Input::KeyDown(Key::L)) {
        const std::string_view bundle = levels::LevelBundleManager2::FolderOf(m_Bundles->GetCurrentLevelBundleKey());
        // Reads from the Records folder of the current bundle, whereas the button "Play Solution"
        // uses LoadFromTarget with the same name.
        m_Warning.Try([&] { ShowRecording(LevelRecorder::Load(fmt::format("{}/Records/{}", bundle, RecordName()))); });
    }
}

// In a play test m_Panels is empty, as EndLevel clears it and StartEdition alone fills it, so just
// the solver counts there.
bool ScPlayEditor2::IsPanelOpen() const {
    return m_Solver->IsOpen() || std::ranges::any_of(m_Panels, [](const auto& panel) { return panel->IsOpen(); });
}

// A panel keeps the gestures that begin while it is open, also the one that closes it, and a control those that begin
// on it. Not so in a test, which records them for the history panel's controls.
void ScPlayEditor2::ReadGesture() {
    ScPlayBase::ScUpdate();
    // Looks at the frame before as well as this one: a press that closes a panel finds it open
    // before and closed now, and is still kept from the board.
    const bool wasPanelOpen = std::exchange(m_WasPanelOpen, IsPanelOpen());
    const bool isControlPressed = m_EditorMode == EditorMode::Edition && GUI::HasPress();
    if (wasPanelOpen || m_WasPanelOpen || isControlPressed) mouseController.ForgetPress();
}

void ScPlayEditor2::ScOnGUI() {
    levelController->OnGUI();
    historyManager->OnGUI();
    actionManager.OnGUI();
    {
        // The scope ends before the buttons and the warning are drawn, as the code inside changes
        // the skin and the enabled state.
        const GUIScope scope;
        m_EditorMode == EditorMode::Edition ? GUI_Editor() : GUI_PlayTest();
    }
    ButtonManager::Instance().OnGUI();
    m_Warning.OnGUI();
}

void ScPlayEditor2::GUI_Editor() {
    GUI::SetSkin(&FontManager::SkinCBOGreen());
    // What lies under a panel must not take its presses.
    GUI::SetEnabled(!IsPanelOpen() && !m_Wish);
    m_Form->OnGUI();
    if (!m_Form->IsTutoSelOpened()) {
        m_AutoRecordLvl = GUI::Toggle(OnScreen(kRecordTest), m_AutoRecordLvl, "Record Test");
        // The press just notes the wish. FulfilWish carries it out from ScUpdate, possibly some
        // frames later.
        if (GUI::Button(OnScreen(kTester), "Tester")) m_Wish = &ScPlayEditor2::TestLevel;
        if (GUI::Button(OnScreen(kSave), "Sauvegarder")) m_Wish = &ScPlayEditor2::Save;
    }
    if (GUI::Button(OnScreen(kCompare), "Compare")) CompareSides();
    // IsPanelOpen counts the solver, too, so without this exception its own button would be
    // disabled and could not close it.
    GUI::SetEnabled((!IsPanelOpen() || m_Solver->IsOpen()) && !m_Wish);
    m_Solver->GUI_Editor();
}

void ScPlayEditor2::GUI_PlayTest() {
    GUI::SetSkin(&FontManager::SkinCBOBlue());
    GUI::Box(OnScreen(kCounts));
    GUI::Label(OnScreen(kCount), fmt::format("Count {}", RunningLevel::GetNbMove()));
    GUI::Label(OnScreen(kBestCount), fmt::format("Best Count {}", LevelTools::m_LvlPtoEdition->m_BestCountPossible));
    if (!m_AutoRecordLvl && LevelMode() != Mode::Replay && GUI::Button(OnScreen(kPlaySolution), "Play Solution")) {
        m_Warning.Try([this] { ShowRecording(LevelRecorder::LoadFromTarget(RecordName())); });
    }
    if (GUI::Button(OnScreen(kBackToEditor), "Retour Editor")) BackToEditor();
    // Hidden in a replay, because showing a step replaces the line that the recorded moves act on.
    if (LevelMode() != Mode::Replay) m_Solver->GUI_PlayTest();
}

}  // namespace leveltools
