#pragma once

#include <string>

#include "engine/core/Record.h"

namespace framework {

// Names a picture or a sound in a settings record without loading it. T is what has a `Load(path)`. For settings that
// list many; ours have none.
template <class T>
struct WeakObjectReference {
    // None when there is no such resource.
    const T* Resource() const { return T::Load(resourcePath); }

    std::string path;  // Where its source lies, for those who edit it.
    std::string resourcePath;
    ENGINE_FIELDS(path, resourcePath)
};

}  // namespace framework
