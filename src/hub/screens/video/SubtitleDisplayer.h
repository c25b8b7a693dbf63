#pragma once

#include <optional>
#include <string>

#include "engine/canvas/CanvasRect.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Picture.h"
#include "hub/screens/video/SubtitleParsers.h"

namespace hub {

// Shows the subtitle that belongs to the moment of a film. Left alone it has none, and its text is hidden.
class SubtitleDisplayer : public engine::Component {
public:
    void LoadFromString(const std::string& vttFileContent);
    void LoadFromResoucesPath(const std::string& resourceFileName);
    // Only forwards: what has passed is gone.
    void UpdateForTime(double elapsed);

    engine::Ref<engine::Label> textField;

private:
    void OnCreate() override;

    std::optional<VTTParser> parser;
    VTTParser::BlockPtr currentSubtitle;
};

// Keeps a box as large as the text in it, and unseen while there is none.
class SubtitlesBackgroundBox : public engine::Component {
public:
    engine::Ref<engine::Label> textbox;
    engine::Ref<engine::CanvasRect> rectTransform;
    engine::Ref<engine::Picture> image;
    // The height of a line, for a letter that is 1 high.
    float fontSizeRatio = 1;
    float horizontalPadding = 10;
    float verticalPadding = 10;

private:
    void OnCreate() override { initialWidth = textbox->GetRect().Width(); }
    void LateUpdate() override;
    void Resize();

    std::string textLastFrame;
    // The widest that a text may be where there is room for it.
    float initialWidth = 550;
    float m_RoomLastFrame = 0;
};

}  // namespace hub
