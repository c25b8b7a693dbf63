/*
 * Supplies the film's settings, with built-in ones as the default, and looks up the format for a
 * screen and the address for a language.
 */
#include "hub/screens/video/VideoSettings.h"

#include <algorithm>
#include <cmath>

#include "framework/settings/SettingsAsset.h"

namespace hub {
namespace {

const framework::SettingsAsset<VideoSettings> asset{
    "ProductVideoSettings", [] {
        return VideoSettings{
            .useEmbeddedVideo = true,
            .settings = {{.name = "4:3", .embeddedVideoPath = "Film/Duzavur.webm", .width = 960, .height = 720}}};
    }};

}  // namespace

VideoSettings VideoSettings::Load() {
    return asset.Load();
}

const VideoSetting* VideoSettings::GetClosestVideoSettingToRatio(float ratio) const {
    const auto distance = [ratio](const VideoSetting& setting) { return std::abs(ratio - setting.Ratio()); };
    // For a ratio of 1.5, 960 by 720 is 0.17 away and 1280 by 720 is 0.28, so the former wins.
    const auto closest = std::ranges::min_element(settings, {}, distance);
    return closest == settings.end() ? nullptr : &*closest;
}

const std::string& VideoSetting::GetURLForLanguageCode(const std::string& countrycode) const {
    // Codes must match exactly: "pt-BR" doesn't find "pt" and gets externalVideoUrl.
    const auto found = std::ranges::find(localizations, countrycode, &VideoLocalization::languageCode);
    return found == localizations.end() ? externalVideoUrl : found->url;
}

}  // namespace hub
