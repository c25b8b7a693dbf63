/*
 * Carries out what follows a yes in the simple dialogs. The base finds the view on its own object
 * in Start and passes the view's OnValidate on to the virtual of the same name. The reporting
 * branch fixes the order of steps there and leaves just Go to its subclasses, which quit the app
 * or open a page. The logout controller is outside that family: it acts when its dialog is shown,
 * not on a yes.
 */
#include "accounts/status/SimpleDialogControllers.h"

#include "accounts/dialogs/SmallControls.h"
#include "accounts/login/LoginAccessControllerExtensions.h"
#include "accounts/teacher/TeacherWeb.h"
#include "engine/app/Application.h"
#include "engine/container/Container.h"
#include "engine/core/Log.h"
#include "framework/analytics/IAnalytics.h"

namespace accounts {

using namespace engine;

namespace {

// Nothing is put between host and path, so the path brings its own leading slash, as "/classes"
// does.
std::string SchoolPage(const char* path) {
    return backend::BackendSettings::Load().host + path;
}

}  // namespace

void SimpleDialogController::Start() {
    // SimpleDialogView() dereferences this Ref, so a subclass that overrides Start has to call
    // this one before it uses the view.
    m_SimpleDialogView = ui::Node::Get<LoginAccessSimpleDialogView>(Object());
    m_SimpleDialogView->OnValidate.Add(*this, [this] { OnValidate(); });
}

void ReportingDialogController::Inject(Container& container) {
    m_Analytics = &container.Resolve<framework::IAnalytics>();
}

void ReportingDialogController::OnValidate() {
    SimpleDialogView().SetVisible(false);
    // Logged before Go(), since for the quit dialog Go() ends the app.
    m_Analytics->LogEvent(m_Event);
    Go();
}

void ApplicationQuitDialogController::Go() {
    AppQuitUtility::Quit();
}

void WebPageDialogController::Go() {
    Application::OpenUrl(m_Address);
}

// The address is put together once, at construction, and does not follow later changes of the
// settings.
GoToAccountManagementLoginAccessDialogController::GoToAccountManagementLoginAccessDialogController()
    : WebPageDialogController("Open Account Management", SchoolPage("/users/edit")) {}

GoToClassManagementLoginAccessDialogController::GoToClassManagementLoginAccessDialogController()
    : WebPageDialogController("Open Class Management", SchoolPage("/classes")) {}

GoToTeacherGuideLoginAccessDialogController::GoToTeacherGuideLoginAccessDialogController()
    : WebPageDialogController("Open Teacher Guide", TeacherWeb::Settings::Load().TeacherGuide()) {}

void JoinNewClassLoginAccessDialogController::OnValidate() {
    Log::Error("OnValidated");
}

void ChangeClassLoginAccessDialogController::Start() {
    SimpleDialogController::Start();
    SimpleDialogView().OnHesitate.Add(*this, [] { Log::Error("OnHesitated"); });
}

void ChangeClassLoginAccessDialogController::OnValidate() {
    Log::Error("OnValidated");
}

void LogoutLoginAccessDialogController::Inject(Container& container) {
    container.Fill(m_LoginAccessController, m_UserDialog);
}

void LogoutLoginAccessDialogController::Start() {
    auto& dialog = ui::Node::Get<LoginAccessSimpleDialogView>(Object());
    dialog.OnVisibleChange().Add(*this, [this, &dialog](framework::IView&) {
        // The event also comes when the dialog is hidden, and that must not start another logout.
        if (!dialog.Visible()) return;
        LogoutWithUserDialog(*m_LoginAccessController, dialog, *m_UserDialog,
                             {.allowedRetries = 1, .allowForceQuit = true}, Token());
    });
}

}  // namespace accounts
