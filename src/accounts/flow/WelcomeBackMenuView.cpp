#include "accounts/flow/WelcomeBackMenuView.h"

#include "accounts/base/Scenery.h"
#include "engine/container/Container.h"
#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"
#include "framework/localization/LegacyLocalizationManager.h"
#include "framework/localization/LocaleManager.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;
using framework::LegacyLocalizationManager;

namespace {

// The figure and the coral button below it are one target.
class LaunchingAvatarView final : public ProfileAvatarView {
public:
    LaunchingAvatarView() : ProfileAvatarView(AvatarForm::Figure) {}

    Node Tree() override {
        // clang-format off
        return Stack("Avatar", {
            Figure("Figure").At(kTop).Or(Upright().Offset({})).Into(m_Image),
            RoundFace("Go", Tone::Primary, "Icons/Launch", 120).At(kBottom).Or(Upright().Size(88, 88)),
        }).Clickable().With<FirstFocus>().With<SpokenName>("Corvane.Spoken.Play").Into(m_Launch);
        // clang-format on
    }
};

}  // namespace

// clang-format off
Node WelcomeBackMenuView::Tree() {
    return ScreenLayer("WelcomeBack", {
        Safe({
            Speech("Message", kHero).At(kBottom, {0, 612}).Or(Upright().Offset({0, 484}))
                .Into(m_WelcomeBackMessage, "Label"),
            Stage("Stage", {
                Embed<LaunchingAvatarView>("Avatar").At(kBottom, {0, -132}).Size(360, 560)
                    .Or(Upright().Offset({0, -94}).Size(252, 394)).Into(m_ProfileAvatarView),
            }).Or(Upright().Offset({0, 168})),
            PaperButton("WrongUser", {}, "Icons/ChangeProfile").At(kBottomRight, {-16, 16}).MaxWidth(300)
                .Or(Upright().At(kBottom, {0, 12}).Height(52))
                .Into(m_WrongUserButton).Into(m_WrongUserButtonText, "Label"),
        }),
    });
}
// clang-format on

void WelcomeBackMenuView::SetProfile(ProfileViewData profile) {
    m_Profile = std::move(profile);
    m_ProfileAvatarView->SetProfile(m_Profile);
    TranslateUI();
}

void WelcomeBackMenuView::Inject(Container& container) {
    m_LocaleManager = &container.Resolve<framework::LocaleManager>();
}

void WelcomeBackMenuView::Start() {
    View::Start();
    m_WrongUserButton->onClick.Add(*this, [this] { OnWrongUserClick(); });
    OnVisibleChange().Add(*this, [this](IView&) { TranslateUI(); });
    m_LocaleManager->RegisterLocaleHandler(*this);
}

void WelcomeBackMenuView::LateUpdate() {
    // The button has room for two lines. The school's names have any length, and some are all capitals.
    if (m_WrongUserButtonText->Lines().size() > 2) m_WrongUserButtonText->SetEllipsis(true);
}

void WelcomeBackMenuView::TranslateUI() {
    if (!Visible()) return;
    m_WelcomeBackMessage->SetText(
        LegacyLocalizationManager::Get("Corvane.WelcomeBackMenu.WelcomeBackMessage", m_Profile.name));
    m_WrongUserButtonText->SetEllipsis(false);
    m_WrongUserButtonText->SetText(
        LegacyLocalizationManager::Get("Corvane.WelcomeBackMenu.WrongUserButton", m_Profile.name));
}

}  // namespace accounts
