#pragma once

#include <string>
#include <vector>

#include "engine/core/Record.h"

namespace hub {

struct VideoLocalization {
    const std::string& LanguageCode() const { return languageCode; }
    const std::string& Url() const { return url; }

    std::string languageCode;
    std::string url;
    ENGINE_FIELDS(languageCode, url)
};

// One format of a film: another shape for another screen.
struct VideoSetting {
    // Width over height; 0 without a height.
    float Ratio() const { return height == 0 ? 0 : static_cast<float>(width) / static_cast<float>(height); }
    // That of the default language, where this one has none of its own.
    const std::string& GetURLForLanguageCode(const std::string& countrycode) const;

    std::string name;
    std::string externalVideoUrl;
    // Under the resources.
    std::string embeddedVideoPath;
    int width = 0;
    int height = 0;
    std::vector<VideoLocalization> localizations;
    ENGINE_FIELDS(name, externalVideoUrl, embeddedVideoPath, width, height, localizations)
};

// The film about the product. A deployment can put another one in its place.
struct VideoSettings {
    // Ours, a fresh copy each time.
    static VideoSettings Load();

    // The first of those that are nearest to that shape; none without any format.
    const VideoSetting* GetClosestVideoSettingToRatio(float ratio) const;

    // Plays the file that is shipped, not the one on the web.
    bool useEmbeddedVideo = false;
    std::vector<VideoSetting> settings;
    // Lists the subtitles. Without it there are none.
    std::string httpLiveStreamingLink;
    ENGINE_FIELDS(useEmbeddedVideo, settings, httpLiveStreamingLink)
};

}  // namespace hub
