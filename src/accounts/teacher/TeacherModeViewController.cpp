/*
 * Shows the scene's keypad and waits until its code is accepted or the request is given up. The
 * context component registers itself in Start and withdraws when destroyed, and both RequestAccess
 * and Tick reach the keypad through it. Tick cancels the request and hides the keypad, and a
 * hidden keypad also ends the wait without a grant.
 */
#include "accounts/teacher/TeacherModeViewController.h"

#include "accounts/teacher/TeacherCodeView.h"
#include "engine/container/Container.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/tasks/Waits.h"
#include "framework/kit/FocusRing.h"

namespace accounts {

using namespace engine;

Task<> TeacherModeViewController::RequestAccess(CancellationToken token) {
    if (m_TeacherMode.Active()) co_return;
    // Built on the caller's token, so that both the caller and Tick can end the wait below.
    m_Request = CancellationSource(token);
    const CancellationToken request = m_Request.Token();
    request.ThrowIfCancelled();
    const Ref<TeacherCodeView> view = CodeView();
    if (!view) throw OperationCancelled();
    view->Clear();
    view->SetVisible(true);

    bool isGranted = false;
    co_await WaitUntil(
        [&] {
            // The reference is tested at every poll because the keypad may go away with its scene
            // during the wait, which then ends ungranted.
            isGranted = view && m_TeacherMode.CheckCode(view->Code());
            return isGranted || !view || !view->Visible();
        },
        request);
    if (!isGranted) throw OperationCancelled();
    view->SetVisible(false);
}

void TeacherModeViewController::StartContext(TeacherAccessContext& context) {
    m_Context = context;
}

void TeacherModeViewController::StopContext(TeacherAccessContext& context) {
    // Only the registered context is cleared: when the next scene's context has started before
    // this one is destroyed, the newer one stays.
    if (m_Context == Ref(context)) m_Context = nullptr;
}

void TeacherModeViewController::Tick() {
    if (!Input::KeyDown(Key::Space)) return;
    // Whoever works the keypad by keys presses them with the space bar.
    const auto* const ring = Scenes::FindComponent<framework::kit::FocusRing>();
    if (ring && ring->Target()) return;
    TeacherCodeView* const view = CodeView();
    if (!view || !view->Visible()) return;
    m_Request.Cancel();
    view->SetVisible(false);
}

TeacherCodeView* TeacherModeViewController::CodeView() const {
    return m_Context ? m_Context->teacherCodeView.Get() : nullptr;
}

Task<bool> IsAccessGranted(TeacherModeViewController& teacherAccess, CancellationToken token) {
    try {
        co_await teacherAccess.RequestAccess(std::move(token));
        co_return true;
    } catch (const OperationCancelled&) {
        co_return false;
    }
}

void TeacherAccessContext::Inject(Container& container) {
    m_TeacherAccess = &container.Resolve<TeacherModeViewController>();
}

void TeacherAccessContext::Start() {
    m_TeacherAccess->StartContext(*this);
}

void TeacherAccessContext::OnDestroy() {
    m_TeacherAccess->StopContext(*this);
}

}  // namespace accounts
