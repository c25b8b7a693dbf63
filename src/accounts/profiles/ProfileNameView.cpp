/*
 * Writes a profile's name into the first label of the node it was given, or of a default plate.
 * SetProfile needs Tree to have found that label, and Start writes whatever is stored by then.
 */
#include "accounts/profiles/ProfileNameView.h"

#include "framework/kit/Kit.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

ProfileNameView::ProfileNameView() : ProfileNameView(NamePlate("Name")) {}

Node ProfileNameView::Tree() {
    return Node(m_Look).Then([this](SceneObject& object) { m_Text = object.GetComponentInChildren<Label>(); });
}

void ProfileNameView::SetProfile(ProfileViewData profile) {
    m_ProfileViewData = std::move(profile);
    Refresh();
}

void ProfileNameView::Refresh() {
    framework::Required(m_Text, "A name needs a text to stand in").SetText(m_ProfileViewData.name);
}

void ProfileNameView::Start() {
    View::Start();
    Refresh();
}

}  // namespace accounts
