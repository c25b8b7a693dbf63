#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace hub {

class TovariFamilyManager;

// Reports how long the program was in front, each time that it loses the focus: to the analytics, and to the family's
// other apps for the child who is chosen. It belongs on the manager's object, and elsewhere does nothing.
class GameTimeTracker : public engine::Component {
public:
    // Ends when the family service has answered. While nobody is logged in or chosen, it sends nothing.
    engine::Task<> PostGameTime();
    // Waits until there is a child to ask about.
    engine::Task<> GetLearningPathInfo();

private:
    void Start() override;
    void OnApplicationFocus(bool hasFocus);
    int ElapsedSeconds() const;

    engine::Ref<TovariFamilyManager> m_Manager;
    float m_StartTime = 0;
};

}  // namespace hub
