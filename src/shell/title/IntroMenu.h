#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/canvas/Button.h"
#include "gui/menu/Menu.h"
#include "shell/title/ActionFirstPage.h"
#include "shell/title/ScQuestion.h"

namespace shell {

class AgeGatePopUp;
class BT_OpenPopupExtras;
class ExtrasPopup;

// The title screen: ten islands with the child's creatures, the play button, the extras and the way out.
// On side B it is night, the islands are gone, and the large button leads to practice.
// Left alone the islands drift. Escape closes what is open, or else asks whether to quit.
class IntroMenu final : public gui::Menu {
public:
    // A host sets this while a dialog of its own lies over the title: no press counts then, but Escape still does.
    static inline bool DisableGUI = false;

    static void PlayMenuMusic();

    // For a screen whose back button returns here.
    void LoadScene(const std::string& scene);
    void OnClickLoadPracticeMenu();
    void OnClickChangeSide();

    void Inject(engine::Container& container) override;

    // The scene fills these in.
    engine::Ref<engine::SceneObject> buttonCanvas;
    engine::Ref<engine::Button> playButton;
    engine::Ref<engine::Button> practiceButton;
    engine::Ref<engine::SceneObject> fireflies;
    engine::Ref<BT_OpenPopupExtras> m_BtOpenExtra;
    engine::Ref<ExtrasPopup> m_ExtrasPopup;
    engine::Ref<AgeGatePopUp> m_AgeGatePopUp;
    float m_SkelkZoom = 1;
    // In fractions of the window; the speed is that of a fixed step.
    float m_MaxIslandMvtDist = 0.02f;
    float m_IslandMvtSpeed = 0.0001f;

private:
    struct Island {
        engine::Ref<engine::SceneObject> object;
        engine::Vector2 home;
        engine::Vector2 position;
        engine::Vector2 target;
    };

    void Start() override;
    void FixedUpdate() override { ComputeIslandsRandomMvt(); }
    void Update() override;
    void LateUpdate() override;
    void OnGUI() override;
    bool HandleOnScBackButton() override;

    void SetupMainMenuButtons();
    void SetupExtras();
    void UpdateSideButtons();
    void CreateIslandList();
    void CreateSkelkList();
    int GetIslandSkelkId(int chapterIndex) const;
    engine::Vector2 GetRandomIslandMvtDir() const;
    void ComputeIslandsRandomMvt();

    bool IsPopupOpen() const;
    bool TakesClicks() const { return !DisableGUI && !m_Question && !IsLeavingScene(); }
    void UpdateIntro();
    void UpdateQuestion();
    void HandleClicks();
    void OnApplicationQuitConfirm();
    void OnOpenExtrasPopupButtonClicked();
    void OpenAgeGatePopUp(std::string scene);
    void OnClickEditor();
    void LoadChapterMenu();
    void StartPlaying(const std::string& scene);

    engine::Container* m_Services = nullptr;
    std::optional<ActionFirstPage> m_ActionFirstPage;
    std::optional<ScQuestion> m_Question;
    std::vector<Island> m_IslandList;
};

}  // namespace shell
