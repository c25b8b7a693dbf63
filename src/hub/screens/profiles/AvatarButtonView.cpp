/*
 * Stacks a hidden highlight over a clickable picture and keeps references to both and to the
 * button, through which the owner sets the texture, listens for taps and shows or hides the
 * highlight.
 */
#include "hub/screens/profiles/AvatarButtonView.h"

namespace hub {

using namespace engine;
using namespace engine::ui;

namespace {

void ShrinkUnderFinger(SceneObject& button, ControlState state) {
    const float scale = state.pressed ? 0.94f : 1;
    button.m_LocalScale = {scale, scale, 1};
}

}  // namespace

Node AvatarButtonView::Tree() {
    return Stack("Avatar", {Icon("Picture", "Avatars/default").Into(avatarImage),
                            Icon("Highlight", "Hub/Chosen").Fill(-7).Hidden().Into(buttonHighlight)})
        .Clickable()
        .Look(ShrinkUnderFinger)
        .Into(button);
}

}  // namespace hub
