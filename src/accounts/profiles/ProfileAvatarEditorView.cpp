/*
 * Builds the avatar chooser and moves through the pictures of the bundle. Both arrows go through
 * Leaf, which wraps the index round and hands it to SetAvatarIndex. That is the one place that
 * stores the index and the avatar, draws the picture and raises onAvatarChange. Inject must have
 * set the bundle before an avatar is set, and Tree must have filled the arrows before Start adds
 * their handlers.
 */
#include "accounts/profiles/ProfileAvatarEditorView.h"

#include "accounts/base/Scenery.h"
#include "engine/audio/Audio.h"
#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

Node ProfileAvatarEditorView::Tree() {
    // clang-format off
    if (m_Form == AvatarForm::Figure) {
        return Stack("AvatarEditor", {
            Figure("Avatar").Into(m_Avatar),
            PreviousArrow().Into(m_Previous),
            NextArrow().Into(m_Next),
        });
    }
    return Row("AvatarEditor", {.gap = 16}, {
        RoundButton("Previous", Tone::Secondary, "Icons/Previous", 64).With<SpokenName>("Corvane.Spoken.Previous")
            .Or(Upright().Size(56, 56)).Into(m_Previous),
        Icon("Avatar", "Avatars/default").Size(200, 200).Or(Upright().Size(168, 168)).Do(Blink).Into(m_Avatar),
        RoundButton("Next", Tone::Secondary, "Icons/Next", 64).With<SpokenName>("Corvane.Spoken.Next")
            .Or(Upright().Size(56, 56)).Into(m_Next),
    }).Height(208).Or(Upright().Gap(8).Height(176));
    // clang-format on
}

void ProfileAvatarEditorView::SetProfile(ProfileViewData profile) {
    m_Profile = std::move(profile);
    Refresh();
}

void ProfileAvatarEditorView::Refresh() {
    if (m_Profile.avatar) SetAvatarIndex(m_AvatarBundle->GetAvatarIndex(m_Profile.avatar));
}

void ProfileAvatarEditorView::SetAvatarIndex(int index) {
    // An empty bundle would make the upper bound -1, below the lower one, which std::clamp does
    // not allow; the inner max keeps it at 0. With 5 avatars, 9 becomes 4.
    m_AvatarIndex = std::clamp(index, 0, std::max(m_AvatarBundle->Count() - 1, 0));
    m_Profile.avatar = m_AvatarBundle->GetAvatarAt(m_AvatarIndex);
    ShowAvatar(*m_Avatar, m_Profile.avatar, m_Form);
    // Comes last, so that a listener who reads Profile() finds the new avatar.
    onAvatarChange(*this);
}

void ProfileAvatarEditorView::OnNext() {
    Leaf(1);
}

void ProfileAvatarEditorView::OnPrevious() {
    Leaf(-1);
}

void ProfileAvatarEditorView::Leaf(int steps) {
    const int count = m_AvatarBundle->Count();
    // In C++ the remainder of a negative number is not positive, so the count is added first. With
    // 5 avatars, back from 0 is (0 - 1 + 5) % 5 = 4, and on from 4 is 10 % 5 = 0.
    SetAvatarIndex((m_AvatarIndex + steps + count) % count);
    GrowIn(m_Avatar->Object());
    Audio::PlayEffect(AudioClip::Load("Sons/switchAvatarAudioClip"));
}

void ProfileAvatarEditorView::Inject(Container& container) {
    m_AvatarBundle = &container.Resolve<ProfileAvatarBundle>();
}

void ProfileAvatarEditorView::Start() {
    View::Start();
    m_Next->onClick.Add(*this, [this] { OnNext(); });
    m_Previous->onClick.Add(*this, [this] { OnPrevious(); });
}

}  // namespace accounts
