#include "hub/remote/SplitToolService.h"

namespace hub {

using namespace engine;

// Nobody fetches an answer yet.
Task<SplitToolService::Value> SplitToolService::Read(std::string key, bool) {
    return FailedTask<Value>(MissingKeyError("Value not found: " + key));
}

}  // namespace hub
