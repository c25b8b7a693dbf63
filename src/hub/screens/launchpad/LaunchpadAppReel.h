#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/canvas/PointerArea.h"
#include "hub/screens/launchpad/LaunchpadAppElement.h"

namespace hub {

// An endless row of the family's apps, of which one comes to rest in the middle: by a drag, a flick or the arrow keys.
// It has three elements, and a fourth on the side that it moves to. Nothing moves before Initalize.
class LaunchpadAppReel : public engine::Component {
public:
    using Apps = std::vector<LaunchpadAppItem>;

    engine::ui::Node Tree();

    const LaunchpadAppItem& GetClosestApp() const;
    // Whether the app of that id is installed.
    bool GetAppState(const std::string& platformUri) const { return appsState.at(platformUri); }

    // At least one app, and each id only once. It begins with the running app, if that is among them.
    void Initalize(Apps items);
    // To the previous and to the next app, unless it moves already.
    void Left() { Move(1); }
    void Right() { Move(-1); }
    // Where the neighbour of the app with that index stands on the reel.
    float SideIslandPos(int index, bool isLeftSide) const;
    // Fast at first, for `t` from 0 to 1.
    static float OutQuad(float from, float to, float t) { return from - (to - from) * t * (t - 2); }
    // Of `buttonGroup`, and of the learn-more button in the middle.
    void SetLaunchButtonAlpha(float alpha);
    void SetButtonAlpha(float alpha);

    // With the app's id.
    engine::Event<const std::string&> OnLearnMore;
    // Fades out while no app stands in the middle.
    engine::Ref<engine::CanvasGroup> buttonGroup;

private:
    using Element = engine::Ref<LaunchpadAppElement>;

    // In seconds.
    static constexpr float SWIPE_DURATION = 0.3f;
    static constexpr float TRANSITION_DURATION = 0.3f;
    // In canvas units.
    static constexpr float MIN_SWIPE_DISTANCE = 1;

    void Update() override;

    void TakeKeys();
    void OnDragStart(const engine::PointerData& pointer);
    void OnDrag(const engine::PointerData& pointer);
    void OnDragEnd(const engine::PointerData& pointer);
    float XOf(engine::Vector2 pointer) const;

    // 1 is the side of the previous app, at the left, and -1 that of the next one.
    void Move(int side);
    bool FollowReel();
    Element& ItemOn(int side) { return side > 0 ? leftItem : rightItem; }

    void Respace();
    float ReelX() const { return reel->Offset().x; }
    void SetReelX(float x) { reel->SetOffset({x, 0}); }
    // How far it has left the current app behind, in widths of an app.
    float Offset() const;
    const LaunchpadAppItem& AppAt(int index) const;
    Element SpawnApp(int index);
    void RefreshAppStates();

    engine::Ref<engine::CanvasRect> reel;
    Apps apps;
    std::map<std::string, bool> appsState;
    int currentIndex = 0;
    bool initalized = false;
    Element currentApp;
    // While the reel is on its way, the one that it moves to.
    Element to;
    Element leftItem;
    Element rightItem;
    engine::Tween transition;
    int transitionDirection = 0;
    float dragStartTime = 0;
    // Where the finger was last.
    float m_Finger = 0;
    // Between two apps, for that shape of the screen.
    float m_Spacing = 0;
    std::optional<engine::Shape> m_Shape;
};

}  // namespace hub
