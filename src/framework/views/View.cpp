#include "framework/views/View.h"

#include <utility>

#include "engine/core/ScopeExit.h"

namespace framework {

using namespace engine;

namespace {

template <class Role>
std::vector<Role*> Beside(const View& view) {
    std::vector<Role*> others = view.Object().GetComponents<Role>();
    std::erase(others, &view);
    return others;
}

}  // namespace

ui::Node View::Tree() {
    return ui::Stack("View");
}

void View::SetVisible(bool visible) {
    StopRoutines();
    ChangeVisibility(visible);
    if (!Object().IsActiveSelf()) Object().SetActive(true);
    // Nothing can play on a screen that is switched off.
    if (m_Initialized && !Object().IsActiveInHierarchy()) return Initialize(m_Visible);
    StartRoutine(PlaySequence());
}

Task<> View::SetVisibleAsync(bool visible) {
    ChangeVisibility(visible);
    return RunRoutine(*this, PlaySequence());
}

void View::Initialize(bool visible) {
    if (!m_Root) m_Root = Object();
    m_Handlers.clear();
    for (ViewHandler* handler : Beside<ViewHandler>(*this)) {
        if (handler->IsEnabled()) m_Handlers.emplace_back(handler);
    }
    m_Visible = visible;
    const std::vector<IViewInitializer*> initializers = Beside<IViewInitializer>(*this);
    for (IViewInitializer* initializer : initializers) initializer->Initialize(visible);
    if (initializers.empty()) SwitchRoot(visible);
    m_Initialized = true;
}

Routine View::SetVisibleAnimation(bool visible) {
    if (m_Handlers.empty()) SwitchRoot(visible);
    co_yield NextStep{};
}

void View::Start() {
    if (!m_Initialized) Initialize(m_Visible && !m_InvisibleOnStart);
}

void View::ChangeVisibility(bool visible) {
    if (std::exchange(m_Visible, visible) != visible) m_OnVisibilityChange(*this);
}

void View::SwitchRoot(bool on) {
    if (m_Root) m_Root->SetActive(on);
}

Routine View::PlaySequence() {
    if (!m_Initialized) co_return;
    // It stops when its screen is switched off, and that must not come back with a dialog that was closed.
    const ScopeExit settle([this] {
        if (IsDestroyed() || Object().IsActiveInHierarchy()) return;
        for (IViewInitializer* initializer : Beside<IViewInitializer>(*this)) initializer->Initialize(m_Visible);
    });
    struct Playing {
        Ref<ViewHandler> handler;
        Routine animation;
    };
    std::vector<Playing> playing;
    for (const Ref<ViewHandler>& handler : m_Handlers) {
        if (handler) playing.push_back({handler, handler->SetVisibleAnimation(m_Visible)});
    }
    for (Routine own = SetVisibleAnimation(m_Visible); own.Step();) co_yield NextStep{};
    while (true) {
        bool goesOn = false;
        for (auto& [handler, animation] : playing) goesOn |= handler && animation.StepWithoutWaiting();
        if (!goesOn) co_return;
        co_yield NextStep{};
    }
}

void InvisibleOnStart(SceneObject& object) {
    ui::Node::Get<View>(object).SetInvisibleOnStart(true);
}

}  // namespace framework
