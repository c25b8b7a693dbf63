#pragma once

#include <memory>

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace engine {
class DrawList;
class Texture;
}  // namespace engine

namespace gui {

// The fade of a scene change, in front of the game and behind the hosts. It belongs on an object kept across scenes.
// After FadeOut the screen stays covered until a scene that holds a `Menu` has loaded, which fades in by itself.
// Left alone, a new fader draws nothing.
class FadeInOutTransitioner : public engine::Component {
public:
    FadeInOutTransitioner() { SetDefaultTexture(); }

    bool IsFadeCompleted() const;
    // 1 while the screen is covered, 0 while it is clear.
    float Alpha() const;

    // From covered to clear in one second.
    void FadeIn() { Restart(Fade::In); }
    // That begins so much later, for a scene with many pictures: what is drawn behind the cover holds no frame.
    void StayCovered(float seconds) { m_StartTime += seconds; }
    // From clear to covered in half a second. Under it stands what the player saw last, so a screen can stop drawing.
    void FadeOut();
    // Three times as fast.
    void SetFastFading(bool fast) { m_DoFastFading = fast; }
    void SetTexture(const engine::Texture* texture) { m_Texture = texture; }
    void SetDefaultTexture();

private:
    enum class Fade { None, In, Out };

    void OnEnable() override;
    void OnDisable() override { m_SceneLoads.Cancel(); }
    void OnGUI() override;

    void Restart(Fade fade);
    void DrawLastPicture() const;

    const engine::Texture* m_Texture = nullptr;
    std::shared_ptr<const engine::DrawList> m_LastPicture;  // only during a fade out
    Fade m_Fade = Fade::None;
    float m_StartTime = 0;
    bool m_DoFastFading = false;
    engine::Subscription m_SceneLoads;
};

}  // namespace gui
