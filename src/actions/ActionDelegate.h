#pragma once

#include <functional>
#include <utility>

#include "actions/ActionBase.h"
#include "engine/core/Event.h"

namespace actions {

// The handlers of an action's steps. All of them run, and the last answer counts.
// With no handler, or only failing ones, the answer is false.
class StepEvent {
public:
    void Add(const engine::Owner& owner, std::function<bool()> handler) {
        m_Handlers.Add(owner, [handler = std::move(handler)](bool& goOn) { goOn = handler(); });
    }

    bool operator()() const {
        bool goOn = false;
        m_Handlers(goOn);
        return goOn;
    }

private:
    engine::Event<bool&> m_Handlers;
};

// An action made of its caller's handlers; see Compose.h for the short forms.
// The step handlers run once a step until they answer false, and the step after that raises the end event.
// So with a start handler only it lasts two steps.
template <class Base>
class Delegating : public EndsOneStepLater<Base>, public engine::Owner {
public:
    using EndsOneStepLater<Base>::EndsOneStepLater;

    void StartAction() override {
        StartActionEvent();
        this->m_DoAction = true;
    }
    void EndAction() override { EndActionEvent(); }

    engine::Event<> StartActionEvent;
    StepEvent DoActionEvent;
    engine::Event<> EndActionEvent;

private:
    bool Step() override { return DoActionEvent(); }
};

using ActionDelegate = Delegating<ActionBase>;

}  // namespace actions
