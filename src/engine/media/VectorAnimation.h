#pragma once

#include <memory>
#include <string>

#include "engine/media/IFrameSource.h"

namespace engine {

// An animation in the JSON of the Lottie format. It is sharp at every size.
// Anything else is a FormatError, and so is a file that is too large to be drawn in time.
std::unique_ptr<IFrameSource> ReadVectorAnimation(const std::string& json);

}  // namespace engine
