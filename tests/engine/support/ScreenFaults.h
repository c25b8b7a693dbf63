#pragma once

#include <string>
#include <vector>

namespace test {

// What is wrong with the canvases as they stand, one line a fault, each beginning with the object's path:
// - a text that is cut off, broken inside a word, still a key, or has a letter that no font has;
// - two controls that overlap, unless one holds the other;
// - a control that is too small for a finger, or lies outside the screen or its clip where no scrolling brings it in.
// What a backdrop or a sheet covers is passed over, and so is a control that is marked as a surface.
std::vector<std::string> FindScreenFaults();

}  // namespace test
