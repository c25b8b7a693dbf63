#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Task.h"

namespace framework {

// Something on a canvas that is shown and hidden.
class IView {
public:
    virtual ~IView() = default;

    // From the call on, however long the animation takes.
    virtual bool Visible() const = 0;
    // Raised for a real change only, before anything moves.
    virtual engine::Event<IView&>& OnVisibleChange() = 0;

    // Switches the object on and plays the animation from its beginning, also for the value that it has already.
    virtual void SetVisible(bool visible) = 0;
    // Ends with the animation. It stops none that is playing, and does not switch the object on.
    virtual engine::Task<> SetVisibleAsync(bool visible) = 0;
};

// A view's way of appearing and disappearing, as a component of its object.
class IViewHandler {
public:
    virtual ~IViewHandler() = default;
    virtual engine::Routine SetVisibleAnimation(bool visible) = 0;
};

// A component of a view's object that can look shown or hidden at once.
class IViewInitializer {
public:
    virtual ~IViewInitializer() = default;
    virtual void Initialize(bool visible) = 0;
};

// It counts if it is enabled when its view starts. The view steps its routine once a frame, whatever that yields.
class ViewHandler : public engine::Component, public IViewHandler {};

}  // namespace framework
