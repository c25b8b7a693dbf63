#pragma once

#include "gui/menu/Menu.h"
#include "shell/menus/AgeGatePopUp.h"
#include "shell/menus/SceneArt.h"

// What the screens share that praise a child: the stage, the creatures, their bounce and the button that goes on.
namespace shell {

// Of a picture of `SmallCreature`.
inline constexpr engine::Vector2 kSmallCreatureSize{220, 210};

// Resource paths. Chapters count from 1, and stages from 1, the egg, to 8.
std::string SmallCreature(int chapter, int stage = 8);

// How much of the first excitement is left after so many seconds: from 1 towards 0.
float Excitement(float seconds);
// A size that swings about 1 and comes to rest there.
float Bounce(float seconds);

// A screen picture that is stretched over the window.
void PlaceBackdrop(engine::SceneObject& object, std::string_view path);
// A chapter's place on a feast day. There is room for rays at z 2, and for the creature above 3.
void PlaceStage(engine::Scene& scene, const std::string& skyName, int chapter);
// Hidden, as a speck in the middle of the window: "Skelk", or with a number behind that.
engine::GUITexture& AddCreature(engine::Scene& scene, const std::string& name, const engine::Texture* picture);

// The round button that goes on. It keeps its size against the window's height.
gui::ButtonPtr AddNextButton(std::string name, const Spot& spot);

// A screen with a halo that fades in, and a gate for grown-ups that a host may open.
// While that is open the celebration goes on behind it, but nothing can be pressed.
class VictoryScreen : public gui::Menu {
public:
    // From the screen's first frame on.
    AgeGatePopUp& Gate() const { return *m_AgeGatePopUp; }

protected:
    explicit VictoryScreen(float haloAppearDelay) : m_HaloAppearDelay(haloAppearDelay) {}

    // Both run once a frame.
    virtual void UpdateScWin() = 0;
    virtual void HandleClicks() = 0;

    float Seconds() const;

    // Last of the screen's own set-up.
    void Celebrate(engine::GUITexture& halo, std::string_view sound);
    void FadeHaloIn();
    // From now on it only draws itself.
    void Freeze() { m_IsFrozen = true; }

private:
    void Update() final;

    float m_HaloAppearDelay;
    float m_StartTime = 0;
    bool m_IsFrozen = false;
    engine::Ref<engine::GUITexture> m_Halo;
    engine::Ref<AgeGatePopUp> m_AgeGatePopUp;
};

}  // namespace shell
