/*
 * Shows a message for a time that depends on its length. Show stores the text and restarts the
 * stopwatch, and OnGUI draws until the time has passed. The text is not cleared then; the
 * stopwatch alone hides it.
 */
#include "leveltools/panels/WarningSign.h"

#include <algorithm>
#include <utility>

#include "engine/core/Log.h"
#include "engine/graphics/Texture.h"
#include "engine/imgui/GUI.h"
#include "gui/text/FontManager.h"
#include "leveltools/panels/ReferenceScreen.h"

namespace leveltools {

using namespace engine;

namespace {

constexpr Rect kPlate{312, 284, 400, 200};
constexpr float kPadding = 12;
// Up to 30 letters stay for these 2 seconds; 45 letters stay for 45 / 15 = 3.
constexpr float kLeastSeconds = 2;
constexpr float kLettersPerSecond = 15;

}  // namespace

void WarningSign::Show(std::string text) {
    m_Text = std::move(text);
    m_SinceShown.Restart();
}

// What the work did before it threw stays done. Something thrown that is not a std::exception goes
// on to the caller.
bool WarningSign::Try(const std::function<void()>& work) {
    try {
        work();
        return true;
    } catch (const std::exception& error) {
        Log::Error(error.what());
        Show(error.what());
        return false;
    }
}

void WarningSign::OnGUI() const {
    const float seconds = std::max(kLeastSeconds, static_cast<float>(m_Text.size()) / kLettersPerSecond);
    if (m_Text.empty() || m_SinceShown.Passed(seconds)) return;
    const Rect plate = OnScreen(kPlate);
    GUI::DrawTexture(plate, Texture::Load("Images/Fx/black64"));
    GUI::Label(
        RectOffset::All(kPadding).Shrink(plate), m_Text,
        {.font = gui::FontManager::GetFontTuto(1).font, .alignment = TextAnchor::MiddleCenter, .wordWrap = true});
}

}  // namespace leveltools
