#pragma once

#include <optional>

namespace engine {
class Texture;
}

namespace gui {

// Warns that the last box may not leave the board: a creature with a sign, in the bottom right corner.
// It slides up, stays three seconds and slides down again.
// Its owner calls `Update` in every frame and `OnGUI` while it may show.
class PopupXEliminationError {
public:
    PopupXEliminationError();

    bool IsOpen() const { return m_OpenedAt.has_value(); }

    // While open, starts over from where the picture is.
    void OpenPopup();
    // At once, without the slide.
    void HidePopup();
    // The same, but the next opening goes on from where the picture is.
    void CancelAnimation() { m_OpenedAt.reset(); }

    void Update();
    void OnGUI() const;

private:
    const engine::Texture* m_Texture;
    std::optional<float> m_OpenedAt;
    // How far the picture has risen, from 0 to 1. Kept as a fraction so that it follows a resize.
    float m_Rise = 0;
    float m_RiseAtOpening = 0;
};

}  // namespace gui
