#pragma once

#include <optional>
#include <string>

#include "engine/imgui/GUIStyle.h"
#include "engine/scene/Component.h"

namespace hub {

class TovariFamilyManager;

// Shows testers who is logged in, and where, over every screen. The first one outlives all scenes, and later ones go by
// themselves. It is unseen until a link with "QA=" switches it on, and then stays.
class QAGUI : public engine::Component {
public:
    // Whether there is one.
    static bool Exists();
    static bool Active();
    static void SetActive(bool active);

private:
    void Start() override;
    void Update() override;
    void OnGUI() override;

    std::optional<engine::GUIStyle> style;
    std::string text;
    engine::Ref<TovariFamilyManager> manager;
};

}  // namespace hub
