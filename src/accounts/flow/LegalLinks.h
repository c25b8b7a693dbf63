#pragma once

#include <string>

#include "engine/canvas/Node.h"
#include "engine/core/Record.h"

namespace accounts {

// The two links at the foot of a login screen. Each opens a page in the browser.
class TermsAndPrivacyController final : public engine::Component {
public:
    struct Settings {
        std::string privacyPolicyUrl = "https://school.invalid/privacy-policy";
        std::string termsAndConditionsUrl = "https://school.invalid/terms-and-conditions";
        ENGINE_FIELDS(privacyPolicyUrl, termsAndConditionsUrl)
    };

    // With the addresses that the deployment says under "TermsAndPrivacy".
    TermsAndPrivacyController();

    engine::ui::Node Tree();

private:
    void Start() override;

    Settings m_Settings;
    engine::Ref<engine::Button> m_PrivacyPolicyButton;
    engine::Ref<engine::Button> m_TermsAndConditionsButton;
};

}  // namespace accounts
