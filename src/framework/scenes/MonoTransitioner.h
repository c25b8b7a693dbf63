#pragma once

#include <memory>

#include "engine/container/Container.h"
#include "engine/scene/Component.h"
#include "framework/scenes/ITransitioner.h"

namespace framework {

// A cover that is a component. An intro or outro that is playing when it is destroyed ends as cancelled.
class MonoTransitioner : public engine::Component, public ITransitioner {
public:
    // For a transition that may outlive the component: from then on it has nothing to play.
    virtual std::shared_ptr<ITransitioner> Share();

    void Dispose() override {}
    // For trying a cover out.
    void IntroTest() { Intro({}); }
    void OutroTest() { Outro({}); }
};

// Makes a component the cover of its scene's container.
template <std::derived_from<MonoTransitioner> Transitioner>
struct TransitionerMonoInstaller {
    Transitioner& monoTransitioner;

    void InstallBindings(engine::Container& container) const {
        container.BindBorrowed(monoTransitioner);
        container.BindInstance(monoTransitioner.Share());
    }
};

}  // namespace framework
