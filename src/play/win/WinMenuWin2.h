#pragma once

#include <optional>

#include "actions/Stopwatch.h"
#include "play/win/PopupPictures.h"
#include "play/win/WinMenuBase.h"

namespace play {

// The win popup of the second edition: three places for stars and the button that goes on, by themselves from Open.
// A picture takes the place of the box once that has eaten, under a word on how the level went. When the level brings a
// new move, rays turn behind the avatar's announcement of it.
class WinMenuWin2 : public WinMenuBase {
public:
    // Its pictures join the active scene.
    WinMenuWin2();

    bool HasFinished() const override;

    void Open(int nextLevel, bool levelChanged) override;
    void Close() override;
    void OnGUI() override;
    void OnDestroy() override;
    void ActivateMenuDisplay() override;

    // How wide the widest of the popup's three messages is in the font that is in use, in device pixels.
    static float MeasureThreeMessages();
    // The largest size of the title font at which all three fit over the picture, so that none looks louder.
    static int FindGoodSkinForMessage();

private:
    void DrawMessage();
    engine::Rect MessagePlace();
    void AnnounceNewPower(float elapsed);

    PopupPictures m_Pictures;
    actions::Stopwatch m_SinceOpen;
    std::optional<actions::Stopwatch> m_SinceMeal;
    std::optional<int> m_MessageSize;
    bool m_IsNewPowerUnlocked = false;
    bool m_IsTextDisplayed = false;
};

}  // namespace play
