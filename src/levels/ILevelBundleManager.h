#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Event.h"

namespace levels {

// Names the bundle of levels that is in use, and reads its files.
// Practice is laid over the current bundle for a while: it changes the effective bundle, but raises no event.
class ILevelBundleManager {
public:
    virtual ~ILevelBundleManager() = default;

    // With the key of the bundle that has become current.
    virtual engine::Event<const std::string&>& OnLevelBundleChange() = 0;

    virtual std::vector<std::string> GetLevelBundleKeys() const = 0;
    // The effective bundle's.
    virtual std::string GetCurrentLevelBundleKey() const = 0;
    // Whether the current bundle itself is the practice one, whatever is laid over it.
    virtual bool IsPractice() const = 0;
    // Both read from the effective bundle and raise an error for a missing file.
    virtual std::string LoadChapterBankData() const = 0;
    virtual std::string ReadChapterText(std::string_view fileName) const = 0;

    // For a key that was saved: an unknown one, and practice, give the default bundle.
    virtual void SetLevelBundleOrDefault(std::string_view key) = 0;
    // Makes the bundle after the effective one current, and answers its key.
    virtual std::string NextLevelBundle() = 0;
    virtual void SwitchToPractice() = 0;
    virtual void SwitchToDefault() = 0;
};

}  // namespace levels
