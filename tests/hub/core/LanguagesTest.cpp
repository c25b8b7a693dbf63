// Which language the hub starts in, and how its texts follow a change.

#include <gmock/gmock.h>

#include "engine/app/Application.h"
#include "engine/files/Preferences.h"
#include "engine/graphics/text/RichText.h"
#include "engine/scene/SceneObject.h"
#include "hub/core/LocalizationProvider.h"
#include "hub/core/LocalizeText.h"
#include "hub/core/SettingsActionManager.h"
#include "hub/core/TovariFamilySystemLocaleSelector.h"
#include "hub/support/HubBench.h"

namespace {

using namespace engine;
using namespace hub;

// Each row gives the selector a device locale and the languages on offer. An empty optional means
// that it makes no choice. A language counts before its region, so fr-CA gets "fr", and a near
// relative will do, so nn-NO gets "nb".
TEST(LanguagesTest, TheFirstStartFollowsTheDevice) {
    test::TestBench bench;
    struct Row {
        std::string device;
        std::vector<std::string> available;
        std::optional<std::string> selected;
    };
    // English stands in for a language that is not on offer: hi-IN gets "en" from {en, fr}, but
    // nothing from {fr}. Chinese differs, since zh-TW with English alone gets no choice at all.
    const Row rows[] = {
        {"fr-CA", {"en", "fr"}, "fr"},
        {"nn-NO", {"en", "nb"}, "nb"},
        // The family's servers know one Portuguese.
        {"pt-PT", {"en", "pt-BR"}, "pt-BR"},
        {"pt-PT", {"en", "pt-PT"}, "pt-PT"},
        // A Chinese of the wrong letters is no help, but better than nothing.
        {"zh-TW", {"en", "zh-CN"}, "zh-CN"},
        {"zh-TW", {"en"}, std::nullopt},
        {"hi-IN", {"en", "fr"}, "en"},
        {"fi-FI", {"en", "fi"}, "fi"},
        {"", {"fr"}, std::nullopt},
        {"hi-IN", {"fr"}, std::nullopt},
    };
    for (const Row& row : rows) {
        // The device locale is global state, so it has to be set before the selector of this row
        // is made and asked.
        Application::SetSystemLocale(row.device);
        EXPECT_EQ(TovariFamilySystemLocaleSelector().GetStartupLocale(row.available), row.selected) << row.device;
    }
    // The rows above ask the selector alone. This goes through the settings, where de-AT has to
    // end as "de" among the languages of the real texts.
    Application::SetSystemLocale("de-AT");
    EXPECT_EQ(LocalizationSettings("TovariFamily").SelectedLocale(), "de");
}

// The filter narrows what the provider offers, and the saved choice is then looked up in what is
// left. "fr" is kept, while "nb" is not among {en, fr} and gives way to "en".
TEST(LanguagesTest, AChoiceHoldsAsLongAsTheProductOffersThatLanguage) {
    struct Product : ProjectLocaleFilter {
        bool IsSupportedLocale(const std::string& locale) const override { return locale == "en" || locale == "fr"; }
    };
    const Product product;
    for (const auto& [saved, selected] : {std::pair{"fr", "fr"}, {"nb", "en"}}) {
        test::HubBench bench;
        // Saved before the manager exists, as a choice from an earlier start would be. Written
        // after Initialize() it would come too late for the checks below.
        Preferences::SetString(SettingsActionManager::savedLocaleKey, saved);
        SettingsActionManager choice(bench.Manager());
        choice.Initialize(&product);
        const LocalizationSettings& languages = bench.Manager().LocalizationProvider->Settings();
        // The shared provider itself has lost the other languages, not just the manager's view of
        // them.
        EXPECT_THAT(languages.AvailableLocales(), testing::ElementsAre("en", "fr"));
        EXPECT_EQ(languages.SelectedLocale(), selected);
        // The state tells whether the saved choice was passed over: false for "fr", true for "nb",
        // which ended as "en".
        EXPECT_EQ(choice.CurrentLocaleState().usingDefault, languages.SelectedLocale() != saved);
    }
}

TEST(LanguagesTest, TextsFollowAChangeOfTheLanguage) {
    test::HubBench bench;
    TovariFamilyManager& manager = bench.Manager();
    int changes = 0;
    // The observer looks up a text while it is being told, so the new language has to be in force
    // before the change is announced. An announcement made too early would still find "Cancel"
    // here.
    manager.OnLocaleChangedObservable().Add(bench, [&](const Unit&) {
        ++changes;
        EXPECT_EQ(manager.LocalizeText("cancel"), "Abbrechen");
    });
    EXPECT_EQ(manager.LocalizeText("cancel"), "Cancel");
    EXPECT_EQ(LocalizationUtility::GetApplicationLanguageCode(), "en");

    manager.LocalizationProvider->Settings().SelectLocale("de");
    // Selecting the language that is already selected announces nothing, which is why the count
    // below is 1 and not 2.
    manager.LocalizationProvider->Settings().SelectLocale("de");

    EXPECT_EQ(changes, 1);
    EXPECT_EQ(LocalizationUtility::GetApplicationLanguageCode(), "de");
    // An unknown key gives an empty text, not the key itself.
    EXPECT_EQ(manager.LocalizeText("no such key"), "");
}

TEST(LanguagesTest, ALabelWithArgumentsFollowsTheLanguageWhileItShows) {
    test::HubBench bench;
    bench.AddResource("Words/en.txt", "age=<b>{0}</b> to {1}\nspan={0}–{1}\n");
    bench.AddResource("Words/de.txt", "age=<b>{0}</b> bis {1}\n");
    TovariFamilyManager& manager = bench.Manager();
    // The label takes its texts from the manager's provider, so the one with the test's words has
    // to be in place and initialized before the component is added.
    manager.LocalizationProvider = std::make_shared<LocalizationProvider>("Words");
    manager.LocalizationProvider->Initialize();
    const auto& label = SceneObject::Create("Age").AddComponent<Label>();
    // Arguments are escaped before they go into the rich text, while the markup of the table
    // stays. The "<3" therefore shows as typed and <b> still makes bold.
    auto& text = label.Object().AddComponent<LocalizeRichText>("age", std::vector<std::string>{"<3", "6"});
    EXPECT_EQ(label.Text(), "<b>" + EscapeRichText("<3") + "</b> to 6");

    text.UpdateArguments({"7", "9"});
    manager.LocalizationProvider->Settings().SelectLocale("de");
    EXPECT_EQ(label.Text(), "<b>7</b> bis 9");

    // An inactive label does not follow. It keeps its German text through the change to English
    // and catches up when it is active again.
    label.Object().SetActive(false);
    manager.LocalizationProvider->Settings().SelectLocale("en");
    EXPECT_EQ(label.Text(), "<b>7</b> bis 9");
    label.Object().SetActive(true);
    // Becoming active renders the text anew from the arguments the component was created with. The
    // 7 and 9 from UpdateArguments() are gone by then.
    EXPECT_EQ(label.Text(), "<b>" + EscapeRichText("<3") + "</b> to 6");

    // The new key shows at once, but the arguments given at creation win over those in the
    // reference, so 7 and 9 do not appear.
    text.SetStringReference({"span", {"7", "9"}});
    EXPECT_EQ(label.Text(), EscapeRichText("<3") + "–6");
}

TEST(LanguagesTest, ArgumentsFillTheirPlacesAndAPlaceWithoutOneStays) {
    test::HubBench bench;
    bench.AddResource("Words/en.txt", "both={1} and {0}\n");
    LocalizationProvider words("Words");
    // Before Initialize() even a key that the file holds gives an empty text.
    EXPECT_EQ(words.LocalizeText("both", {"a", "b"}), "");
    words.Initialize();
    // Places are filled by their number and not by their order in the text, so {1} takes "b"
    // although it stands first.
    EXPECT_EQ(words.LocalizeText("both", {"a", "b"}), "b and a");
    EXPECT_EQ(words.LocalizeText("both", {"a"}), "{1} and a");
}

}  // namespace
