/*
 * Checks how language, tutorial flag and volumes get their values, survive a restart and act on
 * what is heard. Start brings up the services with the fixture's host and hands out the status
 * manager; NextMorning restarts the bench first, so what a test reads afterwards comes from
 * storage or from defaults. The volumes belong to AudioManager's static side and are loaded and
 * saved along with the manager's settings.
 */
#include <gmock/gmock.h>

#include "engine/app/Application.h"
#include "engine/imgui/GUI.h"
#include "engine/scene/SceneObject.h"
#include "engine/support/TestBench.h"
#include "framework/persistence/IFullDataStorage.h"
#include "gui/app/AudioManager.h"
#include "gui/app/EditorLanguageSwitcher.h"
#include "gui/support/KitServices.h"

namespace gui {
namespace {

using namespace engine;
using testing::ElementsAre;

constexpr const char* kMusic = "Music/SndLoop_Game_WhilePlaying";
constexpr const char* kClick = "Sons/SndEff_click_sound";

class Settings : public testing::Test {
protected:
    AppStatusManager& Start() { return test::StartKitServices(host).Resolve<AppStatusManager>(); }
    // Use the reference returned here after a restart; the one from the earlier Start belongs to
    // the services that were shut down.
    AppStatusManager& NextMorning() {
        bench.Restart();
        return Start();
    }

    test::TestBench bench;
    std::shared_ptr<test::FakeHost> host = std::make_shared<test::FakeHost>();
};

TEST_F(Settings, TheFirstStartHasDefaultsAndWritesNothing) {
    EXPECT_TRUE(Start().GetShowTutorial());
    EXPECT_EQ(AudioManager::MusicVol(), 0.51f);
    EXPECT_EQ(AudioManager::SoundEffectVol(), 0.51f);
    bench.Restart();
    EXPECT_FALSE(std::filesystem::exists(bench.UserFolder() / "app.json"));
}

TEST_F(Settings, WhatWasSavedSurvivesTheNight) {
    AppStatusManager& evening = Start();
    evening.SetCurrentLanguage(Language::Basque);
    evening.ToggleShowTutorial();
    AudioManager::AddMusicVol(-0.3f);
    AudioManager::AddSoundEffectVol(0.2f);
    evening.Save();
    // Changed after Save and not saved again, so the morning must still find Basque.
    evening.SetCurrentLanguage(Language::Dutch);

    const AppStatusManager& morning = NextMorning();
    EXPECT_EQ(morning.GetCurrentLanguage(), Language::Basque);
    EXPECT_FALSE(morning.GetShowTutorial());
    EXPECT_FLOAT_EQ(AudioManager::MusicVol(), 0.21f);
    EXPECT_FLOAT_EQ(AudioManager::SoundEffectVol(), 0.71f);
}

TEST_F(Settings, ARecordOfTheWrongKindDoesNotStopTheStart) {
    // A plain string stands where the settings record belongs. The start must report it and fall
    // back on defaults.
    test::StartKitServices().Resolve<framework::IFullDataStorage>().SetString("AppStatus", "scribble");
    EXPECT_TRUE(NextMorning().GetShowTutorial());
    EXPECT_THAT(bench.TakeErrors(), testing::Contains(testing::HasSubstr("BugFix: corrupted")));
}

TEST_F(Settings, TheLanguageIsTheHostsElseTheStoredOneElseTheDevices) {
    Application::SetSystemLocale("de-AT");
    AppStatusManager& settings = Start();
    EXPECT_EQ(settings.GetCurrentLanguage(), Language::German);
    settings.SetCurrentLanguage(Language::Finnish);
    settings.Save();

    host->ImposeLanguage("French");
    EXPECT_EQ(settings.GetCurrentLanguage(), Language::French);
    // Names are matched with their capitals, so this one is unknown. An unknown name leads to the
    // device's German and not to the stored Finnish, which comes back when the host imposes
    // nothing.
    host->ImposeLanguage("french");
    EXPECT_EQ(settings.GetCurrentLanguage(), Language::German);
    host->ImposeLanguage(std::nullopt);
    EXPECT_EQ(settings.GetCurrentLanguage(), Language::Finnish);
    // Where the host allows no options, the stored choice is passed over too and the device
    // decides.
    host->m_AllowsOptions = false;
    host->ImposeLanguage(std::nullopt);
    EXPECT_EQ(settings.GetCurrentLanguage(), Language::German);

    settings.SetCurrentLanguage(Language::Max);
    EXPECT_EQ(settings.GetCurrentLanguage(), Language::English);
}

TEST_F(Settings, ADeviceStartsInTheNearestLanguage) {
    const std::pair<const char*, Language> cases[] = {
        {"ro-RO", Language::English},       {"", Language::English},
        {"nn-NO", Language::Norwegian},     {"sr-RS", Language::SerboCroatian},
        {"hr-HR", Language::SerboCroatian}, {"bs", Language::SerboCroatian},
    };
    for (const auto& [locale, language] : cases) {
        Application::SetSystemLocale(locale);
        EXPECT_EQ(AppStatusManager::DefaultSystemLanguage(), language) << locale;
    }
}

TEST_F(Settings, TheLKeyStepsThroughTheLanguagesUnlessANameIsBeingTyped) {
    AppStatusManager& settings = Start();
    settings.SetCurrentLanguage(Language::Ukrainian);
    // Ukrainian is the last language, so the step wraps round to English.
    bench.PressKey(Key::L);
    EXPECT_EQ(settings.GetCurrentLanguage(), Language::English);

    bench.AddHooks({.onGUI = [] { GUI::TextField({0, 0, 200, 40}, "Li"); }});
    // Gives the text field the keyboard, so that the L counts as typing.
    bench.Tap({20, 20});
    bench.PressKey(Key::L);
    EXPECT_EQ(settings.GetCurrentLanguage(), Language::English);
}

TEST_F(Settings, ASceneMayHearTheLKeyByItselfOnceSomebodySwitchesThatOn) {
    AppStatusManager& settings = Start();
    settings.SetCurrentLanguage(Language::Ukrainian);
    auto& switcher = SceneObject::Create("Switcher").AddComponent<EditorLanguageSwitcher>(settings);
    bench.PressKey(Key::L);
    EXPECT_EQ(settings.GetCurrentLanguage(), Language::English) << "only the manager heard it";
    // Now both the manager and the switcher hear the key, and one press moves two places, from
    // English at index 0 to index 2.
    switcher.SetEnabled(true);
    bench.PressKey(Key::L);
    EXPECT_EQ(settings.GetCurrentLanguage(), AllLanguages()[2].language);

    bench.AddHooks({.onGUI = [] { GUI::TextField({0, 0, 200, 40}, "Li"); }});
    bench.Tap({20, 20});
    bench.PressKey(Key::L);
    EXPECT_EQ(settings.GetCurrentLanguage(), AllLanguages()[2].language);
}

// Start is left out, so the volumes begin at 0 and not at the default 0.51. Thus 0.96 + 0.1 is cut
// to 1, and 0.12 - 0.1 leaves about 0.02, which is near enough to zero to become 0.
TEST_F(Settings, VolumesStopAtFullAndFallSilentNearZero) {
    AudioManager::AddMusicVol(0.96f);
    AudioManager::AddMusicVol(0.1f);
    EXPECT_EQ(AudioManager::MusicVol(), 1);
    AudioManager::AddSoundEffectVol(0.12f);
    AudioManager::AddSoundEffectVol(-0.1f);
    EXPECT_EQ(AudioManager::SoundEffectVol(), 0);
}

TEST_F(Settings, MusicStartsOnceAndFollowsItsVolume) {
    Start();
    Sound music;
    // Keeps hold of the sound started last, so that its volume and state can be followed from
    // outside.
    const Subscription listening = Audio::Started().Subscribe([&](const Sound& sound, Playback) { music = sound; });
    AudioManager::PlayMusic(kMusic);
    // The track is already playing, so this call neither starts it again nor applies its 0.1: the
    // volume below is 0.51 + 0.1.
    AudioManager::PlayMusic(kMusic, 0.1f);
    EXPECT_THAT(bench.TakeSounds(), ElementsAre(kMusic));
    AudioManager::AddMusicVol(0.1f);
    EXPECT_FLOAT_EQ(music.Volume(), 0.61f);

    AudioManager::StopMusic();
    EXPECT_FALSE(music.IsPlaying());
    AudioManager::PlayMusic(kMusic);
    EXPECT_TRUE(music.IsPlaying());

    // A host has played its own meanwhile.
    Audio::Play(AudioClip::Load(kClick), 1, Playback::Loop);
    bench.TakeSounds();
    // The manager must notice that its track was displaced by another loop, and not go by the name
    // it played last.
    AudioManager::PlayMusic(kMusic);
    EXPECT_THAT(bench.TakeSounds(), ElementsAre(kMusic));
}

TEST_F(Settings, EffectsPlayAtTheirShareOfTheVolumeOrNotAtAll) {
    Start();
    // Half of the default volume of 0.51.
    EXPECT_FLOAT_EQ(AudioManager::PlayClip2D(kClick, 0.5f).Volume(), 0.255f);
    EXPECT_FALSE(AudioManager::PlayClip2D("Sons/NoSuchSound").IsPlaying());
    AudioManager::soundEffectEnabled = false;
    AudioManager::PlayClip2D(kClick);
    // The one click is from the first call; the missing clip and the disabled effect left no
    // trace.
    EXPECT_THAT(bench.TakeSounds(), ElementsAre(kClick));
}

}  // namespace
}  // namespace gui
