#include <gmock/gmock.h>

#include "engine/imgui/GUI.h"
#include "engine/support/TestBench.h"
#include "gui/support/KitServices.h"
#include "gui/text/FontManager.h"
#include "gui/text/LineBreaking.h"
#include "gui/text/TextManager.h"

namespace gui {
namespace {

using namespace engine;
using testing::ElementsAre;

long CountLogLines(const test::TestBench& bench, std::string_view ending) {
    return std::ranges::count_if(bench.Logs(), [&](const LogEntry& entry) { return entry.message.ends_with(ending); });
}

TEST(TranslationParser, ReadsWhatTranslatorsHandIn) {
    const std::pair<const char*, TextTable> cases[] = {
        {"A=one\\ntwo", {{"A", "one\ntwo"}}},
        {"A = x=1", {{"A ", " x=1"}}},
        {"# A=1\r\n// B=2\r\n \t\r\nC=3\rD=", {{"C", "3"}, {"D", ""}}},
        {"\"A=say \"\"hi\"\"\nB=2\"\n", {{"A", "say \"hi\""}, {"B", "2"}}},
        {"\"A=1", {{"\"A", "1"}}},
        {"", {}},
    };
    for (const auto& [content, table] : cases) EXPECT_EQ(TranslationParser::Parse(content), table) << content;
}

TEST(TranslationParser, ASlipCostsOneLine) {
    test::TestBench bench;
    EXPECT_EQ(TranslationParser::Parse("A=1\noops\nA=2\nB=3"), (TextTable{{"A", "1"}, {"B", "3"}}));
    EXPECT_THAT(bench.TakeErrors(), ElementsAre("Duplicated key A"));
    EXPECT_EQ(CountLogLines(bench, "Failed to parse <oops>"), 1);
}

TEST(BreakLine, BreaksBetweenWordsAndCountsLettersNotBytes) {
    EXPECT_EQ(BreakLine("aaa bbb ccc", 7), "aaa bbb\nccc");
    EXPECT_EQ(BreakLine("aaa bbb ccc", 6), "aaa\nbbb\nccc");
    EXPECT_EQ(BreakLine("ééé ééé\n\na b", 7), "ééé ééé\n\na b");
    EXPECT_EQ(BreakLine("", 7), "");
}

TEST(Locales, FindTheLanguageThatServesThemBest) {
    const std::pair<const char*, std::optional<Language>> cases[] = {
        {"fr-CA", Language::French},
        {"es", Language::Spanish},
        {"es-MX", Language::Spanish},
        {"gl-ES", Language::Galego},
        {"PT_br.UTF-8", Language::Portuguese},
        {"no", Language::Norwegian},
        {"zh", Language::ChineseSimplified},
        {"zh-Hans-HK", Language::ChineseSimplified},
        {"zh-Hant", Language::ChineseTraditional},
        {"zh-HK", Language::ChineseTraditional},
        {"ca-ES", std::nullopt},
        {"e", std::nullopt},
        {"", std::nullopt},
    };
    for (const auto& [locale, language] : cases) EXPECT_EQ(TextManager::IsSupportedLocale(locale), language) << locale;
}

TEST(Locales, CulturesCountOnlyWithTheirWholeCode) {
    for (const LanguageInfo& info : AllLanguages()) {
        EXPECT_EQ(TextManager::GetLanguageFromCultureInfo(TextManager::GetExtension(info.language)), info.language);
    }
    EXPECT_EQ(TextManager::GetLanguageFromCultureInfo("nn-NO"), Language::Norwegian);
    EXPECT_EQ(TextManager::GetLanguageFromCultureInfo("fr"), Language::Max);
    EXPECT_EQ(TextManager::GetLanguageFromCultureInfo("O"), Language::Max);
}

// The bench fails a test for every error in the log, so this also proves that the shipped tables agree.
TEST(TextManager, SpeaksEnglishAloneAndFollowsTheSettingsInTheApp) {
    const test::TestBench bench;
    EXPECT_EQ(TextManager::Instance().Get("MenuChap.ChapterX", 3), "Chapter 3");
    test::StartKitServices().Resolve<AppStatusManager>().SetCurrentLanguage(Language::French);
    EXPECT_EQ(TextManager::Instance().Get("LanguageName"), "Français");
}

TEST(TextManager, ABrokenTableIsReportedAndItsKeysStandForThemselves) {
    test::TestBench bench;
    bench.AddResource("Trad_de-DE.txt", "");
    test::StartKitServices().Resolve<AppStatusManager>().SetCurrentLanguage(Language::German);
    EXPECT_THAT(bench.TakeErrors(), testing::IsSupersetOf({"No text found for resource: Trad_de-DE",
                                                           "Dictionary Unknown Dico missing key Play"}));

    EXPECT_EQ(TextManager::Instance().Get("Play"), "Play");
    EXPECT_EQ(TextManager::Instance().Get("Play"), "Play");
    EXPECT_EQ(CountLogLines(bench, "Localization : Key unknown : Play"), 1);
}

TEST(FontManager, SizesFollowTheHeightOfTheWindow) {
    test::TestBench bench;
    const struct {
        int height, size, pixels;
    } cases[] = {{768, 2, 24}, {768, -1, 14}, {768, 9, 44}, {384, 3, 24}, {384, 1, 14}, {1000, 3, 44}, {2000, 2, 88}};
    for (const auto& [height, size, pixels] : cases) {
        bench.Resize(640, height);
        EXPECT_EQ(FontManager::GetFontTitle(size).font->Size(), pixels) << height << " " << size;
    }
}

TEST(FontManager, OtherScriptsGetTheWideFace) {
    const test::TestBench bench;
    EXPECT_EQ(FontManager::GetFontTuto(2).font->Face(), FontFace::Reading);
    test::StartKitServices().Resolve<AppStatusManager>().SetCurrentLanguage(Language::Korean);
    EXPECT_EQ(FontManager::GetFontTuto(2).font, Font::Get(FontFace::NonLatin, 24));
}

TEST(FontManager, ATextShrinksUntilItFitsButNotBelowTheSmallestSize) {
    const test::TestBench bench;
    const auto sizeIn = [](Vector2 room) {
        return FontManager::GetFontAdaptedForRect(Rect::At({}, room), "MenuLevel.Title", FontManager::Type::Title, 3,
                                                  FontManager::Localise::Yes);
    };
    const Vector2 needed = FontManager::GetFontTitle(2).label.CalcSize("Pick a level");
    EXPECT_EQ(sizeIn({1000, 1000}), 3);
    EXPECT_EQ(sizeIn(needed + Vector2{1, 1}), 2);
    EXPECT_EQ(sizeIn({1000, needed.y}), 1);
    EXPECT_EQ(sizeIn({}), 0);
    EXPECT_EQ(GUI::Skin().font, FontManager::GetFontTitle(0).font);
}

}  // namespace
}  // namespace gui
