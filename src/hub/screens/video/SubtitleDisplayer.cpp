/*
 * Shows the subtitle for the current moment and fits a box behind it. Until one of the Load
 * methods has run, UpdateForTime does nothing. The box isn't told of changes: it compares text and
 * room with those of the last frame.
 */
#include "hub/screens/video/SubtitleDisplayer.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace hub {

using namespace engine;

void SubtitleDisplayer::OnCreate() {
    textField->Object().SetActive(false);
    textField->SetText("");
}

void SubtitleDisplayer::LoadFromString(const std::string& vttFileContent) {
    // A new parser each time, so nothing is left of the film before.
    parser.emplace().LoadFromString(vttFileContent);
}

void SubtitleDisplayer::LoadFromResoucesPath(const std::string& resourceFileName) {
    parser.emplace().LoadFromResoucesPath(resourceFileName);
}

void SubtitleDisplayer::UpdateForTime(double elapsed) {
    if (!parser) return;
    const VTTParser::BlockPtr subtitle = parser->GetForTime(elapsed);
    // Null means that no subtitle is left, while a pause before the next one gives the shared
    // Blank block.
    if (!subtitle) return textField->Object().SetActive(false);
    if (subtitle == currentSubtitle) return;
    currentSubtitle = subtitle;
    textField->SetText(subtitle->Text);
    textField->Object().SetActive(subtitle != VTTSubtitleBlock::Blank());
}

// --- The box

void SubtitlesBackgroundBox::LateUpdate() {
    image->SetEnabled(textbox->Object().IsActiveInHierarchy());
    const float room = rectTransform->Parent()->Width();
    // Stored before Resize, which reads it.
    const bool isTurned = std::exchange(m_RoomLastFrame, room) != room;
    if (textbox->Text() == textLastFrame && !isTurned) return;
    Resize();
    textLastFrame = textbox->Text();
}

// The text fills the box, so that must first be as wide as it may be.
void SubtitlesBackgroundBox::Resize() {
    if (!textbox->Object().IsActiveInHierarchy()) return;
    constexpr float kMargin = 16;
    // In a room of 360 with a padding of 10 this is 360 - 32 - 10 = 318, and the box becomes 328
    // wide.
    const float widest = std::min(initialWidth, m_RoomLastFrame - 2 * kMargin - horizontalPadding);
    rectTransform->SetWidth(widest + horizontalPadding);
    const auto lines = static_cast<float>(textbox->Lines().size());
    const float width = lines == 1 ? std::min(widest, std::ceil(textbox->PreferredWidth())) : widest;
    const float height = fontSizeRatio * std::floor(textbox->UsedSize()) * lines;
    rectTransform->SetSize(width + horizontalPadding, height + verticalPadding);
}

}  // namespace hub
