#include <gmock/gmock.h>

#include "accounts/dialogs/UserChoiceDialog.h"
#include "accounts/mainmenu/AboutDialog.h"
#include "accounts/mainmenu/QuitApplicationOnEscapeController.h"
#include "accounts/support/SchoolStage.h"
#include "engine/app/Application.h"

namespace {

using namespace accounts;
using namespace engine;
using engine::ui::Embed;

TEST(LegalInformation, ListsWhatThisPlatformUsesAndThenItsLicences) {
    LegalInformation information;
    information.thirdPartyComponents = {{"wood", "Saw it."}, {"glass", "Melt it.", {RuntimePlatform::WebGLPlayer}}};
    EXPECT_EQ(information.GetLegalInfoContent("Thanks:"),
              "Thanks:\n* wood\n\n\n\n-------------------------\nwood\n\nSaw it.");
    EXPECT_EQ(LegalInformation().GetLegalInfoContent("Thanks:"), "Thanks:\n\n\n");
}

class LegalPager : public testing::Test {
protected:
    // One component, so that the header decides about the length.
    void Show(std::size_t letters) {
        viewer->legalInformation.thirdPartyComponents.clear();
        std::string text;
        for (std::size_t i = 3; i < letters; ++i) text += "é";
        viewer->SetHeader(text);
        stage.RunFrames(2);
    }

    Ref<AboutDialog> about;
    test::SchoolStage stage{{Embed<AboutDialog>("About").Into(about)}};
    LegalInfoViewer* viewer = about->Object().GetComponentInChildren<LegalInfoViewer>();
};

TEST_F(LegalPager, CutsThePagesByLettersAndTurnsNoFurtherThanTheLast) {
    about->SetVisible(true);
    stage.RunFor(0.5f);
    Show(3001);
    EXPECT_EQ(viewer->Pager().PagesCount(), 3);
    for (const char* page : {"1 / 3", "2 / 3", "3 / 3", "3 / 3"}) {
        EXPECT_EQ(stage.TextOf("Pager/PageIndex"), page);
        stage.Tap("Pager/Next");
    }
    stage.Tap("Pager/Previous");
    EXPECT_EQ(stage.TextOf("Pager/PageIndex"), "2 / 3");
    Show(1500);
    EXPECT_FALSE(stage.Sees("About/Licences"));
}

TEST_F(LegalPager, BeginsEachPageAtItsTopAndFollowsTheLanguage) {
    about->SetVisible(true);
    stage.RunFor(0.5f);
    auto& page = *viewer->Object().GetComponent<ScrollView>();
    page.SetNormalizedPosition({0, 0});
    stage.Tap("Pager/Next");
    EXPECT_EQ(page.NormalizedPosition().y, 1);
    stage.SetLanguage("fr-FR");
    EXPECT_THAT(stage.TextOf("Licences/Text"), testing::StartsWith(viewer->Header()));
    stage.PressKey(Key::Escape);
    stage.RunFor(0.5f);
    EXPECT_FALSE(stage.Sees("About"));
}

TEST(QuitApplicationOnEscape, TheKeyBelongsToWhateverIsOpen) {
    Ref<AboutDialog> about;
    test::SchoolStage stage({Embed<AboutDialog>("About").Into(about)}, [](Container& container) {
        QuitApplicationOnEscapeControllerInstaller().InstallBindings(container);
    });
    about->SetVisible(true);
    stage.RunFor(0.5f);
    stage.PressKey(Key::Escape);
    EXPECT_FALSE(about->Visible() || Application::IsQuitting());
    stage.RunFor(0.5f);
    const Subscription question =
        RequestChoice(stage.Get<IUserDialogManager>(), {.message = "Well?", .ok = "OK"}).Subscribe({});
    stage.RunFor(0.5f);
    stage.PressKey(Key::Escape);
    EXPECT_FALSE(stage.Get<IUserDialogManager>().RequestCount() || Application::IsQuitting());
    stage.RunFor(0.5f);
    stage.PressKey(Key::Escape);
    EXPECT_TRUE(Application::IsQuitting());
}

}  // namespace
