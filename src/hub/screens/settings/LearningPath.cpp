#include "hub/screens/settings/LearningPath.h"

#include "framework/analytics/AppInfoUtility.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/kit/Kit.h"
#include "hub/core/DeepLinkParameters.h"
#include "hub/core/Scenery.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/core/TovariFamilyProductSettings.h"
#include "hub/screens/launchpad/FamilyCatalogue.h"
#include "hub/screens/launchpad/TovariFamilyManagerAppSwitchExtension.h"
#include "hub/screens/settings/LearningPathFeedbackController.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

namespace {

void LogEvent(const std::string& event) {
    const TovariFamilyManager* const manager = TovariFamilyManager::Instance();
    if (manager && manager->Analytics) {
        manager->Analytics->LogEvent(event, {{"app_name", manager->Settings->tovariAppName}});
    }
}

}  // namespace

// clang-format off
Node LearningPathValuePropositionView::Tree() {
    return Stack("LearningPath", {
        Text("Title", kBanner, "learning_path").Tint(kPaper).At(kCenter, {0, 250}).Size(kAll - 32, 64)
            .Or(Upright().Offset({0, 230}).Height(48)),
        Embed<LearningPathFeedbackController>("Path"),
        CloudBank("Few"),
        Column("Buttons", {.gap = 12}, {
            PrimaryButton("LetsGo", "learning_path_open").Height(72).Or(Upright().Height(56))
                .OnClick([this] { OnLetsGoClicked(); }),
            Link("MaybeLater", "learning_path_later").OnClick([this] { HideValueProposition(); }),
        }).At(kBottom, {0, 56}).Width(340).Or(Upright().Offset({0, 32}).Width(280).Gap(8)),
    }).Plate({"Hub/Dusk"});
}
// clang-format on

void LearningPathValuePropositionView::OnEnable() {
    LogEvent("Show Learning Path Value Proposition Page");
}

void LearningPathValuePropositionView::SetProfile(const profiles::ProfilePtr& profile) {
    referrerProfile = profile->Id();
}

void LearningPathValuePropositionView::OnLetsGoClicked() {
    LogEvent("Click Learning Path Redirection Button");
    TovariFamilyManagerAppSwitchExtension::OpenApp(
        *TovariFamilyManager::Instance(), FamilyCatalogue::Load().kidsAppItem, [] {},
        {{DeepLinkParameters::ReferrerApp, framework::AppInfoUtility::GetBundleId()},
         {DeepLinkParameters::ReferrerProfile, referrerProfile},
         {"openLearningPath", "true"}});
}

void LearningPathButton::Start() {
    Object().GetComponent<Button>()->onClick.Add(*this, [this] {
        LogEvent("Click Learning Path Button");
        learningPathValuePropositionView->Object().SetActive(true);
    });
}

}  // namespace hub
