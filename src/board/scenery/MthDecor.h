#pragma once

#include <string>

#include "actions/Stopwatch.h"
#include "engine/core/Geometry.h"
#include "engine/scene/Ref.h"

namespace engine {
class Texture;
}
namespace levels {
class ChapterManager;
}

namespace board {

class FxCrack;

enum class CinemaScreenState { Invisible, Appearing, Visible, Disappearing };

// What stands around the board: background, foregrounds, the chapter's creature, the level's label, and the
// cinema bars of scripted scenes. It works on a scene that FurnishPlayScene has made, and follows a resize.
// The newest one is `instance` until it is destroyed, which is all the tidying it needs.
class MthDecor {
public:
    static inline MthDecor* instance = nullptr;
    // The scene's cracks, for the move that starts and stops them; none without a play scene.
    static inline engine::Ref<FxCrack> m_FxCrack;

    explicit MthDecor(const levels::ChapterManager& chapters);
    MthDecor(const MthDecor&) = delete;
    MthDecor& operator=(const MthDecor&) = delete;
    ~MthDecor();

    const engine::Texture* GetBackgroundTexture() const { return m_BgTex; }
    bool AreCinemaBarsShown() const { return m_CineState != CinemaScreenState::Invisible; }

    // After the running level has been set. Takes away the cracks that the last level left.
    void Start(int levelIndex);
    // The pictures alone.
    void StartDecor(int levelIndex);
    // The running level's background, or else its chapter's, with the foregrounds that belong to it.
    void LoadLevelBackground();
    // Gives the background its plain tint.
    void DarkenBackground();

    // The bars slide in within a second. Until they have gone the deck is hidden and input is blocked.
    void InitCine(bool hideAvatar);
    void CineStartDisappearing();
    // They are gone at once.
    void EndCine();

    void FixedUpdate();
    // Foregrounds and creature, over the board.
    void OnGUIFront() const;
    void OnGUIShowLevel() const;
    void DrawCine() const;

    CinemaScreenState m_CineState = CinemaScreenState::Invisible;
    bool m_DrawBottomSkelk = false;

private:
    std::string BackgroundName() const;
    void FitBackground();
    void LoadCurrentBackgroundTexture();
    void LoadCurrentBottomSkelk(const std::string& levelId);
    void UpdateCinemaScreen();

    const levels::ChapterManager& m_ChapterManager;
    int m_CurrentLevelIdx = 0;

    std::string m_BackgroundImage;  // the name that a background shares with its foregrounds
    const engine::Texture* m_BgTex = nullptr;
    const engine::Texture* m_TheTexFrontL = nullptr;
    const engine::Texture* m_TheTexFrontR = nullptr;
    const engine::Texture* m_TexBottomSkelk = nullptr;
    // For the log: those of the creature that was chosen last.
    int m_SkelkLastChapter = -1;
    int m_SkelkLastIdx = -1;
    engine::Vector2 m_FittedWindow;

    actions::FixedStopwatch m_CineClock;
    float m_CineShare = 0;  // how far the bars are in, from 0 to 1
    bool m_CineHasHeight = false;
};

}  // namespace board
