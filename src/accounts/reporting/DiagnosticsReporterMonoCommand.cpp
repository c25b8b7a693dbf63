/*
 * Connects a button to the diagnostics reporter. Inject fetches the services, Start either hides
 * the object or hooks up the click, and Send leads to SendInternal, directly or through the access
 * check.
 */
#include "accounts/reporting/DiagnosticsReporterMonoCommand.h"

#include "accounts/reporting/DiagnosticsReporterViewController.h"
#include "accounts/teacher/TeacherModeViewController.h"
#include "engine/canvas/Button.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

namespace accounts {

using namespace engine;

void DiagnosticsReporterMonoCommand::Inject(Container& container) {
    // The reporter may be missing, which Start takes as the sign to hide the object. The teacher
    // mode controller is required even when accessControl is off.
    m_DiagnosticsReporterViewController = container.TryResolve<DiagnosticsReporterViewController>();
    m_TeacherModeViewController = &container.Resolve<TeacherModeViewController>();
}

void DiagnosticsReporterMonoCommand::Start() {
    if (!m_DiagnosticsReporterViewController) return Object().SetActive(false);
    if (auto* const button = Object().GetComponent<Button>()) button->onClick.Add(*this, [this] { Send(); });
}

void DiagnosticsReporterMonoCommand::Send() {
    if (accessControl) {
        // Nobody awaits this task, so Send can return before access is decided; a refusal just
        // ends it.
        RequestAccessAsync();
    } else {
        SendInternal();
    }
}

Task<> DiagnosticsReporterMonoCommand::RequestAccessAsync() {
    if (co_await IsAccessGranted(*m_TeacherModeViewController, Token())) SendInternal();
}

void DiagnosticsReporterMonoCommand::SendInternal() {
    using enum DiagnosticsReporterViewController::Confirmation;
    m_DiagnosticsReporterViewController->SendReport("Sent from " + Object().GetScene().Name(), Asked);
}

}  // namespace accounts
