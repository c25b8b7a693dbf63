#pragma once

#include <optional>

#include "engine/core/Color.h"
#include "levels/Progression.h"
#include "shell/orvel/MapRoads.h"
#include "shell/orvel/OrvelMenu.h"

namespace shell {

// The levels of one chapter on a painted map. A tap on an open one sends the pawn there along the roads, and a tap
// on the pawn's, or on the one that it is walking to, plays it. Left alone the clouds drift and the boat rocks.
// Without a map it shows only the way back.
class ScMenuLevel final : public OrvelMenu {
public:
    // Chapters count from 0.
    explicit ScMenuLevel(int chapter) : m_NumChapter(chapter) {}

    // Tells the chapter manager how many levels the map of the current island has.
    static void ComputeMaxNbLevels(engine::Container& services);
    // Switches between play with and without help, and shows which on a button "BtHelp". The map itself has none.
    static void BtHelpClicked();

private:
    struct LevelDisplay {
        const levels::LvlNode* m_LvlNode = nullptr;
        levels::Progression::Level m_Status;
        engine::Color m_Color = engine::Color::White();

        // In reference units.
        engine::Rect IconRect() const;
    };

    void InternalAwake() override;
    void Start() override;
    void FixedUpdate() override;
    void Update() override;
    void OnGUI() override;

    void LoadChapterData();
    void AddMovieButton();
    void LayTrails();
    void SetAvatarOnLevel(const levels::LvlNode& node);
    void Tap(LevelDisplay& display);
    void StartLoadLevel(LevelDisplay& display);
    void Walk();
    void DrawPlayer() const;
    bool IsAvatarMoving() const { return !m_QWalk.empty(); }

    int m_NumChapter;
    levels::LvlNodes m_Nodes;
    std::vector<LevelDisplay> m_DLevelDisplay;
    std::optional<MapRoads> m_Roads;
    const engine::Texture* m_ForegroundTex = nullptr;
    // In widths of the picture.
    float m_FgScroll = 0;
    gui::ButtonPtr m_BtMovie;

    // Where the pawn stands, or where it is walking to.
    const levels::LvlNode* m_Target = nullptr;
    engine::Vector2 m_PawnFoot;
    std::deque<engine::Vector2> m_QWalk;
};

}  // namespace shell
