#include "gui/menu/FadeInOutTransitioner.h"

#include <algorithm>
#include <string_view>
#include <utility>

#include "engine/canvas/Canvas.h"
#include "engine/core/Logger.h"
#include "engine/core/Math.h"
#include "engine/core/Time.h"
#include "engine/graphics/Display.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/SideBars.h"
#include "engine/imgui/GUI.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "gui/menu/Menu.h"

namespace gui {
namespace {

using namespace engine;

const Logger logger{"FadeInOutTransitioner", Logger::Level::Info};
constexpr float kFadeInSeconds = 1;
constexpr float kFadeOutSeconds = 0.5f;
constexpr float kFastFactor = 3;

// Only the game's scenes hold a menu. The hosts' screens have transitions of their own, and the profile's scene shows
// nothing.
bool IsGameScene(std::string_view name) {
    return std::ranges::any_of(Scenes::FindComponents<Menu>(),
                               [&](const Menu* menu) { return menu->Object().GetScene().Name() == name; });
}

}  // namespace

// By the clock and not by what was drawn, so that a scene change also goes on while the window is hidden.
bool FadeInOutTransitioner::IsFadeCompleted() const {
    return Alpha() == (m_Fade == Fade::Out ? 1 : 0);
}

float FadeInOutTransitioner::Alpha() const {
    if (m_Fade == Fade::None) return 0;
    const float elapsed = (Time::Now() - m_StartTime) * (m_DoFastFading ? kFastFactor : 1);
    return m_Fade == Fade::In ? 1 - Clamp01(elapsed / kFadeInSeconds) : Clamp01(elapsed / kFadeOutSeconds);
}

void FadeInOutTransitioner::FadeOut() {
    Restart(Fade::Out);
    DrawList behind = Display::LastFrame();
    std::erase_if(behind.commands, [](const DrawCommand& command) { return command.isOnWindow; });
    m_LastPicture = std::make_shared<DrawList>(std::move(behind));
}

void FadeInOutTransitioner::SetDefaultTexture() {
    m_Texture = Texture::Load("Images/Fx/black64");
}

void FadeInOutTransitioner::OnEnable() {
    m_SceneLoads = Scenes::SceneLoaded().Subscribe([this](const std::string& scene) {
        if (IsGameScene(scene)) FadeIn();
    });
}

void FadeInOutTransitioner::OnGUI() {
    const float alpha = Alpha();
    GUI::SetDepth(depth::kFader);
    if (m_LastPicture && alpha < 1) DrawLastPicture();
    if (alpha == 0) return;
    GUI::SetColor({1, 1, 1, alpha});
    GUI::DrawTexture({0, 0, Screen::Size().x, Screen::Size().y}, m_Texture);
}

void FadeInOutTransitioner::DrawLastPicture() const {
    // It is a picture of the whole window, and goes over what is left of the scene.
    DrawList picture = *m_LastPicture;
    MoveDrawing(picture, Screen::WindowAround().Position());
    GUI::FillRect(Rect::At({}, Screen::Size()), picture.background.WithAlpha(1));
    for (DrawCommand& command : picture.commands) Display::CurrentFrame().Add(std::move(command));
}

void FadeInOutTransitioner::Restart(Fade fade) {
    logger.Debug("FadeInOutTexture.ResetStartTime: Fade: {0}", fade == Fade::In ? "IN" : "OUT");
    m_LastPicture.reset();
    m_Fade = fade;
    m_StartTime = Time::Now();
    // A frozen picture has no buttons.
    Canvas* const shield = Object().GetComponent<Canvas>();
    (shield ? *shield : Object().AddComponent<Canvas>(depth::kFader)).SetShieldsCanvases(fade == Fade::Out);
}

}  // namespace gui
