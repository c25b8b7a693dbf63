#pragma once

#include <string>

#include "engine/support/TestBench.h"
#include "engine/support/Thrown.h"
#include "profiles/cloud/ICloudStorageService.h"

namespace test {

// The status with which the cloud refuses this call.
template <class T>
int RefusalOf(TestBench& bench, engine::Task<T> call) {
    return ToNumber(Thrown<profiles::CloudStorageBackendException>([&] { bench.Await(call); }).StatusCode());
}

// Takes a new file through its whole life, and expects what the synchronisers rely on in any cloud.
void ExpectTheCloudContract(TestBench& bench, profiles::ICloudStorageService& cloud, const std::string& path);

}  // namespace test
