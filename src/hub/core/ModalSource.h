#pragma once

#include <string>

#include "engine/core/Strings.h"

namespace hub {

// Who has a modal screen of the hub open. It is only compared and named in the log.
struct ModalSource {
    template <class T>
    ModalSource(const T* source) : object(source), name(engine::TypeName(typeid(*source))) {}

    bool operator==(const ModalSource& other) const { return object == other.object; }

    const void* object;
    std::string name;
};

}  // namespace hub
