/*
 * Carries a diagnostics report from the parent's consent to the upload and on to an alert with the
 * outcome. SendReportWithUserDialog may ask first and then goes on into SendReport, which uploads
 * through Send and speaks through Tell. Both open the hub's modal with this object as its source
 * and close it on their way out. A cancellation ends quietly, while other failures of the upload
 * are put into words by Explain.
 */
#include "hub/screens/diagnostics/DiagnosticsManager.h"

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/tasks/Combine.h"
#include "framework/views/SpinnerView.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/dialogs/UserChoiceDialogExtension.h"
#include "hub/dialogs/UserDialogManager.h"

namespace hub {

using namespace engine;
using framework::DiagnosticsReporterNetworkException;

std::string DiagnosticsManager::Localize(const std::string& key) {
    return TovariFamilyManager::Instance()->LocalizeText(key);
}

Task<> DiagnosticsManager::SendReport(std::string message, bool, CancellationToken token) {
    TovariFamilyManager& manager = *TovariFamilyManager::Instance();
    std::exception_ptr failure;
    try {
        co_await manager.ShowUIModal(this, token);
        co_await Send(std::move(message), token);
        co_await Tell(SendBug(), SendBugConfirmation(), token);
        // Tell swallows a cancellation, so once the upload is through this is raised even if the
        // alert was cut short.
        OnSendDiagnosticReport();
    } catch (const OperationCancelled&) {
        // Whoever has cancelled it wants to hear nothing more.
    } catch (...) {
        // A handler may not contain co_await, so the error is kept here and told after the try
        // block.
        failure = std::current_exception();
    }
    const Task<> telling = failure ? Tell(SomethingWrong_Title(), Explain(failure), token) : CompletedTask();
    // Waits without throwing, so that the modal is closed before Result passes on a failure of the
    // alert itself.
    co_await WhenSettled({telling});
    co_await manager.CloseUIModal(this, token);
    telling.Result();
}

Task<> DiagnosticsManager::Send(std::string message, CancellationToken token) {
    // The spinner lasts as long as this subscription, which ends with the task, whether it
    // succeeds or throws. So it is gone before the alert comes up.
    const Subscription busy = TovariFamilyManager::Instance()->Spinner->ShowFor(this);
    // Goes with this task, and then withdraws the upload.
    const CancellationSource wanted(token);
    co_await diagnosticsReporter.Report(std::move(message), wanted.Token());
}

std::string DiagnosticsManager::Explain(const std::exception_ptr& error) {
    // A lost connection has its own text and is not logged. Anything else is logged and shown with
    // its type and its what(); something that is no std::exception leaves just " : " on the second
    // line.
    if (ErrorAs<DiagnosticsReporterNetworkException>(error)) return NoConnexion_Message();
    Log::Exception(error, "a report");
    const auto* const known = ErrorAs<std::exception>(error);
    return fmt::format("{}\n{} : {}", SomethingWrong_Message(), known ? TypeName(typeid(*known)) : "",
                       known ? known->what() : "");
}

Task<> DiagnosticsManager::Tell(std::string title, std::string message, CancellationToken token) {
    IUserDialogManager& dialogs = *TovariFamilyManager::Instance()->UserDialogManager;
    try {
        co_await UserChoiceDialogExtension::RequestAlert(dialogs, title, message, Ok()).First(token);
    } catch (const OperationCancelled&) {
    }
}

Task<> DiagnosticsManager::SendReportWithUserDialog(std::string message, bool confirmation, CancellationToken token) {
    if (!confirmation) co_return co_await SendReport(std::move(message), false, token);
    TovariFamilyManager& manager = *TovariFamilyManager::Instance();
    co_await manager.ShowUIModal(this, token);
    const Task<bool> answer =
        UserChoiceDialogExtension::RequestChoice(*manager.UserDialogManager, SendBug(), SendBugQuestion(), Yes(), No())
            .First(token);
    co_await WhenSettled({answer});
    const std::exception_ptr failure = answer.Failure();
    // That also closes what is open here, since both have the same source.
    if (!failure && answer.Result()) co_return co_await SendReport(std::move(message), true, token);
    co_await manager.CloseUIModal(this, token);
    // Rethrown only now, with the modal closed. A cancelled question ends just as a "no" does.
    if (failure && !ErrorAs<OperationCancelled>(failure)) std::rethrow_exception(failure);
}

}  // namespace hub
