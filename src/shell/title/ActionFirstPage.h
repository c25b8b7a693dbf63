#pragma once

#include <string_view>

#include "engine/core/Event.h"
#include "engine/core/Geometry.h"
#include "engine/scene/SceneObject.h"
#include "gui/text/FontManager.h"

namespace shell {

// The title page's background and its corner buttons, which it finds in the scene by their names.
// It shows the quit button where the host allows one, and hides the editor's and the web's.
// It also writes captions on buttons, for any screen.
class ActionFirstPage {
public:
    enum class TextAlignment { Centered, Below };

    struct CaptionStyle {
        float rotation = 0;  // Degrees, clockwise about the caption's top left corner.
        TextAlignment alignment = TextAlignment::Centered;
        float yOffset = 0;  // Device pixels, downwards.
        gui::FontManager::Localise translate = gui::FontManager::Localise::Yes;
        int fontSize = 3;
        bool fixedSize = false;  // Otherwise a caption that is large for its button is one size smaller.
        gui::FontManager::Type fontType = gui::FontManager::Type::Title;
        bool middleCenter = false;  // Centres each of its lines.
    };

    ActionFirstPage();

    static bool CanShowQuit();
    // Leaves that font in use, and answers the size of the text in it.
    static engine::Vector2 PrepareSkinForSize(int fontSize, std::string_view text, gui::FontManager::Type fontType);
    // In the GUI's colour. The rectangle is in device pixels with y up.
    static void DrawButtonText(const engine::Rect& rect, std::string_view text, const CaptionStyle& style);
    // Over the object's screen picture, if it is active.
    static void DrawButtonText(const engine::SceneObject& button, std::string_view text, const CaptionStyle& style);

    // A press has begun on that button, or just above it, in this frame.
    bool IsQuitPressed() const;
    bool IsWebPressed() const;

    // Shows the side that the child is on.
    void ChangeSide();
    void UpdateSideButtons();
    // Sets the font and the colour of the page's captions.
    void OnGUI() const;

    engine::Ref<engine::SceneObject> TheFond;
    engine::Ref<engine::SceneObject> quitButton;
    engine::Ref<engine::SceneObject> editorButton;
    engine::Ref<engine::SceneObject> webButton;
    // A scene need not have these two.
    engine::Ref<engine::SceneObject> hallOfFameButton;
    engine::Ref<engine::SceneObject> sideButton;

    engine::Event<> onUpdateSideButtons;
};

}  // namespace shell
