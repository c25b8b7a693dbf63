#pragma once

#include "engine/scene/Component.h"

namespace accounts {

// Switches its object on or off, by a mode of the app that a derived class knows. It decides once, at its start, and
// again whenever somebody calls Refresh. Of several on one object, all must agree; or one is enough, if the one that
// decides says so.
class ModeComponent : public engine::Component {
public:
    virtual bool ShouldBeActive() const = 0;
    virtual void Refresh();

    bool shouldFulfillAllConditions = true;

protected:
    void Start() override { Refresh(); }
};

}  // namespace accounts
