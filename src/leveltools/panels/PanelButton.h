#pragma once

#include <string>
#include <string_view>

#include "gui/widgets/CVButton.h"

namespace leveltools {

// A button that opens a panel of the level designers' tools and closes it again, as does a press beside both.
// Its owner hands it to the button manager, and keeps gestures from the board while the panel is open. It starts
// closed. Places are in units of 1024 x 768, the shape that the tools' screens keep.
class PanelButton : public gui::CVButton {
public:
    bool IsOpen() const { return m_Open; }

    // Opens or closes the panel.
    void Clicked();
    void Draw() final;

protected:
    // Both pictures are the editor's. The button has another one with "HOVER" after its name, for the open panel.
    PanelButton(std::string name, std::string_view picture, engine::Vector2 centre, std::string_view panelPicture,
                const engine::Rect& panel);

    const engine::Rect& Panel() const { return m_Panel; }

    virtual void OnOpened() {}
    virtual void OnClosed() {}
    // Once a frame while it is open.
    virtual void UpdatePanel() {}
    virtual void DrawPanel() = 0;
    // Whether a press that begins in this frame leaves the panel open.
    virtual bool IsPressedInPanel() const { return IsPressed(m_Panel); }
    static bool IsPressed(const engine::Rect& area);

private:
    void UpdateWhileOpen();

    const engine::Texture* m_CloseTxt;
    const engine::Texture* m_OpenTxt;
    const engine::Texture* m_PanneauTxt;
    engine::Rect m_Panel;
    bool m_Open = false;
};

}  // namespace leveltools
