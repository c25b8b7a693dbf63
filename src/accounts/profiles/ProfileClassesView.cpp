/*
 * Shows one line for each group of a profile. Before Start, SetProfile only stores its data;
 * afterwards each new profile rebuilds all the lines and then the steps of the scrollbar.
 */
#include "accounts/profiles/ProfileClassesView.h"

namespace accounts {

using namespace engine;
using namespace engine::ui;

Node ProfileClassesView::Tree() {
    return ClassBadges("Classes").Height(26).Into(m_Content, "Badges");
}

void ProfileClassesView::SetProfile(ProfileViewData profile) {
    m_ProfileViewData = std::move(profile);
    if (m_IsAvailable) Refresh();
}

void ProfileClassesView::Refresh() {
    SceneObject& content = m_Content->Object();
    // The old lines go first, or a second call would show the classes twice.
    for (SceneObject* line : content.Children()) line->Destroy();
    for (const auto& group : m_ProfileViewData.groups) Node::Get<GroupView>(Mount(m_Prefab, content)).Refresh(group);
    RefreshScrollbar();
}

void ProfileClassesView::Start() {
    View::Start();
    m_IsAvailable = true;
    Refresh();
}

// A line's pitch is its height and one gap.
void ProfileClassesView::RefreshScrollbar() {
    const std::vector<SceneObject*> lines = m_Content->Object().Children();
    if (!m_Scrollbar) return;
    m_Scrollbar->numberOfSteps = 0;
    if (lines.empty()) return;
    const Layout& layout = m_Content->GetPlacement().layout;
    const float pitch = CanvasRect::Of(*lines.front()).Height() + layout.gap;
    // With lines of 40, a gap of 10, a viewport of 320 and 20 of padding in all, (320 - 20) / 50 =
    // 6 lines fit, so 10 lines need 4 steps.
    const float fitting = (m_Viewport->Height() - layout.padding.Total().y) / pitch;
    // An exact half goes to the even number.
    const float steps = std::nearbyint(static_cast<float>(lines.size()) - fitting);
    // Fewer lines than fit give a negative number, which becomes 0.
    m_Scrollbar->numberOfSteps = std::max(0, RoundToInt(steps));
}

}  // namespace accounts
