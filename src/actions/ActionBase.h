#pragma once

#include <memory>
#include <utility>

namespace actions {

// Something that happens over time: an animation, a sound, a scripted step.
// It is started once, stepped until it answers false, and drawn once a frame meanwhile.
// Nobody calls EndAction for it: an action that finishes does its own closing work.
class ActionBase {
public:
    ActionBase() = default;
    ActionBase(const ActionBase&) = delete;
    ActionBase& operator=(const ActionBase&) = delete;
    virtual ~ActionBase() = default;

    virtual void StartAction() {}
    // One step. Answers whether the action is still running.
    virtual bool DoAction() { return true; }
    // Draws. In a series or a parallel group a false answer ends the action just as DoAction's does.
    virtual bool OnGUI() { return true; }
    virtual void EndAction() {}
    // Jumps to the final state, for the actions that have one.
    virtual void ToTheEnd() {}
};

using ActionPtr = std::shared_ptr<ActionBase>;

template <class Action, class... Args>
std::shared_ptr<Action> Make(Args&&... args) {
    return std::make_shared<Action>(std::forward<Args>(args)...);
}

// The shape of an action that does its work in Step and closes in the step after the last one,
// so that the final pose is drawn once before EndAction takes it away.
// Clearing m_DoAction from outside stops it in the same orderly way.
template <class Base = ActionBase>
class EndsOneStepLater : public Base {
public:
    using Base::Base;

    bool DoAction() override {
        if (!m_DoAction) {
            this->EndAction();
            return false;
        }
        m_DoAction = Step();
        return true;
    }

    bool m_DoAction = true;

protected:
    // Answers whether there is more to do.
    virtual bool Step() = 0;
};

}  // namespace actions
