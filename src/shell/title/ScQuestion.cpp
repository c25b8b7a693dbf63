#include "shell/title/ScQuestion.h"

#include "engine/canvas/Focus.h"
#include "engine/core/Time.h"
#include "engine/imgui/GUI.h"
#include "engine/input/Input.h"
#include "gui/screen/GUIUtility.h"
#include "gui/text/FontManager.h"
#include "shell/menus/SceneArt.h"

namespace shell {
namespace {

using namespace engine;
using namespace gui;

constexpr float kDeafSeconds = 0.2f;
constexpr float kFadeInSeconds = 0.5f;

// The signs mark right and wrong lines, too. Here they lie on something to press.
void DrawButton(const Rect& rect, const char* plate, const Texture* sign) {
    constexpr float kSignSize = 0.62f;
    constexpr float kFaceAboveMiddle = 0.03f;
    GUI::DrawTexture(rect, Texture::Load(plate));
    GUI::DrawTexture(Rect::Around(rect.Center() - Vector2{0, kFaceAboveMiddle * rect.height}, rect.Size() * kSignSize),
                     sign);
}

// The pictures, and where they lie in the window as it is now.
struct Box {
    const Texture* m_TexFond = Texture::Load("Images/Fx/post");
    const Texture* m_TexNo = Texture::Load("Images/Fx/Cross64");
    const Texture* m_TexYes = Texture::Load("Images/Fx/Tick64");
    Vector2 button = SizeOf(m_TexNo) * Unit();
    Rect m_RFond = Rect::Around(GUIUtility::DeviceSize() / 2, SizeOf(m_TexFond) * 2 * Unit());
    Rect m_RText = Rect::At(m_RFond.Position(), {m_RFond.width, m_RFond.height * 2 / 3});
    Rect m_RNo = Rect::At({m_RFond.x + button.x, m_RFond.YMax() - 2 * button.y}, button);
    Rect m_RYes = Rect::At({m_RFond.XMax() - 2 * button.x, m_RNo.y}, button);
};

}  // namespace

ScQuestion::ScQuestion(std::string textKey)
    : m_Text(std::move(textKey)),
      m_StartTime(Time::Now()),
      m_Veil({.draw = [this] { Draw(); }, .onRelease = [this](Vector2 place) { ReleaseAt(place); }}) {}

bool ScQuestion::IsDeaf() const {
    return Time::Now() < m_StartTime + kDeafSeconds || IsDialogInFront();
}

std::optional<ScQuestion::Answer> ScQuestion::Update() const {
    if (m_Answer || IsDeaf()) return m_Answer;
    if (Input::KeyDown(Key::Return)) return Answer::Yes;
    if (Input::KeyDown(Key::Escape)) return Answer::No;
    return std::nullopt;
}

void ScQuestion::ReleaseAt(Vector2 place) {
    if (IsDeaf()) return;
    const Box box;
    if (box.m_RYes.Contains(place)) m_Answer = Answer::Yes;
    if (box.m_RNo.Contains(place)) m_Answer = Answer::No;
}

void ScQuestion::Draw() const {
    GUI::SetColor(Color::White().WithAlpha(Clamp01((Time::Now() - m_StartTime) / kFadeInSeconds)));
    const Box box;
    GUI::DrawTexture(box.m_RFond, box.m_TexFond);
    DrawButton(box.m_RNo, "Kit/RoundDanger", box.m_TexNo);
    DrawButton(box.m_RYes, "Kit/RoundYes", box.m_TexYes);
    FontManager::GUILabelCenteredInRect(box.m_RText, m_Text, FontManager::Type::Title, 3, FontManager::Localise::Yes);
}

}  // namespace shell
