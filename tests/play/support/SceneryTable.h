#pragma once

#include <string>

#include "board/scenery/MthDecor.h"
#include "engine/graphics/Texture.h"
#include "levels/ChapterManager.h"
#include "levels/LevelBank.h"
#include "levels/LevelBundleManager2.h"
#include "play/support/MoveTable.h"

namespace test {

inline constexpr BenchSettings kWideScreen{.width = 1280, .height = 720};

// A move table in a furnished play scene, with the decor of the first level of the game's third chapter.
class SceneryTable : public MoveTable {
public:
    explicit SceneryTable(const LevelText& level, BenchSettings settings = {});
    ~SceneryTable() override;

    board::MthDecor& Decor() { return m_Decor; }
    bool AreCinemaBarsShown() const override { return m_Decor.AreCinemaBarsShown(); }

    // Starts the level and the decor. No frame has run when it returns.
    void Begin(const LevelText& level, int levelIndex = 0);
    // The pictures and meshes of the last frame.
    std::vector<engine::DrawCommand> Drawn(std::string_view pathOrName) { return Bench().Drawn().Pictures(pathOrName); }
    // As Film, with the window's width in the name.
    void FilmFor(std::string_view name, float seconds);

private:
    void FixedUpdate() override;
    void Draw() override;

    levels::LevelBundleManager2 m_Bundles;
    levels::ChapterBank m_ChapterBank{m_Bundles};
    levels::ChapterManager m_Chapters{m_ChapterBank};
    levels::LevelBank m_LevelBank{m_Bundles};
    board::MthDecor m_Decor{m_Chapters};
};

}  // namespace test
