/*
 * Adds the play scene, a chapter and its decor to the move table. The base constructor already
 * starts the level and runs frames; the scene and the banks are then loaded and Begin starts the
 * level again, this time with the decor.
 */
#include "play/support/SceneryTable.h"

#include <fmt/format.h>

#include "board/scenery/MthDecorAvatar.h"
#include "board/scenery/PlayScenery.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/Scenes.h"

namespace test {

using board::MthDecorAvatar;

// During the base constructor virtual calls stay in MoveTable, so its frames don't touch m_Decor,
// which isn't built yet.
SceneryTable::SceneryTable(const LevelText& level, BenchSettings settings) : MoveTable(level, settings) {
    const engine::SceneEntry entry{"Scenery", board::FurnishPlayScene};
    engine::Scenes::Load("Scenery");
    m_ChapterBank.Initialize();
    m_Chapters.StartChapter(2);
    m_LevelBank.Initialize();
    m_LevelBank.LoadChapter(m_Chapters.currentChapter->prototype);

    Begin(level);
    Bench().RunFor(0.55f);
    Settle();
}

SceneryTable::~SceneryTable() {
    m_LevelBank.Dispose();
}

void SceneryTable::Begin(const LevelText& level, int levelIndex) {
    Actions().kill();
    Level().Start(MakeLevel(level));
    m_Decor.Start(levelIndex);
}

void SceneryTable::FilmFor(std::string_view name, float seconds) {
    Film(fmt::format("{}{}", name, engine::Screen::Width()), [&] { Bench().RunFor(seconds); });
}

void SceneryTable::FixedUpdate() {
    // The level and its actions advance first, then the decor and the avatar.
    MoveTable::FixedUpdate();
    m_Decor.FixedUpdate();
    MthDecorAvatar::GetInstance().FixedUpdate();
}

void SceneryTable::Draw() {
    Level().OnGUI();
    Actions().OnGUI();
    m_Decor.OnGUIFront();
    m_Decor.OnGUIShowLevel();
    MthDecorAvatar::GetInstance().OnGUI();
    m_Decor.DrawCine();
}

}  // namespace test
