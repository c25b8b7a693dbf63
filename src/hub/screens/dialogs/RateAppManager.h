#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "engine/web/Url.h"

namespace hub {

// Why a store's review can't be shown.
enum class ReviewErrorCode { NoError, ErrorRequestingFlow, ErrorLaunchingFlow, PlayStoreNotFound };

// The review that a phone's store shows in the app. Whether it really shows one is its own business.
class IReviewManager {
public:
    virtual ~IReviewManager() = default;
    virtual engine::Task<ReviewErrorCode> RequestReviewFlow() = 0;
    virtual engine::Task<ReviewErrorCode> LaunchReviewFlow() = 0;
};

// Carries out what a parent has chosen when asked for a rating, also after the dialog has gone. A desktop has no
// review manager: there nothing is shown.
class RateAppManager : public engine::Component {
public:
    explicit RateAppManager(std::shared_ptr<IReviewManager> reviews = nullptr) : m_Reviews(std::move(reviews)) {}

    engine::Task<> RequestInAppRateDialog();
    // A failure is only logged.
    void SendUserFeedbackToSlackChannel(const engine::FormFields& feedback);

private:
    std::shared_ptr<IReviewManager> m_Reviews;
};

}  // namespace hub
