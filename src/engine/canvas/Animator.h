#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/core/Interpolation.h"
#include "engine/scene/Component.h"

namespace engine {

struct AnimationClip {
    float seconds = 0;
    // Shows the clip at an eased share of its length on the animator's object.
    std::function<void(SceneObject&, float)> pose{};
    Easing easing = Easing::Linear;
    // It starts again and again; as a bool's clip while that is true, and then it goes back to its start.
    bool loops = false;
    // It plays whenever the animator is switched on.
    bool playsByItself = false;
    // At its end, and with a bool also back at its start. Not when it is cut short.
    std::function<void()> onEnd{};
};

// A table of named clips, any number of which may play at once. They stand still while it is switched off.
// A name that no clip has is harmless; its value is still kept.
class Animator : public Component {
public:
    bool GetBool(std::string_view name) const { return GetInteger(name) != 0; }
    int GetInteger(std::string_view name) const;
    bool IsPlaying(std::string_view name) const;
    // 0 for an unknown name.
    float LengthOf(std::string_view name) const;
    // Until all that play have ended, loops aside.
    float RemainingSeconds() const;

    void Add(std::string name, AnimationClip clip);
    // Plays the clip from its start.
    void SetTrigger(std::string_view name);
    // Runs the clip to its end, or back to its start, from where it stands.
    void SetBool(std::string_view name, bool value);
    // The same without the way there.
    void JumpToBool(std::string_view name, bool value);
    // ("emote", 2) plays "emote.2" in place of the last number's clip.
    void SetInteger(std::string_view name, int value);
    // All stay where they are.
    void Stop();

protected:
    void OnEnable() override;
    void Update() override;

private:
    struct Track {
        AnimationClip clip;
        float done = 0;
        // 1 forwards, -1 backwards, 0 at rest.
        float direction = 0;
    };

    const Track* Find(std::string_view name) const;
    Track* Find(std::string_view name);
    void Show(Track& track, float done, float direction);

    std::map<std::string, Track, std::less<>> m_Tracks;
    std::map<std::string, int, std::less<>> m_Values;
};

}  // namespace engine
