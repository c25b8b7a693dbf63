#include "accounts/profiles/ProfileClassesView.h"

#include "framework/kit/Kit.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

Node ProfileClassesView::Tree() {
    return Scroll("Classes", Column("Lines", {.gap = 4, .align = kTopLeft}).Into(m_Content))
        .Into(m_Viewport, "Viewport")
        .Add({ScrollBar().Offset({}).Size(4, kAll).Into(m_Scrollbar)})
        .Height(26);
}

void ProfileClassesView::SetProfile(ProfileViewData profile) {
    m_ProfileViewData = std::move(profile);
    if (m_IsAvailable) Refresh();
}

void ProfileClassesView::Refresh() {
    SceneObject& content = m_Content->Object();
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
    const float fitting = (m_Viewport->Height() - layout.padding.Total().y) / pitch;
    // An exact half goes to the even number.
    const float steps = std::nearbyint(static_cast<float>(lines.size()) - fitting);
    m_Scrollbar->numberOfSteps = std::max(0, RoundToInt(steps));
}

}  // namespace accounts
