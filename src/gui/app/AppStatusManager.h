#pragma once

#include <chrono>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/container/Lifecycle.h"
#include "engine/core/Event.h"
#include "engine/core/Geometry.h"
#include "gui/text/Language.h"

namespace framework {
class IFullDataStorage;
}

namespace gui {

class IAppContextServiceLayer;
struct AppStatus;

// The app's settings while it runs: language, tutorial switch and volumes, loaded from the app's store.
// Changes last until the process ends, unless `Save` puts them back.
// The static values hold from the start, with or without a container.
class AppStatusManager : public engine::IInitializable, public engine::ITickable, public engine::IDisposable {
public:
    enum class Screen { Large, Small, Max };
    enum class EditorMode { Normal, Debug };

    static constexpr std::string_view StorageKey = "AppStatus";

    // In reference units, on every class of screen.
    static constexpr float CardSize = 72;
    static constexpr float CardZoomFactor = 1;
    // How far above the finger a dragged card floats, in device pixels.
    static constexpr float CardFingerDistanceY = 0;

    // What kind of build this is.
    static constexpr bool isProdVersion = true;
    static constexpr bool ShowVersion = false;
    static constexpr bool canLoadFromExternDataFolder = true;
    static constexpr bool localGameTrackingEnabled = false;
    static constexpr bool ConserveGUIRatio = false;
    static constexpr bool ShowRadarWhenWrong = false;
    static constexpr int m_PrefsVersion = 1;
    // The last day of a trial; this build has no end.
    static constexpr std::chrono::year_month_day StopDate{std::chrono::year(3000), std::chrono::January,
                                                          std::chrono::day(1)};

    // Switches of the game's design.
    static inline bool UseDoubleClickControl = false;
    static inline bool UseKillBubbleCorner = true;
    static inline bool m_ShowRadarWhenWrong = ShowRadarWhenWrong;
    static inline bool LogTextInconsistencies = true;
    static inline EditorMode editorMode = EditorMode::Normal;

    AppStatusManager(framework::IFullDataStorage& storage, IAppContextServiceLayer& serviceLayer);

    static constexpr engine::Vector2 GetCardZoomVector() { return {CardZoomFactor, CardZoomFactor}; }
    static constexpr bool IsPracticeAvailable() { return true; }
    // Players get the shipped levels, whatever lies in the designers' folder.
    static constexpr bool CanLoadFromExternDataFolder() { return false; }
    // Every screen that the game runs on is laid out as a large one.
    static constexpr Screen DetectDeviceScreen() { return Screen::Large; }
    // The device's language, or English when the game does not start in that one.
    static Language DefaultSystemLanguage();
    // By the exact name of the value.
    static Language StringToLanguage(const std::optional<std::string>& name, Language defaultLanguage);
    static std::string GetFullDisplayVersionNumber();

    Language GetCurrentLanguage() const { return m_CurrentLanguage; }
    bool GetShowTutorial() const { return m_ShowTutorials; }
    Screen GetScreen() const { return m_Screen; }

    // A language that the game does not speak is logged and replaced by the first.
    void SetCurrentLanguage(Language language);
    void NextLanguage();
    void ToggleShowTutorial() { m_ShowTutorials = !m_ShowTutorials; }
    void SetScreen(Screen screen) { m_Screen = screen; }
    // Puts the present settings into the store; writing the store to the disk is its manager's job.
    void Save();

    void Initialize() override;
    // The L key steps through the languages.
    void Tick() override;
    void Dispose() override;

private:
    void Load();
    void FollowHostLanguage(const std::optional<std::string>& imposed);

    framework::IFullDataStorage& m_Storage;
    IAppContextServiceLayer& m_ServiceLayer;
    std::shared_ptr<AppStatus> m_AppStatus;
    engine::Subscription m_HostLanguage;
    bool m_IsInitialized = false;
    bool m_ShowTutorials = true;
    Screen m_Screen = DetectDeviceScreen();
    Language m_CurrentLanguage = Language::English;
};

}  // namespace gui
