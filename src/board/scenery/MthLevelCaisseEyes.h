#pragma once

namespace board {

// Lets whoever lives in the box look out now and then: first after 18 or 19 seconds, then every 13 to 16.
// Only a box that is drawn as a picture has eyes.
class MthLevelCaisseEyes {
public:
    // At the start of a level.
    static void StartEyes();
    static void FixedUpdate();

private:
    static void RepeatEyes();
};

}  // namespace board
