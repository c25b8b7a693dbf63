#pragma once

#include <memory>

namespace framework {

// A service whose whole state is one value of a store.
template <class State>
class IStateable {
public:
    virtual ~IStateable() = default;

    virtual void SetState(std::shared_ptr<State> state) = 0;
    virtual std::shared_ptr<State> GetState() = 0;
};

}  // namespace framework
