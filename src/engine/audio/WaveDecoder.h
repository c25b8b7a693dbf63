#pragma once

#include <string_view>

#include "engine/audio/SampledSound.h"

namespace engine {

// The sound in a WAVE file, whatever kind of samples it holds. What is no such file is a FormatError.
SampledSound DecodeWave(std::string_view bytes);

}  // namespace engine
