#pragma once

#include "framework/scenes/MonoTransitioner.h"
#include "framework/views/View.h"

namespace framework {

// Covers the screen with a view. It gives each half its full time, whatever becomes of the caller's token.
class ViewTransitioner final : public MonoTransitioner {
public:
    engine::Task<> Intro(engine::CancellationToken) override;
    engine::Task<> Outro(engine::CancellationToken) override;

    // Left alone, the first on or below its object.
    engine::Ref<View> view;
    float introDuration = 0.3f;
    float outroDuration = 0.3f;

private:
    engine::Task<> Play(bool visible, float seconds);
};

}  // namespace framework
