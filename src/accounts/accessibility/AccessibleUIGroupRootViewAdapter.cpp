#include "accounts/accessibility/AccessibleUIGroupRootViewAdapter.h"

#include "accounts/accessibility/AccessibilityManager.h"

namespace accounts {

void AccessibleUIGroupRoot::Update() {
    if (std::exchange(m_NeedsRefresh, false)) SetOpen(!m_CanBeActivated || m_CanBeActivated());
}

void AccessibleUIGroupRootViewAdapter::Initialize(framework::View& view, AccessibleUIGroupRoot& groupRoot) {
    m_View = view;
    m_GroupRoot = groupRoot;
}

void AccessibleUIGroupRootViewAdapter::Inject(engine::Container& container) {
    m_Manager = container.TryResolve<AccessibilityManager>();
}

void AccessibleUIGroupRootViewAdapter::OnCreate() {
    if (IsStub()) return;
    m_View->OnVisibleChange().Add(*this, [this](framework::IView& view) { EnableGroup(view.Visible()); });
    m_GroupRoot->SetPredicate([this] { return m_View && m_View->Visible() && m_EnableGroup; });
}

void AccessibleUIGroupRootViewAdapter::Start() {
    if (IsStub() || !m_View->Visible() || m_View->IsInvisibleOnStart()) return;
    EnableGroup(true);
}

void AccessibleUIGroupRootViewAdapter::OnDestroy() {
    if (m_GroupRoot) m_GroupRoot->SetPredicate({});
}

bool AccessibleUIGroupRootViewAdapter::IsStub() const {
    return !m_Manager || m_Manager->UseStub();
}

void AccessibleUIGroupRootViewAdapter::EnableGroup(bool enable) {
    m_EnableGroup = enable;
    m_GroupRoot->RefreshNextUpdate();
    if (!enable) m_GroupRoot->Deactivate();
}

}  // namespace accounts
