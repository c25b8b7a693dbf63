#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/core/Event.h"
#include "engine/tasks/Task.h"

namespace gui {

// The hosts that the game can run in: the school's account services, the family hub, or none.
enum class ServiceLayer { Corvane, Tovari, Default };

// The one place where the game asks what its host allows.
// The composition root binds the layer of the host that is there.
class IAppContextServiceLayer {
public:
    // Takes the name of a `Language`, or none when the host imposes no language.
    using LanguageHandler = std::function<void(const std::optional<std::string>&)>;

    virtual ~IAppContextServiceLayer() = default;

    virtual ServiceLayer Type() const = 0;
    virtual bool CanShowRateAppDialog() const = 0;
    virtual bool CanShowParentArea() const = 0;
    virtual bool UsesExternalProfile() const = 0;
    virtual bool CanShowAppsHub() const = 0;
    virtual bool CanShowOptionsMenu() const = 0;
    virtual bool CanShowQuitButton() const = 0;
    virtual bool CanUseDiplomaFeature() const = 0;

    virtual void GoToParentArea() = 0;
    // Ends when the host's dialog is done.
    virtual engine::Task<> RequestRateApp() = 0;
    // Calls the handler now, and whenever the host's choice changes while the subscription is kept.
    virtual engine::Subscription SetupLanguage(LanguageHandler handler) = 0;
};

// The host's layer for code that no container made. Null while the app's container does not run.
struct AppContextLayerHelper {
    static inline IAppContextServiceLayer* implementation = nullptr;
};

}  // namespace gui
