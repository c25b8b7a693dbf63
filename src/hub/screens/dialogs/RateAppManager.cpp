/*
 * Runs the store's review in two steps and sends written feedback to the relay. Neither path hands
 * its caller a result: error codes and failures go to the log. The two share no state.
 */
#include "hub/screens/dialogs/RateAppManager.h"

#include <fmt/core.h>

#include "engine/core/Log.h"
#include "framework/analytics/AnalyticsHelper.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/screens/dialogs/SlackMessageSender.h"

namespace hub {
namespace {

using namespace engine;

// In the order of the enum.
constexpr std::array kCodeNames{"NoError", "ErrorRequestingFlow", "ErrorLaunchingFlow", "PlayStoreNotFound"};

}  // namespace

Task<> RateAppManager::RequestInAppRateDialog() {
    if (!m_Reviews) co_return Log::Info("This device has no store to show a review of");
    ReviewErrorCode error = co_await m_Reviews->RequestReviewFlow();
    // Launching needs a successful request, so an error from the first step skips this one and is
    // reported below.
    if (error == ReviewErrorCode::NoError) error = co_await m_Reviews->LaunchReviewFlow();
    if (error == ReviewErrorCode::NoError) co_return;
    // An error of either step counts as this one event; the log names the code, as value 2 picks
    // "ErrorLaunchingFlow".
    framework::AnalyticsHelper::LogEvent("Rate Dialog Error Requesting Review");
    Log::Error(fmt::format("RateAppManager.OnShowInAppRateDialogRequestError error:{}",
                           kCodeNames[static_cast<std::size_t>(error)]));
}

void RateAppManager::SendUserFeedbackToSlackChannel(const FormFields& feedback) {
    const auto report = [](std::exception_ptr failure) {
        Log::Exception(failure, "RateAppManager.SendUserFeedbackToSlackChannel exception:");
    };
    TovariFamilyManager::Instance()->SlackMessageSender->SendMessage(feedback, "review").Add(*this, {}, report);
}

}  // namespace hub
