#pragma once

#include "engine/canvas/Node.h"
#include "engine/tasks/Task.h"
#include "profiles/model/Profile.h"

namespace hub {

class TovariFamilyManager;

// Welcomes a family that has no children yet: one tap makes the first and leads to the islands, or the parent logs in.
// Left alone it waits.
class OnboardingProfileController : public engine::Component {
public:
    static constexpr char kScene[] = "OnboardingProfile";

    engine::ui::Node Tree();

    void OnNextClicked();
    void OnLoginClicked();
    void OnPolicyClicked();
    void OnTermsClicked();

private:
    void Start() override;
    void OnDestroy() override;

    engine::Task<> StartProfileCreation();
    void OnProfileCreated(const profiles::ProfilePtr& profile);
    void OnOnboardingEnd();
    void OpenForAdults(const std::string& address);

    TovariFamilyManager* manager = nullptr;
    // The way on may take a while.
    bool m_IsLeaving = false;
};

}  // namespace hub
