/*
 * Draws the avatar of one profile and reports a click on it. SetProfile and Start both end in
 * Refresh, which draws from the stored copy, and OnLaunch hands the same copy to the listeners of
 * onLaunched.
 */
#include "accounts/profiles/ProfileAvatarView.h"

#include "accounts/base/Scenery.h"
#include "framework/kit/Kit.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

Node ProfileAvatarView::Tree() {
    return (m_Form == AvatarForm::Figure ? Figure("Avatar") : Icon("Avatar", "Avatars/default")).Into(m_Image);
}

void ProfileAvatarView::SetProfile(ProfileViewData profile) {
    m_Profile = std::move(profile);
    Refresh();
}

void ProfileAvatarView::Refresh() {
    ShowAvatar(*m_Image, m_Profile.avatar, m_Form);
}

void ProfileAvatarView::OnLaunch() {
    if (!onLaunched.HasHandlers()) return;
    Punch(m_Image->Object(), {.strength = 0.4f, .seconds = 0.5f, .swings = 2, .elasticity = 0.3f});
    onLaunched(m_Profile);
}

void ProfileAvatarView::Start() {
    View::Start();
    // The Tree above leaves this reference empty, and such a view gets no click handler.
    if (m_Launch) m_Launch->onClick.Add(*this, [this] { OnLaunch(); });
    Refresh();
}

}  // namespace accounts
