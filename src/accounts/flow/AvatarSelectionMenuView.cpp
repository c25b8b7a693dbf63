#include "accounts/flow/AvatarSelectionMenuView.h"

#include "accounts/base/Scenery.h"
#include "engine/container/Container.h"
#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"
#include "framework/localization/LegacyLocalizationManager.h"
#include "framework/localization/LocaleManager.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

namespace {

// Only the avatar can be changed, and there is no way out but the coral button.
class StageEditorView final : public ProfileEditorView {
public:
    Node Tree() override {
        const auto unused = [](const char* name) { return Stack(name).At(kCenter).Size(1, 1).Clickable().Hidden(); };
        // clang-format off
        return Stage("Editor", {
            Embed<ProfileAvatarEditorView>("AvatarEditor", AvatarForm::Figure).Into(m_AvatarEditor),
            UnseenField("Name", {}).Into(m_ProfileName),
            RoundButton("Validate", Tone::Primary, "Icons/Launch", 120).With<SpokenName>("Corvane.Ok")
                .At(kBottom, {0, -132}).Or(Upright().Offset({0, -116}).Size(88, 88)).Into(m_Validate),
            Wheel("Spinner").At(kBottom, {0, -100}).With<View>(Starts::Hidden).Into(m_Spinner),
            unused("Overlay").Into(m_Overlay),
            unused("Close").Into(m_Close),
        }).Or(Upright().Offset({0, 168}));
        // clang-format on
    }

protected:
    void Start() override {
        ProfileEditorView::Start();
        SetNameInputEnabled(false);
        // The wheel turns where the button was.
        m_Spinner->OnVisibleChange().Add(*this, [this](IView&) { m_Validate->Object().SetActive(!Waiting()); });
    }
};

}  // namespace

// clang-format off
Node AvatarSelectionMenuView::Tree() {
    return ScreenLayer("AvatarSelection", {
        Safe({
            Speech("Message", kHero).At(kBottom, {0, 612}).Or(Upright().Offset({0, 484}))
                .Into(m_WelcomeMessage, "Label"),
            Embed<StageEditorView>("Editor").Into(m_ProfileEditor).Add({
                NamePlate("Plate").At(kBottom, {0, -4}).Or(Upright().Offset({0, -10})).Into(m_Name, "Label"),
            }),
        }),
    });
}
// clang-format on

void AvatarSelectionMenuView::SetProfile(ProfileViewData profile) {
    m_Profile = std::move(profile);
    m_Name->SetText(m_Profile.name);
    TranslateUI();
}

void AvatarSelectionMenuView::Inject(Container& container) {
    m_LocaleManager = &container.Resolve<framework::LocaleManager>();
}

void AvatarSelectionMenuView::Start() {
    View::Start();
    OnVisibleChange().Add(*this, [this](IView&) {
        TranslateUI();
        m_ProfileEditor->SetVisible(Visible());
    });
    m_LocaleManager->RegisterLocaleHandler(*this);
}

void AvatarSelectionMenuView::TranslateUI() {
    if (!Visible()) return;
    m_WelcomeMessage->SetText(framework::LegacyLocalizationManager::Get("Corvane.WelcomeMessage", m_Profile.name));
}

}  // namespace accounts
