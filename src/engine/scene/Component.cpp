/*
 * Turns the switches of a component and its object into hook calls. Refresh compares what should
 * be on with what was last reported, so OnEnable and OnDisable alternate, and the first Refresh on
 * an active object also creates the component. Destroy only marks and silences; Finish runs the
 * last hooks later, when Scenes sweeps.
 */
#include "engine/scene/Component.h"

#include <utility>

#include "engine/core/Guarded.h"
#include "engine/core/Strings.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/tasks/Waits.h"

namespace engine {

void Component::SetEnabled(bool enabled) {
    if (std::exchange(m_Enabled, enabled) != enabled && m_Object) {
        m_Object->NoteChange();
    }
    Refresh();
}

void Component::Destroy() {
    MarkDestroyed();
    Silence();
    if (m_Object) {
        m_Object->NoteChange();
    }
    Scenes::NoteDestruction();
}

Task<> Component::StartRoutine(Routine routine) {
    if (IsDestroyed() || !m_Object->IsActiveInHierarchy()) return FailedTask(OperationCancelled());
    // One owner serves all routines of this component, so StopRoutines ends them together by
    // dropping it.
    if (!m_Routines) m_Routines = std::make_unique<Owner>();
    return RunWhileActive(*m_Routines, std::move(routine));
}

Task<> Component::RunWhileActive(const Owner&, Routine routine) {
    while (routine.Step()) co_await NextFrame();
}

void Component::Refresh() {
    if (IsDestroyed() || !m_Object) {
        return;
    }
    if (!m_Created && m_Object->IsActiveInHierarchy()) {
        Create();
    }
    if (m_Routines && !m_Object->IsActiveInHierarchy()) {
        StopRoutines();
    }
    // Asked afresh: creation may have switched off or destroyed anything.
    const bool on = m_Created && m_Enabled && !IsDestroyed() && m_Object->IsActiveInHierarchy();
    if (std::exchange(m_SwitchedOn, on) != on) {
        Call(on ? &Component::OnEnable : &Component::OnDisable);
    }
}

void Component::Create() {
    // Set before OnCreate, so that a Refresh from inside that hook doesn't create the component a
    // second time.
    m_Created = true;
    Container* const container = m_Object->GetScene().FindContainer();
    if (container && !Guarded(TypeName(typeid(*this)), [&] { m_Injector(*this, *container); })) {
        // Without its services every hook would fail, or worse.
        m_Created = false;
        // It isn't enlisted yet, so the sweep never calls Finish on it and no last hook runs.
        Destroy();
        return;
    }
    Scenes::Enlist(*this);
    Call(&Component::OnCreate);
}

void Component::RunHook(Hook hook) {
    if (IsRunning() && !std::exchange(m_Started, true)) {
        Call(&Component::Start);
    }
    // Asked again, because Start may have disabled or destroyed the component. A null hook only
    // starts it.
    if (IsRunning() && hook) {
        Call(hook);
    }
}

void Component::Finish() {
    if (std::exchange(m_Finished, true)) {
        return;
    }
    End();
    if (std::exchange(m_SwitchedOn, false)) {
        Call(&Component::OnDisable);
    }
    if (m_Created) {
        Call(&Component::OnDestroy);
    }
}

void Component::Call(Hook hook) {
    // While this lives, Load and Unload throw instead of freeing a scene whose hook is still
    // running.
    const Scenes::InsideHook inside;
    try {
        (this->*hook)();
    } catch (...) {
        LogCurrentError(TypeName(typeid(*this)));
    }
}

}  // namespace engine
