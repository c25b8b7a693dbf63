#include "accounts/flow/UnconventionalOnboardingMenuView.h"

#include "accounts/base/Scenery.h"
#include "engine/container/Container.h"
#include "framework/kit/Kit.h"
#include "framework/localization/LegacyLocalizationManager.h"
#include "framework/localization/LocaleManager.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

// clang-format off
Node UnconventionalOnboardingMenuView::Tree() {
    return ScreenLayer("UnconventionalOnboarding", {
        Safe({
            Speech("Message", kTitle).At(kBottom, {0, 576}).Or(Upright().Offset({0, 448}))
                .Into(m_OnboardingMessage, "Label"),
            Stage("Stage", {
                Figure("Quib", "School/Mascot").Size(330, 330).Or(Upright().Size(220, 220)).Into(m_Quib),
                Wheel("Spinner").At(kBottom, {0, 16}).Size(40, 40).Or(Upright().Offset({0, 2}))
                    .With<View>(Starts::Hidden).Into(m_Spinner),
                PrimaryButton("GoToAccount", "Corvane.UnconventionalOnboardingMenu.Button", "Icons/Website")
                    .At(kBottom, {0, -100}).Height(72).Into(m_GoToCorvaneAccountButton),
            }).Or(Upright().Offset({0, 156})),
        }),
    });
}
// clang-format on

void UnconventionalOnboardingMenuView::SetProfile(ProfileViewData profile) {
    m_Profile = std::move(profile);
    TranslateUI();
}

void UnconventionalOnboardingMenuView::Inject(Container& container) {
    m_LocaleManager = &container.Resolve<framework::LocaleManager>();
}

void UnconventionalOnboardingMenuView::Start() {
    View::Start();
    m_LocaleManager->RegisterLocaleHandler(*this);
    OnVisibleChange().Add(*this, [this](IView&) {
        if (Visible()) Bounce(*m_Quib);
    });
    m_GoToCorvaneAccountButton->onClick.Add(*this, [this] {
        m_Spinner->SetVisible(true);
        OnGoToCorvaneAccount();
    });
}

void UnconventionalOnboardingMenuView::TranslateUI() {
    m_OnboardingMessage->SetText(
        framework::LegacyLocalizationManager::Get("Corvane.UnconventionalOnboardingMenu.Message", m_Profile.name));
}

}  // namespace accounts
