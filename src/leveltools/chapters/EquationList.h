#pragma once

#include <filesystem>

namespace leveltools {

// Writes the equation, deck and best solution of every level of the game into one text, to be read by people.
// A file that is no chapter is passed over. Answers where the text is.
std::filesystem::path GenerateFileEquationListe();

}  // namespace leveltools
