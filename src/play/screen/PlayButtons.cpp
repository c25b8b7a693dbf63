#include "play/screen/PlayButtons.h"

#include <cmath>

#include "engine/graphics/Texture.h"

namespace play {

using namespace engine;
using namespace gui;

namespace {

// A button must stay usable even when its picture is missing.
constexpr Vector2 kSizeWithoutPicture{72, 72};
constexpr float kZoomOnSmallScreens = 1.5f;

ButtonPtr AddCornerButton(const char* name, const char* picture, const char* pressedPicture, float zoom) {
    const Texture* texture = Texture::Load(picture);
    const Vector2 size = (texture ? texture->Size() : kSizeWithoutPicture) * zoom;
    auto button = std::make_shared<CVButton>(name, Vector2{1, 0}, Vector2{std::trunc(size.x), std::trunc(size.y)},
                                             texture, nullptr, Texture::Load(pressedPicture));
    ButtonManager::Instance().AddButton(button);
    return button;
}

}  // namespace

PlayButtons::PlayButtons(AppStatusManager::Screen screen) {
    const float zoom = screen == AppStatusManager::Screen::Small ? kZoomOnSmallScreens : 1;
    restart = AddCornerButton("ReplayLevel", "Images/HUD/RestartBtnU", "Images/HUD/RestartBtnD", zoom);
    undo = AddCornerButton("UndoMove", "Images/HUD/UndoBtnU", "Images/HUD/UndoBtnD", zoom);
    solution = AddCornerButton("ShowSolution", "Images/HUD/solution", "Images/HUD/solution", 1);

    restart->m_BtPixelInset = Scale(restart->m_Size, {-0.5f, 0.5f});
    undo->m_BtPixelInset = Scale(undo->m_Size, {-1.5f, 0.5f});
    solution->m_BtPixelInset = {undo->m_BtPixelInset.x - 1.5f * solution->m_Size.x, solution->m_Size.y / 2};
}

void PlayButtons::PutSolutionRightOf(const CVButton& neighbour) {
    const Rect beside = neighbour.GetTrueRect2();
    solution->m_Position = {};
    solution->m_BtPixelInset = {beside.XMax() + solution->m_Size.x / 2, beside.Center().y};
}

Rect PlayButtons::HintRect() const {
    const Rect beside = undo->GetTrueRect();
    return beside.Moved({-1.2f * beside.width, 0});
}

}  // namespace play
