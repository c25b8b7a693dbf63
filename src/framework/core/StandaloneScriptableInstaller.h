#pragma once

#include <string>

#include "engine/container/Container.h"
#include "engine/core/Errors.h"
#include "engine/core/Strings.h"

namespace framework {

// An installer as a setting: hosts exchange it to get other services. It changes nothing in itself, so one that is
// installed twice binds the same both times.
class IInstaller {
public:
    virtual ~IInstaller() = default;
    virtual void InstallBindings(engine::Container& container) const = 0;
};

// An installer that promises one service. Whoever needs that service calls Install, which holds it to its word.
template <class T>
class StandaloneScriptableInstaller : public IInstaller {
public:
    virtual engine::TypeId GetComponentType() const { return engine::TypeOf<T>(); }

    // An installer that binds no T is an InvalidOperationError.
    virtual void Install(engine::Container& container) const {
        InstallBindings(container);
        if (container.Has<T>()) return;
        throw engine::InvalidOperationError(engine::TypeName(typeid(*this)) + " does not bind a type " +
                                            std::string(*GetComponentType()));
    }
};

}  // namespace framework
