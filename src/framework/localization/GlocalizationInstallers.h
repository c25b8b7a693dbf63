#pragma once

#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/localization/Glocale.h"

// Each of these binds its settings only if the container has none.
namespace framework {

class ILocalizationPlugin;

// Binds the services of the localisation, but no kind of value: that is for the plug-ins.
struct GlocalizationInstaller {
    std::optional<LocaleSettings> localeSettings{};

    void InstallBindings(engine::Container& container) const;
};

// Binds the services, then the plug-ins of its list.
struct GlocalizationScriptableInstaller {
    std::optional<LocaleSettings> settings{};
    std::vector<std::shared_ptr<const ILocalizationPlugin>> plugins{};

    void Install(engine::Container& container) const;
};

// Binds the services, then the plug-ins that are components of its object. For a scene's own installer to call.
class GlocalizationMonoInstaller final : public engine::Component {
public:
    explicit GlocalizationMonoInstaller(std::optional<LocaleSettings> localeSettings = {})
        : m_LocaleSettings(std::move(localeSettings)) {}

    void InstallBindings(engine::Container& container) const;

private:
    std::optional<LocaleSettings> m_LocaleSettings;
};

}  // namespace framework
