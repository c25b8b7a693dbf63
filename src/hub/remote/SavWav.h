#pragma once

#include <string>

#include "engine/audio/SampledSound.h"
#include "engine/tasks/Task.h"

// Writes sounds as WAVE files of plain samples, 16 bits each.
namespace hub::SavWav {

inline constexpr int HEADER_SIZE = 44;

// Under the folder of the saved data; ".wav" is added where it is missing. The path then holds the whole file, or what
// it held before. Answers true, or fails with an IOError. No frame waits for it.
engine::Task<bool> Save(std::string filename, engine::SampledSound clip);

// The steps of that. The file begins with room for its header.
std::string CreateEmpty();
void ConvertAndWrite(std::string& file, const engine::SampledSound& clip);
void WriteHeader(std::string& file, const engine::SampledSound& clip);

}  // namespace hub::SavWav
