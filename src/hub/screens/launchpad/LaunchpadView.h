#pragma once

#include <string>

#include "framework/views/View.h"
#include "hub/screens/launchpad/LaunchpadAppReel.h"
#include "hub/screens/launchpad/LaunchpadLearnMore.h"

namespace engine {
class ScrollView;
}

namespace hub {

class ProfileSheetBehaviour;

// The hub's home: the reel of apps with one button for the app in the middle, and under it a drawer that tells more.
// It does nothing before Initalize.
class LaunchpadView : public framework::View {
public:
    engine::ui::Node Tree() override;

    void Initalize(LaunchpadAppReel::Apps items);
    // Stops the drawer where it is.
    void KillAnimation() { drawerAnim.Stop(); }

    // Both carry the app's id.
    engine::Event<const std::string&> OnPlay;
    engine::Event<const std::string&> OnDownload;
    engine::Event<> OnProfileSelected;

private:
    void Update() override;
    void UpdateButtons();

    void OnProfileButtonClicked();
    static void OnGoToSettings();
    void OpenLearnMoreDrawer(const LaunchpadAppItem& app);
    void OnCloseLearnMore();
    void OnScrollRectMoved(engine::Vector2 position);
    // How far it is open: from 0, the home, to 1 at that height.
    void ShowDrawer(float t, float height);
    void SetDrawerTouchable(bool touchable);

    engine::Ref<engine::SceneObject> playButton;
    engine::Ref<engine::SceneObject> downloadButton;
    engine::Ref<LaunchpadAppReel> appReel;
    engine::Ref<LaunchpadLearnMore> learnMore;
    engine::Ref<engine::CanvasGroup> homeCanvasGroup;
    engine::Ref<engine::CanvasGroup> homeButtonGroup;
    engine::Ref<engine::CanvasGroup> learnMoreButtonGroup;
    engine::Ref<engine::ScrollView> verticalScrollRect;
    engine::Ref<ProfileSheetBehaviour> profileSheet;
    engine::Tween drawerAnim;
    std::string closestAppBundleId;
    bool initalized = false;
    // From the end of the drawer's opening to the end of its closing.
    bool learnMoreAnimationFinished = false;
};

}  // namespace hub
