/*
 * Checks the localization services from the parsing of text files up to component members that
 * follow the language. The Languages fixture holds three locales, their modules and the plugins;
 * Install builds a root container from them and fetches its two managers, so plugins must be added
 * before it. LocaleManager changes the language and tells its handlers, while LocalizationManager
 * loads bundles and looks up keys. The Localizers fixture adds components whose named members a
 * Localizer fills.
 */
#include <gmock/gmock.h>

#include "engine/app/Application.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/SceneObject.h"
#include "engine/support/TestBench.h"
#include "framework/localization/AccountServicesLocales.h"
#include "framework/localization/DefaultLocaleAutoDetectorInstaller.h"
#include "framework/localization/GlocalizationUtils.h"
#include "framework/localization/LegacyLocalizationManager.h"
#include "framework/localization/LocaleManager.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/localization/LocalizationModule.h"
#include "framework/localization/LocalizationModuleManager.h"
#include "framework/localization/LocalizationPlugins.h"
#include "framework/localization/LocalizationTextBundleDotPropertiesParser.h"
#include "framework/localization/Localizer.h"
#include "framework/scenes/SceneContext.h"

namespace {

using namespace engine;
using namespace framework;
using namespace testing;
using enum LocaleManagementPolicy;
using enum LocalizationBundleMode;

// Texts("en") gives Game/Resources/Texts/en.txt, which the bench holds as Texts/en.txt: everything
// up to and including Resources/ is left out of the resource's name.
LocalizationBundleEntry Texts(const std::string& name) {
    return {External, "Game/Resources/Texts/" + name + ".txt", "String"};
}

template <class Kind>
auto Fails(const std::string& message) {
    return ThrowsMessage<Kind>(HasSubstr(message));
}

// French and Norwegian, both based on English.
class Languages : public Test {
protected:
    Languages() {
        // French and Norwegian have only Play, so Quit, Hello and Empty reach them through English
        // alone. Empty is a key without a text.
        bench.AddResource("Texts/en.txt", "Play=Play\nQuit=Quit\nHello=Hello, {0} and {1}\nEmpty=");
        bench.AddResource("Texts/fr.txt", "Play=Jouer");
        bench.AddResource("Texts/nb.txt", "Play=Spill");
    }

    // The settings are local, but they point at the fixture's locales, which the managers hand
    // back by address. After bench.Restart this must be called again before locales or content is
    // used.
    void Install(LocaleManagementPolicy policy = AutoCascade) {
        Container& root = SceneContext::CreateRoot([&](Container& container) {
            const LocaleSettings settings{&english, &english, policy, {&english, &french, &norwegian}};
            GlocalizationScriptableInstaller{settings, plugins}.Install(container);
            LegacyLocalizationManagerInstaller{}.InstallBindings(container);
        });
        locales = &root.Resolve<LocaleManager>();
        content = &root.Resolve<LocalizationManager>();
    }

    std::string Loaded() const {
        std::string names;
        for (const Glocale* locale : locales->AvailableLocales()) {
            if (content->IsLocaleLoaded(*locale)) names += locale->cultureName + " ";
        }
        return names;
    }

    // The order of these members counts: a locale takes the address of its module and of English,
    // and the bench, declared after them, is destroyed before them.
    LocalizationModule englishTexts{"EnglishTexts", {Texts("en")}};
    LocalizationModule frenchTexts{"FrenchTexts", {Texts("fr")}};
    LocalizationModule norwegianTexts{"NorwegianTexts", {Texts("nb")}};
    Glocale english{.assetName = "English", .cultureName = "en", .localizationModules = {&englishTexts}};
    Glocale french{
        .assetName = "French", .cultureName = "fr", .baseLocale = &english, .localizationModules = {&frenchTexts}};
    Glocale norwegian{.cultureName = "nb", .baseLocale = &english, .localizationModules = {&norwegianTexts}};
    std::vector<std::shared_ptr<const ILocalizationPlugin>> plugins{
        std::make_shared<LocalizationTextPluginScriptableInstaller>()};
    test::TestBench bench;
    LocaleManager* locales = nullptr;
    LocalizationManager* content = nullptr;
};

// Writes what it hears into a story that several listeners share, as in "A:fr ", so that the order
// of calls can be read there. The story is held by reference and must outlive the listener.
struct Listener : ILocaleHandler, IPrioritizable, Owner {
    Listener(std::string& story, std::string name, int priority) : story(story), name(name), priority(priority) {}
    void OnLocaleSet(const Glocale&, const Glocale& localeUI) override { story += name + localeUI.cultureName + " "; }
    int Priority() const override { return priority; }

    std::string& story;
    std::string name;
    int priority;
};

TEST_F(Languages, HandlersHearEachRealChangeByPriorityUntilTheyEnd) {
    Install();
    std::string story;
    Listener first(story, "A:", 0), urgent(story, "C:", 5);
    auto second = std::make_unique<Listener>(story, "B:", 0);
    // Registering tells a handler the current locale at once, so this first story follows the
    // order of registration and not the priority.
    for (Listener* each : {&first, second.get(), &urgent}) locales->RegisterLocaleHandler(*each);
    EXPECT_EQ(std::exchange(story, ""), "A:en B:en C:en ");
    EXPECT_THAT([&] { locales->RegisterLocaleHandler(first); }, Fails<ArgumentError>("is already registered"));

    // English is already current, so no handler is told. The change to French goes to priority 5
    // first, then to the two of priority 0 in the order they were registered.
    locales->SetLocaleUI("en");
    locales->SetLocaleUI(CultureInfo{"fr"});
    EXPECT_EQ(std::exchange(story, ""), "C:fr A:fr B:fr ");

    // Storing replaces the current UI locale without telling the handlers, which is why the last
    // story holds nothing but A:nb. The second listener is destroyed while still registered, and
    // that alone ends its calls.
    locales->StoreCurrentLocaleUI(english);
    EXPECT_EQ(&locales->CurrentLocaleUI(), &english);
    second.reset();
    locales->UnregisterLocaleHandler(urgent);
    locales->SetLocaleUI(norwegian);
    EXPECT_EQ(story, "A:nb ");
    EXPECT_THAT([&] { locales->UnregisterLocaleHandler(urgent); }, Fails<ArgumentError>("it is not registered"));
}

TEST_F(Languages, ALocaleIsChosenByItselfItsNameOrItsCulture) {
    Install();
    const auto chosen = [&] {
        std::string names;
        for (const Glocale* locale : {&locales->CurrentLocale(), &locales->CurrentLocaleUI(), &locales->DefaultLocale(),
                                      &locales->DefaultLocaleUI()}) {
            names += locale->cultureName + " ";
        }
        return names;
    };
    // Generic parameters let one body call the overloads for a name, a CultureInfo and a Glocale.
    // EXPECT works in a lambda that returns a value, where ASSERT would not compile.
    const auto choose = [&](const auto& content, const auto& ui, const auto& first, const auto& firstUI) {
        EXPECT_TRUE(locales->IsAvailable(content) && locales->IsAvailable(ui));
        locales->SetLocale(content);
        locales->SetLocaleUI(ui);
        locales->SetDefaultLocale(first);
        locales->SetDefaultLocaleUI(firstUI);
        return chosen();
    };
    EXPECT_EQ(chosen(), "en en en en ");
    EXPECT_EQ(choose("fr", "nb", "nb", "fr"), "fr nb nb fr ");
    EXPECT_EQ(choose(CultureInfo{"nb"}, CultureInfo{"fr"}, CultureInfo{"en"}, CultureInfo{"nb"}), "nb fr en nb ");
    EXPECT_EQ(choose(english, french, norwegian, english), "en fr nb en ");
    EXPECT_FALSE(locales->IsAvailable("de"));
    EXPECT_THROW(locales->SetDefaultLocale(CultureInfo{"de"}), ArgumentOutOfRangeError);
}

TEST_F(Languages, WhatIsRefusedChangesNothing) {
    Install();
    locales->SetLocaleUI(french);
    // The copy has the same contents but another address, and a locale is recognised by its
    // address, so it is refused. Names are compared with case: fr is offered, FR is not.
    const Glocale twin = french;
    EXPECT_THAT([&] { locales->SetLocale("FR"); }, Fails<ArgumentOutOfRangeError>("name (FR) does not correspond"));
    EXPECT_THAT([&] { locales->SetLocaleUI(twin); }, Fails<ArgumentOutOfRangeError>("(fr) is not available"));
    EXPECT_THAT([&] { locales->UnregisterLocale(french); }, Fails<ArgumentError>("is the current UI locale"));
    EXPECT_THAT([&] { locales->RegisterLocale(french); }, Fails<ArgumentError>("fr was already added"));
    EXPECT_THAT([&] { locales->SetLocaleSettings({&english}); }, Fails<ArgumentError>("locale UI must be defined"));
    EXPECT_EQ(&locales->CurrentLocale(), &english);
    EXPECT_EQ(&locales->CurrentLocaleUI(), &french);
    EXPECT_THAT(locales->AvailableLocales(), SizeIs(3));
}

TEST_F(Languages, AKeyIsLookedUpAlongTheBaseLocales) {
    Install();
    locales->SetLocaleUI(french);
    EXPECT_EQ(content->Get<std::string>("Play"), "Jouer");
    // French has no Quit, so the search goes on to its base. Presence is judged by the key and not
    // by the text: Empty counts although its text is empty.
    EXPECT_EQ(content->Get<std::string>("Quit"), "Quit");
    EXPECT_TRUE(content->ContainsKey("Empty", french));
    // Keys are compared with case. Get throws for a missing key, whereas GetObject returns no
    // value. A key that exists with another kind of value, like Play asked for as a sprite, gives
    // null without a throw.
    EXPECT_THAT([&] { content->Get<std::string>("play"); },
                Fails<ArgumentError>("play was not found for locale French."));
    EXPECT_FALSE(content->GetObject("play", french).has_value());
    EXPECT_EQ(content->Get<SpriteValue>("Play"), nullptr);
    EXPECT_THAT(content->GetKeys(english), ElementsAre("Play", "Quit", "Hello", "Empty"));
}

TEST_F(Languages, ThePolicySaysWhatStaysLoaded) {
    Install(Manual);
    // With English out of the way, Manual loads French alone, and Quit can no longer be reached
    // through the base.
    content->UnloadLocalizations(english);
    const auto choose = [&](LocaleManagementPolicy policy, const Glocale& locale) {
        content->m_LocaleManagementPolicy = policy;
        locales->SetLocaleUI(locale);
        return Loaded();
    };
    EXPECT_EQ(choose(Manual, french), "fr ");
    EXPECT_FALSE(content->ContainsKey("Quit", french));
    // ManualCascade loads the base as well and unloads nothing, hence en, fr and nb. AutoCascade
    // also drops what the new locale and its base do not need: nb goes when French is chosen, fr
    // when Norwegian is.
    EXPECT_EQ(choose(ManualCascade, norwegian), "en fr nb ");
    EXPECT_EQ(choose(AutoCascade, french), "en fr ");
    EXPECT_EQ(content->Get<std::string>("Play", norwegian), "Play");
    EXPECT_EQ(choose(AutoCascade, norwegian), "en nb ");
    EXPECT_EQ(content->Get<std::string>("Play"), "Spill");
}

TEST_F(Languages, AKeyThatTwoBundlesShareEndsTheLoadingAndWhatCameBeforeStays) {
    // Play is already in fr.txt, so reading this file ends at its second line: Early has been
    // added, Late is not reached. French then does not count as loaded, though its two keys can be
    // listed.
    bench.AddResource("Texts/more.txt", "Early=Tôt\nPlay=Rejouer\nLate=Tard");
    frenchTexts.localizationBundleEntries.push_back(Texts("more"));
    Install();
    EXPECT_THROW(locales->SetLocaleUI(french), ArgumentError);
    EXPECT_EQ(Loaded(), "en ");
    EXPECT_THAT(content->GetKeys(french), ElementsAre("Play", "Early"));
}

TEST_F(Languages, ABundleThatCannotBeFoundSaysWhy) {
    Install();
    // The resource name is what stands between /Resources/ and the extension, so the first case
    // looks for Signs/fr. Without that folder, or with a dot only in a folder's name, as in
    // Te.xts/fr, no name comes out. The last two have a name but no parser: one writes its
    // extension in capitals, the other wants sprites from a text file.
    const std::pair<LocalizationBundleEntry, const char*> cases[] = {
        {{Standard, "/Resources/Signs/fr.asset"}, "The bundle with path Signs/fr was not found"},
        {{External, "Texts/fr.txt", "String"}, "in module FrenchTexts is null or empty"},
        {{External, "/Resources/Te.xts/fr", "String"}, "in module FrenchTexts is null or empty"},
        {{External, "/Resources/Texts/fr.TXT", "String"}, "No compatible parser"},
        {{External, "/Resources/Texts/fr.txt", "Sprite"}, "No compatible parser"},
    };
    for (const auto& [entry, message] : cases) {
        // This works after Install because French is not loaded yet and its entries are read when
        // loading starts. Each attempt fails, so the next one reads them again.
        frenchTexts.localizationBundleEntries[0] = entry;
        EXPECT_THAT([&] { content->LoadLocalizations(french); }, Fails<InvalidOperationError>(message));
    }
}

TEST_F(Languages, APictureNeedsItsPluginAndTheFirstKindWinsASharedKey) {
    const LocalizationBundleAsset signs{
        "Signs/en", [] {
            return std::make_shared<LocalizationSpriteBundle>(
                "Signs", std::vector<LocalizationSprite>{{"Play", Texture::White()}, {"Logo", Texture::White()}});
        }};
    englishTexts.localizationBundleEntries.insert(englishTexts.localizationBundleEntries.begin(),
                                                  {Standard, "/Resources/Signs/en.asset"});
    Install();
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(StartsWith("The localization type 'Sprite' is not supported")));

    bench.Restart();
    plugins.push_back(std::make_shared<LocalizationSpritePluginScriptableInstaller>());
    Install();
    EXPECT_EQ(content->Get<SpriteValue>("Play"), Texture::White());
    // Play is a sprite and a text here. This lookup gives the text, whose plugin comes first,
    // although the sprite bundle stands first in the module. Logo is a picture only, so no text is
    // found.
    EXPECT_EQ(LegacyLocalizationManager::TryGet("Play"), "Play");
    EXPECT_EQ(LegacyLocalizationManager::TryGet("Logo"), std::nullopt);
}

TEST_F(Languages, AProviderAddsItsModulesAfterTheLocalesOwn) {
    // Answers with the same module for whatever locale is asked, and by address, so it has to stay
    // alive while it is registered.
    struct Provider : ILocalizationModuleProvider {
        std::vector<const LocalizationModule*> GetLocalizationModules(const Glocale&) const override {
            return {&fonts};
        }
        LocalizationModule fonts{"Fonts", {{Standard, "/Resources/Fonts.asset"}}};
    } provider;
    const LocalizationBundleAsset fonts{"Fonts", [] {
                                            return std::make_shared<LocalizationRichTextFontBundle>(
                                                "Fonts",
                                                std::vector<LocalizationRichTextFont>{{"Heading", FontFace::Title}});
                                        }};
    plugins.push_back(std::make_shared<LocalizationRichTextFontPluginScriptableInstaller>());
    Install();
    auto& modules = Scenes::Kept().GetContainer()->Resolve<LocalizationModuleManager>();
    modules.RegisterModuleProvider(provider);
    EXPECT_THAT([&] { modules.RegisterModuleProvider(provider); }, Fails<ArgumentError>("already been registered"));
    EXPECT_THAT(modules.ObtainLocalizationModules(french), ElementsAre(&frenchTexts, &provider.fonts));
    locales->SetLocaleUI(french);
    EXPECT_EQ(content->Get<RichTextFontValue>("Heading"), FontFace::Title);

    modules.UnregisterModuleProvider(provider);
    EXPECT_THAT(modules.ObtainLocalizationModules(french), ElementsAre(&frenchTexts));
}

TEST_F(Languages, ABundleIsReadOnceUntilItIsUnloaded) {
    Install();
    Container& root = *Scenes::Kept().GetContainer();
    auto& modules = root.Resolve<LocalizationModuleManager>();
    // Equal results mean that the bundles were reused, different ones that they were read anew
    // after the unloading.
    const auto before = modules.LoadLocalizationModules();
    EXPECT_EQ(modules.LoadLocalizationModules(), before);
    modules.UnloadLocalizationModules();
    EXPECT_NE(modules.LoadLocalizationModules(), before);

    // Unloading English alone is enough to make the next load of all modules need a parser again,
    // and so to fail once that is gone.
    modules.UnloadLocalizationModules(english);
    auto& parser = root.Resolve<ILocalizationBundleParser>();
    modules.UnregisterBundleParser(parser);
    EXPECT_THAT([&] { modules.LoadLocalizationModules(); }, Fails<InvalidOperationError>("No compatible parser"));
    EXPECT_THAT([&] { modules.UnregisterBundleParser(parser); }, Fails<ArgumentError>("not yet been registered"));
}

TEST_F(Languages, ASceneMayInstallThemWithComponents) {
    const SceneEntry entry{
        "Own", [&](Scene& scene) {
            SceneObject& object = scene.CreateObject("Installers");
            auto& installer = object.AddComponent<GlocalizationMonoInstaller>(LocaleSettings{&french, &french});
            object.AddComponent<LocalizationTextPluginMonoInstaller>();
            object.AddComponent<LocalizationTextPluginMonoInstaller>();
            // Only one installer is called here. The text plugins on the same object take effect
            // all the same: the second is reported as a duplicate, and the texts still load.
            SceneContext::Create(scene, {.install = [&](Container& own) { installer.InstallBindings(own); }});
        }};
    EXPECT_EQ(Scenes::Load("Own").GetContainer()->Resolve<LocalizationManager>().Get<std::string>("Play"), "Jouer");
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(HasSubstr("String was already registered by manager")));
}

TEST_F(Languages, CodeWithoutAContainerGetsItsTextsOrTheKey) {
    EXPECT_EQ(LegacyLocalizationManager::GetWithFallback("Play", "Go"), "Go");
    Install();
    locales->SetLocaleUI(french);
    EXPECT_EQ(LegacyLocalizationManager::GetWithFallback("Play", "Go"), "Jouer");
    EXPECT_EQ(LegacyLocalizationManager::Get("Hello", "Åse", 7), "Hello, Åse and 7");
    EXPECT_EQ(LegacyLocalizationManager::Get("Hello", "Åse"), "Hello, Åse and {1}");
    // A key with an empty text gives the key itself, as a missing one does. A key returned in this
    // way is not formatted, so No{0} keeps its braces in spite of the argument.
    EXPECT_EQ(LegacyLocalizationManager::Get("Empty"), "Empty");
    EXPECT_EQ(LegacyLocalizationManager::Get("No{0}", 1), "No{0}");
    bench.Restart();
    EXPECT_FALSE(LegacyLocalizationManager::IsReady());
}

TEST_F(Languages, TheDeviceChoosesTheFirstLanguage) {
    const Glocale british{.cultureName = "en-GB"}, american{.cultureName = "en-US"}, canadian{.cultureName = "fr-CA"};
    const Glocale german{.cultureName = "German"};
    // Whole French is taken before Canadian French although it is offered later, nn-NO settles for
    // nb, and de-AT finds a locale that is named by the English word for its language. Swedish has
    // no match and gets the first English locale, en-GB, even though French is offered before it.
    const std::tuple<const char*, std::vector<const Glocale*>, const Glocale*> cases[] = {
        {"sv-SE", {&french, &british, &american}, &british},
        {"fr-BE", {&canadian, &french}, &french},
        {"nn-NO", {&english, &norwegian}, &norwegian},
        {"de-AT", {&french, &german}, &german},
        {"", {&french, &american}, &american},
        {"", {&french}, nullptr},
    };
    for (const auto& [device, offered, chosen] : cases) {
        Application::SetSystemLocale(device);
        LocaleSettings settings{&english, &english, Manual, offered};
        Container container;
        // The settings are borrowed, so the installer writes into this very object. Both defaults
        // start as English, and the null in the last row shows that they are overwritten even when
        // nothing fits.
        container.BindBorrowed(settings);
        DefaultLocaleAutoDetectorInstaller{}.InstallBindings(container);
        EXPECT_EQ(settings.defaultLocale, chosen) << device;
        EXPECT_EQ(settings.defaultLocaleUI, chosen) << device;
    }
}

// A line is split at its first equals sign and spaces are kept, so "a = b=c " has the key "a " and
// the value " b=c ". Comment marks count only at the very start of a line, which makes " #c" a
// key. Blank lines and lines without an equals sign are passed over, and of two equal keys the
// first wins.
TEST(TextBundle, IsReadLineByLineAndNothingStopsIt) {
    // Of the escapes, only a backslash with n is turned into a line break, even after another
    // backslash. A file that opens with a quote is read up to the closing one, so c=3 after it is
    // dropped; without a closing one the quote belongs to the key. A doubled quote becomes one, so
    // three become two.
    const std::pair<const char*, const char*> cases[] = {
        {"a=1\r\nb=2\rc=3\n", "<a|1><b|2><c|3>"},
        {"a = b=c \n=x\nd=", "<a | b=c ><|x><d|>"},
        {"#a=1\n//b=2\n \t\n #c=3\nnonsense", "< #c|3>"},
        {"a=first\na=second\nA=third", "<a|first><A|third>"},
        {R"(a=1\n2\t\\n)", "<a|1\n2\\t\\\n>"},
        {"\"a=say \"\"hi\"\"\nb=2\"\nc=3", "<a|say \"hi\"><b|2>"},
        {R"(a=""")", R"(<a|"">)"},
        {"\"a=1", "<\"a|1>"},
        {"", ""},
    };
    test::TestBench bench;
    const LocalizationTextBundleDotPropertiesParser parser;
    for (const auto& [file, entries] : cases) {
        bench.AddResource("Texts/one.txt", file);
        const auto bundle = parser.ParseGeneric("Texts/one");
        std::string read;
        for (const auto& entry : bundle->Localizations()) read += "<" + entry.Key() + "|" + entry.Resource() + ">";
        EXPECT_EQ(read, entries);
    }
    EXPECT_THAT(parser.Parse("Texts/none")->Entries(), IsEmpty());
    EXPECT_THAT(bench.TakeErrors(), ElementsAre("No text found for resource: Texts/none"));
}

TEST(SchoolLanguages, EachLoadsWholeAndHasItsFlag) {
    test::TestBench bench;
    Container& root = SceneContext::CreateRoot([](Container& own) { AccountServicesGlocalization().Install(own); });
    auto& locales = root.Resolve<LocaleManager>();
    const auto& content = root.Resolve<LocalizationManager>();
    const std::vector<std::string> keys = content.GetKeys(locales.DefaultLocaleUI());
    // Guards the comparison below, which would also hold if the lists were all empty.
    ASSERT_THAT(keys, Contains("Corvane.Ok"));
    for (const Glocale* locale : locales.AvailableLocales()) {
        locales.SetLocaleUI(*locale);
        // GetKeys lists a locale's own keys without those of its base, so a missing translation is
        // not hidden by the fallback. A surplus key fails as well.
        EXPECT_THAT(content.GetKeys(*locale), UnorderedElementsAreArray(keys)) << locale->cultureName;
        for (const Texture* flag : {locale->FlagSmall(), locale->FlagMedium(), locale->FlagBig()}) {
            EXPECT_NE(flag, nullptr) << locale->cultureName;
        }
    }
}

TEST(Cultures, ThoseOfARegionAreToldFromWholeLanguages) {
    EXPECT_THAT(CultureInfoUtils::AvailableNeutralCultureNames(),
                AllOf(IsSupersetOf({"fr", "sr-Latn"}), Not(Contains("fr-CA"))));
    EXPECT_THAT(CultureInfoUtils::AvailableSpecificCultureDisplayNames(),
                AllOf(Contains("French (Canada)"), Not(Contains("French"))));
}

// LocalizedFields hands out the address of its own member, so a Caption must stay where it is
// while it is registered. Sign therefore keeps its list of them by pointer.
struct Caption : ILocalizable {
    explicit Caption(std::string key) : field("words", std::move(key)) {}
    std::vector<LocalizedField*> LocalizedFields() override { return {&field}; }

    std::string words;
    LocalizedField field;
};

struct Sign : Component {
    const std::string& Title() const { return title; }
    // The asterisk shows in the tests that a text came through this setter and was not written
    // straight to the member.
    void SetTitle(std::string text) { title = "*" + text; }

    std::string title, text, m_Label;
    int count = 0;
    Caption caption{"Play"};
    std::vector<std::unique_ptr<Caption>> captions;
};

// Shows what holds for a derived class: its members are found through the table of Sign, while a
// hook for Sign does not hear of it.
struct WideSign : Sign {};

// No code names these tables again: constructing them is what lets a member be found by its name.
// In the second, name and text both lead to Sign::text.
const LocalizableMembers<Caption> captionMembers{{"words", &Caption::words}};
const LocalizableMembers<Sign> signMembers{
    {"title", &Sign::Title, &Sign::SetTitle},
    {"name", &Sign::text},
    {"text", &Sign::text},
    {"m_Label", &Sign::m_Label},
    {"count", &Sign::count},
    {"caption", &Sign::caption},
    {"captions", &Sign::captions},
};

class Localizers : public Languages {
protected:
    // Gives the members of one component these keys.
    template <class T>
    T& Localized(const std::vector<std::pair<const char*, const char*>>& fields) {
        SceneObject& object = SceneObject::Create("Localized");
        // The object is inactive while it is put together, so the Localizer has its fields before
        // it first runs. Switching it on then fills the members.
        object.SetActive(false);
        T& component = object.AddComponent<T>();
        auto& localizer = object.AddComponent<Localizer>();
        for (const auto& [name, key] : fields) localizer.AddField(component, name, key);
        object.SetActive(true);
        return component;
    }
};

TEST_F(Localizers, MembersFollowTheLanguageAndCatchUpWhenSwitchedOn) {
    Install();
    // The last two get no key here because each Caption brings its own. The list is still empty
    // and later holds a null as well, which has to be passed over.
    Sign& sign = Localized<WideSign>({{"text", "Play"}, {"title", "Play"}, {"caption", ""}, {"captions", ""}});
    EXPECT_EQ(sign.text + sign.title + sign.caption.words, "Play*PlayPlay");

    sign.captions.push_back(std::make_unique<Caption>("Play"));
    sign.captions.push_back(nullptr);
    locales->SetLocaleUI(french);
    EXPECT_EQ(sign.text + sign.title + sign.caption.words + sign.captions[0]->words, "Jouer*JouerJouerJouer");

    // While its object is off, the sign misses the change to Norwegian; switching it on brings it
    // up to date.
    sign.Object().SetActive(false);
    locales->SetLocaleUI(norwegian);
    EXPECT_EQ(sign.text, "Jouer");
    sign.Object().SetActive(true);
    EXPECT_EQ(sign.text, "Spill");

    sign.text = "untouched";
    // This changes the content locale and not the UI locale, which the members follow, so nothing
    // is written.
    locales->SetLocale(french);
    EXPECT_EQ(sign.text, "untouched");
    // After the frames have run the sign is gone. The last change has no expectation: it only has
    // to get by without reaching the destroyed component.
    sign.Destroy();
    bench.RunFrames();
    locales->SetLocaleUI(english);
}

TEST_F(Localizers, AMemberThatIsTakenOutKeepsItsLastWords) {
    Install();
    Sign& sign = Localized<Sign>({{"text", "Play"}, {"title", "Play"}});
    sign.Object().GetComponent<Localizer>()->RemoveField(sign, "text");
    locales->SetLocaleUI(french);
    EXPECT_EQ(sign.text + sign.title, "Play*Jouer");
}

TEST_F(Localizers, WhatIsNoComponentFollowsWhileItIsRegisteredOrOnce) {
    Install();
    Caption caption("Play"), once("Play");
    auto& manager = Scenes::Kept().GetContainer()->Resolve<LocalizerManager>();
    manager.Register(caption);
    EXPECT_EQ(caption.words, "Play");
    locales->SetLocaleUI(french);
    EXPECT_EQ(caption.words, "Jouer");
    manager.Unregister(caption);
    // Localize translates a single time, in the language of the moment, so this one stays Jouer
    // after the change to Norwegian. Register also translates at once, but then goes on until
    // Unregister.
    Localized<Sign>({}).Object().GetComponent<Localizer>()->Localize(once);
    locales->SetLocaleUI(norwegian);
    EXPECT_EQ(caption.words + once.words, "JouerJouer");
}

TEST_F(Localizers, OneSlipLeavesOnlyItsOwnMemberUntranslated) {
    Install();
    Sign& first = Localized<Sign>({{"m_Label", "Typo"}, {"typo", "Play"}, {"text", "Play"}});
    Sign& second = Localized<Sign>({{"text", "Play"}});
    bench.TakeErrors();
    first.m_Label = "kept";
    locales->SetLocaleUI(french);
    // Typo is a key that does not exist, typo a member that does not. Each is reported and
    // skipped: m_Label keeps what it had, and the other member and the next sign are still
    // translated.
    EXPECT_THAT(bench.TakeErrors(), ElementsAre("The key Typo was not found for locale French.",
                                                "Impossible to set a value: the field was not properly initialized"));
    EXPECT_EQ(first.m_Label + first.text + second.text, "keptJouerJouer");
}

TEST_F(Localizers, AVoiceThatWasSpeakingStartsAgainInTheNewLanguage) {
    const auto voice = [](const char* clip) {
        return [clip] {
            return std::make_shared<LocalizationAudioClipBundle>(
                clip, std::vector<LocalizationAudioClip>{{"Voice", AudioClip::Load(clip)}});
        };
    };
    const LocalizationBundleAsset englishVoice{"Voice/en", voice("Music/SndLoop_Game_0")};
    const LocalizationBundleAsset frenchVoice{"Voice/fr", voice("Music/SndLoop_Game_1")};
    englishTexts.localizationBundleEntries.push_back({Standard, "/Resources/Voice/en.asset"});
    frenchTexts.localizationBundleEntries.push_back({Standard, "/Resources/Voice/fr.asset"});
    plugins.push_back(std::make_shared<LocalizationAudioPluginScriptableInstaller>());
    Install();
    AudioSource& source = Localized<AudioSource>({{"clip", "Voice"}});
    source.Object().AddComponent<AudioSourceClipLocalizer>();

    locales->SetLocaleUI(french);
    // The source was silent when its clip changed, so it stays silent. Once it is playing, a
    // change starts the new clip: Game_1 comes from Play, Game_0 from the change to English.
    EXPECT_FALSE(source.IsPlaying());
    source.Play();
    locales->SetLocaleUI(english);
    EXPECT_THAT(bench.TakeSounds(), ElementsAre(EndsWith("Game_1"), EndsWith("Game_0")));
}

TEST_F(Localizers, AHookHearsOfExactlyItsClassUntilItLeaves) {
    struct Hook : IComponentLocalizer {
        const std::type_info& ComponentType() const override { return typeid(Sign); }
        void BeforeLocalize(ILocalizer&, Component&) override { story += "before "; }
        void AfterLocalize(ILocalizer&, Component&) override { story += "after "; }
        std::string story;
    } hook;
    Install();
    auto& manager = Scenes::Kept().GetContainer()->Resolve<LocalizerManager>();
    // Calls the hooks directly and needs no fields on the sign. Only the first pass leaves a mark:
    // WideSign derives from Sign but is not the same type, and the third pass comes after the hook
    // has left.
    const auto pass = [&](Sign& sign) {
        manager.BeforeLocalize(*sign.Object().GetComponent<Localizer>(), sign);
        manager.AfterLocalize(*sign.Object().GetComponent<Localizer>(), sign);
    };
    manager.Register(hook);
    pass(Localized<Sign>({}));
    pass(Localized<WideSign>({}));
    manager.Unregister(hook);
    pass(Localized<Sign>({}));
    EXPECT_EQ(hook.story, "before after ");
}

TEST_F(Localizers, AFieldKeepsItsFirstObjectAndRefusesTheWrongKind) {
    Caption first("Play"), second("Play");
    // The second call has no effect: the field stays bound to first, and second.words stays empty.
    // No Install is needed, as the field works on the object itself.
    first.field.InitializeHierarchy(first);
    first.field.InitializeHierarchy(second);
    first.field.SetValue(std::string("mine"));
    EXPECT_EQ(first.words + second.words, "mine");
    EXPECT_THROW(first.field.SetValue(7), InvalidCastError);
    EXPECT_THAT([&] { LocalizedField("typo").InitializeHierarchy(first); },
                Fails<InvalidOperationError>("name typo cannot"));

    LocalizedFieldBase<Caption> typed("words");
    typed.SetContainer(first);
    EXPECT_EQ(std::any_cast<std::string>(typed.GetValue()), "mine");
}

TEST_F(Localizers, ToolsLearnWhatCanBeLocalized) {
    using namespace GlocalizationUtils;
    Sign& sign = Localized<Sign>({});
    // The plain members come before title, which has accessors. The list leaves out count,
    // m_Label, captions and name, the other name of text.
    EXPECT_THAT(GetLocalizableFields(&sign), ElementsAre("text", "caption", "title"));
    EXPECT_THAT(GetLocalizableComponents(sign.Object()), ElementsAre(&sign));
    EXPECT_EQ(GetLocalizationBundleType("Sprite"), TypeOf<LocalizationSpriteBundle>());
    EXPECT_THAT(LocalizableBundleTypes(), Contains(TypeOf<LocalizationSpriteBundle>()));
    EXPECT_THAT(LocalizableTypes(), Contains(GetLocalizationType("Sprite")));
    EXPECT_EQ(InstantiateLocalizationTypeManagers().size(), LocalizableManagerTypes().size());
    EXPECT_EQ(InstantiateLocalizationBundleParsers().size(), SupportedLocalizationBundleParserTypes().size());
    EXPECT_THAT(GetSupportedExternalBundleFormats(GetLocalizationType("String")), ElementsAre("DotProperties"));
    EXPECT_THAT(GetSupportedExternalBundleFormats(GetLocalizationType("Font")), IsEmpty());
    EXPECT_THROW(GetSupportedExternalBundleType("Sheet"), MissingKeyError);
    EXPECT_TRUE(IsExcludedLocalizableComponentType(typeid(CanvasRect)));
    EXPECT_FALSE(IsExcludedLocalizableComponentType(typeid(Sign)));
    // Asks whether the first locale could take the second as its base. French is based on English,
    // so English on French would close a circle, as would a locale on itself; French on English
    // does not.
    EXPECT_TRUE(HasCircularDependencies(english, french));
    EXPECT_TRUE(HasCircularDependencies(english, english));
    EXPECT_FALSE(HasCircularDependencies(french, english));
    static_assert(IsEnumerableLocalizable<Caption[2]> && !IsEnumerableLocalizable<std::vector<std::string>>);
    static_assert(!Implements<ILocalizable, ILocalizable>);
}

}  // namespace
