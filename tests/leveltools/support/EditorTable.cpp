/*
 * Saves a chapter made of the given equations, starts the level editor on it and works the editor
 * by tapping what is drawn. The constructor fills the shared chapter list, writes its files and
 * only then starts the game. Later calls find a text or a button, tap it and let the app run on.
 * The scene, the finder and the edited level are looked up in static state each time, so two
 * tables cannot be used side by side.
 */
#include "leveltools/support/EditorTable.h"

#include "engine/core/Errors.h"
#include "engine/graphics/Screen.h"
#include "gui/widgets/ButtonManager.h"
#include "levels/LevelTools.h"
#include "levels/LevelTypeUtility.h"
#include "play/screen/ScPlayableSelection.h"
#include "shell/developer/LevelShortcut.h"
#include "shell/root/StartGame.h"

namespace test {

using namespace engine;
using levels::LevelTools;
using leveltools::OpenChapter;

namespace {

std::shared_ptr<levels::LevelPrototype> ChapterLevel(const std::string& equation) {
    const auto level = MakeLevel({equation, "*"});
    // Places are computed before the terms are turned into strings, because ToStrPos is called on
    // the cards as they stand. Each card of a side's group adds one string, so x + 2 adds two on
    // the left.
    level->m_EqtLine->ComputeEqtPosZoom({1, 1}, {});
    const auto [left, right] = level->m_EqtLine->Sides();
    for (equation::Card* term : left->GetLCardInGroup()) level->m_LLeftEqt.push_back(term->ToStrPos());
    for (equation::Card* term : right->GetLCardInGroup()) level->m_LRightEqt.push_back(term->ToStrPos());
    return level->CopyTo();
}

}  // namespace

EditorTable::EditorTable(const std::vector<std::string>& levels, BenchSettings settings) : m_App(settings) {
    OpenChapter::Open("01");
    for (const std::string& equation : levels) Chapter().push_back(ChapterLevel(equation));
    // The list must be complete by now: what is added later is not in these files.
    OpenChapter::SaveAndGenerateFiles();
    LevelTools::m_CurrentChapter = OpenChapter::m_DataChapterPath;
    // Set before the game starts, so that the first level already comes up as one for the editor.
    levels::LevelTypeUtility::levelType = levels::LevelTypeUtility::LevelType::Editor;
    shell::StartGame(std::string(play::kPlayScene), leveltools::ScPlayEditor2::Install, {shell::kDeveloperProfile, ""});
    m_App.RunFor(0.6f);
}

// A null scene and a scene of another type both give a null pointer here, and the error then names
// the scene that is up.
leveltools::ScPlayEditor2& EditorTable::Screen() const {
    auto* screen = dynamic_cast<leveltools::ScPlayEditor2*>(play::ScPlayBase::m_CurrentScene.Get());
    return screen ? *screen : throw MissingObjectError("No editor in " + m_App.SceneName());
}

leveltools::BtFinder& EditorTable::Finder() const {
    return dynamic_cast<leveltools::BtFinder&>(*gui::ButtonManager::Instance().GetButton("BtFinder"));
}

levels::LevelPrototype& EditorTable::Edited() const {
    return *LevelTools::m_LvlPtoEdition;
}

// Reads from the chapter's path at each call, so changes that are only in the list do not show.
leveltools::LevelList EditorTable::Saved() const {
    return leveltools::ChapterFiles::ComputeLvlPtoListFromChapter(OpenChapter::m_DataChapterPath);
}

// A level that starts is deaf for a while, and the next press must not become a double tap.
void EditorTable::TapAndWait(Vector2 place) {
    m_App.Tap(place);
    m_App.RunFor(0.6f);
    Settle();
}

void EditorTable::Push(std::string_view words) {
    const auto text = m_App.Drawn().FindText(words);
    if (!text) throw MissingObjectError("Nothing says " + std::string(words));
    TapAndWait(text->Center());
}

void EditorTable::PushPanel(std::string_view name) {
    // With a left bar 40 wide, a button at x 10 is tapped at x 50.
    const Vector2 place = gui::ButtonManager::Instance().GetButton(name)->GetTrueRect().Center();
    // What is drawn says where it is in the window, and a button where it is between the side bars.
    TapAndWait(place + engine::Screen::PlaceInWindow().Position());
}

void EditorTable::Flip(std::string_view label) {
    const auto text = m_App.Drawn().FindText(label);
    if (!text) throw MissingObjectError("Nothing says " + std::string(label));
    // The tick stands left of its words: for a text that starts at x 200 the tap lands at x 186,
    // halfway up the text.
    constexpr float kHalfATick = 14;
    TapAndWait({text->Bounds().x - kHalfATick, text->Center().y});
}

void EditorTable::Open(int row) {
    // The same button also closes the panel, so it is pushed only when the finder is shut.
    if (!Finder().IsOpen()) PushPanel("BtFinder");
    // The row is found by its printed equation, so of two equal ones the first drawn is taken. A
    // row outside the list makes at() throw.
    const std::string words = Chapter().at(static_cast<std::size_t>(row))->m_EqtLine->Print();
    // Two single taps, with the wait in Push between them, not one double tap.
    Push(words);
    Push(words);
}

}  // namespace test
