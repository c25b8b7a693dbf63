#include "accounts/flow/LegalLinks.h"

#include "accounts/flow/TitleLocalizer.h"
#include "engine/app/Application.h"
#include "framework/kit/Kit.h"
#include "framework/settings/SettingsAsset.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

namespace {

const framework::SettingsAsset<TermsAndPrivacyController::Settings> termsAndPrivacy{"TermsAndPrivacy"};

}  // namespace

TermsAndPrivacyController::TermsAndPrivacyController() : m_Settings(termsAndPrivacy.Load()) {}

// clang-format off
Node TermsAndPrivacyController::Tree() {
    // Rather smaller than in two lines.
    const auto oneLine = [](Label& words) { words.SetEllipsis(true); };
    return Row("Legal", {.gap = 16}, {
        Link("PrivacyPolicy", "Corvane.Legal.PrivacyPolicy", "Icons/Privacy").Set<Label>(oneLine, "Label")
            .Into(m_PrivacyPolicyButton),
        Link("Terms", "Corvane.Legal.Terms", "Icons/Terms").Set<Label>(oneLine, "Label")
            .Into(m_TermsAndConditionsButton),
    }).At(kBottom, {0, 12}).Height(48).Or(Upright().Gap(0))
        .Then(UITextCoordinatedScaler::For({"PrivacyPolicy/Label", "Terms/Label"}));
}
// clang-format on

void TermsAndPrivacyController::Start() {
    m_PrivacyPolicyButton->onClick.Add(*this, [this] { Application::OpenUrl(m_Settings.privacyPolicyUrl); });
    m_TermsAndConditionsButton->onClick.Add(*this, [this] { Application::OpenUrl(m_Settings.termsAndConditionsUrl); });
}

}  // namespace accounts
