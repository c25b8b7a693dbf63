/*
 * Gives tests two metadata records of one field each, one for each of the two profile metadata
 * interfaces, and an inline constant that gives each type its name.
 */
#pragma once

#include <string>

#include "profiles/model/ProfileMetadata.h"

namespace test {

// Follows the child.
struct Hat : framework::StoredRecord<Hat>, profiles::IProfileCloudMetadata {
    std::string colour;
    ENGINE_FIELDS(colour)
};

// Stays on the device.
struct Seat : framework::StoredRecord<Seat>, profiles::IProfileMetadata {
    int row = 0;
    ENGINE_FIELDS(row)
};

inline const framework::StoredType<Hat> storedHat{"Hat", "Tests"};
inline const framework::StoredType<Seat> storedSeat{"Seat", "Tests"};

}  // namespace test
