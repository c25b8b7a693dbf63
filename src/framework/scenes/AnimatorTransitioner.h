#pragma once

#include <string>

#include "engine/canvas/Animator.h"
#include "framework/scenes/MonoTransitioner.h"

namespace framework {

// Covers the screen with one clip of an animator, and uncovers it with another. It goes by its own times, not theirs.
// For a host with such a cover; none of ours has one.
class AnimatorTransitioner final : public MonoTransitioner {
public:
    engine::Task<> Intro(engine::CancellationToken token) override { return Play(introTrigger, introDuration, token); }
    engine::Task<> Outro(engine::CancellationToken token) override { return Play(outroTrigger, outroDuration, token); }

    // Left alone, that of its object.
    engine::Ref<engine::Animator> animator;
    std::string introTrigger = "intro";
    std::string outroTrigger = "outro";
    float introDuration = 0.4f;
    float outroDuration = 0.4f;

private:
    engine::Task<> Play(std::string trigger, float seconds, engine::CancellationToken token);
};

}  // namespace framework
