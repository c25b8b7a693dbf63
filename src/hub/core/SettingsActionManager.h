#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/tasks/Subject.h"
#include "framework/core/Result.h"
#include "profiles/model/Profile.h"

namespace hub {

class ProjectLocaleFilter;
class TovariFamilyManager;

// Which language the parent has chosen, as a code such as "pt-BR", and whether that is only the device's own.
struct LocaleState {
    bool usingDefault = true;
    std::string locale;
};

// Keeps the language that a parent has chosen from one start to the next, and tells the game of it. It also holds what
// the game does to begin anew with a child. It offers and knows no language before Initialize.
class SettingsActionManager : public engine::Owner {
public:
    using ResetOutcome = framework::Result<int>;
    using ResetGameProgress = std::function<engine::Task<ResetOutcome>(profiles::ProfilePtr)>;

    static constexpr char savedLocaleKey[] = "saved-locale";

    // The manager must outlive it, and have its texts.
    explicit SettingsActionManager(TovariFamilyManager& manager) : m_Manager(manager) {}
    ~SettingsActionManager() { End(); }

    const LocaleState& CurrentLocaleState() const { return m_LocaleState.Get(); }
    // The present state at once, and then each choice, also the same one again.
    engine::Stream<LocaleState> LocaleStateObservable() const { return m_LocaleState; }
    // None when the device speaks no language of the hub.
    std::optional<std::string> GetDeviceLocale() const;
    bool HasResetProgressAction() const { return m_OnResetGameProgress != nullptr; }

    // Offers what the filter lets through, or everything without one. A second time is an error in the log.
    void Initialize(const ProjectLocaleFilter* filter);
    // By default it is chosen anew at every start, for the device of that day.
    void ChangeLocale(bool usingDefault, std::string locale);
    void SetOnResetGameProgressAction(ResetGameProgress action) { m_OnResetGameProgress = std::move(action); }
    void RemoveOnResetGameProgressAction() { m_OnResetGameProgress = nullptr; }
    engine::Task<ResetOutcome> InvokeResetGameProgress(profiles::ProfilePtr profileForAction);

private:
    TovariFamilyManager& m_Manager;
    ResetGameProgress m_OnResetGameProgress;
    engine::Watched<LocaleState> m_LocaleState;
    bool m_Initialized = false;
};

}  // namespace hub
