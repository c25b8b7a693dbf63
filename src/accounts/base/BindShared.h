#pragma once

#include <memory>

#include "engine/container/Container.h"

namespace accounts {

// Binds an object that others own too: the container keeps it alive, but neither starts nor ends it.
template <class T>
engine::Binder<T> BindShared(engine::Container& container, const std::shared_ptr<T>& object) {
    container.BindInstance(std::make_shared<std::shared_ptr<T>>(object));
    return container.BindBorrowed(*object);
}

}  // namespace accounts
