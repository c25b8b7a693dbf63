#pragma once

#include <string>

#include "hub/core/ScreenController.h"
#include "hub/screens/video/VideoScreenView.h"
#include "hub/screens/video/VideoSettings.h"

namespace hub {

// Shows the film about the product, in the format that suits the screen best and with subtitles in the language of the
// interface. It completes when the film is over or skipped, and at once when there is none.
class VideoScreenViewController : public ScreenControllerOf<VideoScreenView> {
public:
    using ScreenController::Launch;

    void Complete(ScreenCompletionPtr completeStatus = {}) override;

private:
    void Launch(const ScreenLaunchDataPtr& screenLaunchData) override;
    void OnDestroy() override;

    void LoadSubtitles();
    void Play();
    void OnVideoComplete(engine::VideoPlayer& source);
    void OnVideoError(const std::string& message);
    void LetScreenSleep();

    VideoSetting settingForCurrentScreen;
    VideoSettings productVideoSettings;
    engine::Subscriptions m_Listening;
    bool m_KeepsAwake = false;
};

}  // namespace hub
