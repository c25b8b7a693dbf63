/*
 * Keeps one class and writes its name to a label, skipping the write when the same class is set
 * again.
 */
#include "accounts/profiles/GroupView.h"

#include "framework/kit/Kit.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

Node GroupView::Tree() {
    return Badge("Class").Into(m_ClassText, "Label");
}

void GroupView::SetGroupViewData(const ProfileViewData::Group& group) {
    if (m_GroupViewData != group) Refresh(group);
}

void GroupView::Refresh() {
    // Without a class the label keeps its text, so a refresh at the start does no harm.
    if (m_GroupViewData) m_ClassText->SetText(m_GroupViewData->name);
}

void GroupView::Refresh(const ProfileViewData::Group& group) {
    m_GroupViewData = group;
    Refresh();
}

void GroupView::Start() {
    View::Start();
    if (refreshOnStart) Refresh();
}

}  // namespace accounts
