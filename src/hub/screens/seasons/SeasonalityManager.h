#pragma once

#include <optional>
#include <string>

#include "engine/core/Log.h"
#include "engine/core/Record.h"
#include "engine/tasks/Owner.h"
#include "hub/remote/SplitToolService.h"

namespace hub {

struct Season {
    std::string ID;
};

// How the launchpad dresses for a season. Colours are texts such as "#c4dcff", files are addresses.
struct LaunchpadSeason : Season {
    // The key of the remote configuration under which it stands.
    static constexpr char kKey[] = "mobile.kids.launchpad_seasonality";

    // An animation alone makes no season.
    bool IsEmpty() const { return backGroundAnimation.empty() || skyLayerBottomColor.empty(); }

    std::string backGroundAnimation;
    std::string skyLayerTopColor;
    std::string skyLayerBottomColor;
    std::string seaLayerColor;
    std::string audioFile;
    std::string appIcon;

    void Fields(engine::FieldList& field) {
        field("ID", ID);
        field("background_animation", backGroundAnimation);
        field("sky_layer_top_color", skyLayerTopColor);
        field("sky_layer_bottom_color", skyLayerBottomColor);
        field("sea_layer_color", seaLayerColor);
        field("audio_file", audioFile);
        field("app_icon", appIcon);
    }
};

// The season that the remote configuration has just now; the program keeps no calendar of its own.
class SeasonalityManager : public engine::Owner {
public:
    // It must outlive this.
    explicit SeasonalityManager(SplitToolService& service) : splitToolService(service) {}
    ~SeasonalityManager() { End(); }

    // None without a season. Why is only a line in the log: as shipped there is no server, and so never one.
    template <class T>
    engine::Task<std::optional<T>> FetchSeason(std::string key) {
        const framework::Result<T> season = co_await splitToolService.Get<T>(std::move(key), true);
        co_return season.Match([](const T& found) { return std::optional(found); },
                               [](const std::exception_ptr& error) {
                                   const auto* const known = engine::ErrorAs<std::exception>(error);
                                   engine::Log::Info(known ? known->what() : "There is no season");
                                   return std::optional<T>();
                               });
    }

private:
    SplitToolService& splitToolService;
};

}  // namespace hub
