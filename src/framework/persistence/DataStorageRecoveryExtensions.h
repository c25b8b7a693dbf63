#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "framework/persistence/IFullDataStorage.h"

// Reads that get over a stored value which is null or of another type: they log it and answer a new value.
// The new value is not put into the store; a caller that wants that does it in `onRecovery` or later.
namespace framework {

template <class T>
using OnRecovered = std::function<void(const std::string& key, const std::shared_ptr<T>& replacement)>;

template <class T>
using Activator = std::function<std::shared_ptr<T>()>;

// Never null. A missing key is still a MissingKeyError.
template <class T>
std::shared_ptr<T> GetSafe(
    IFullDataStorage& storage, const std::string& key, const OnRecovered<T>& onRecovery = {},
    const Activator<T>& activator = [] { return std::make_shared<T>(); }) {
    std::string fault = "BugFix: null ";
    try {
        if (auto value = storage.Get<T>(key)) return value;
    } catch (const engine::InvalidCastError&) {
        fault = "BugFix: corrupted ";
    }
    engine::Log::Exception(engine::InvalidOperationError(fault + engine::TypeName(typeid(T))));
    auto replacement = activator();
    if (onRecovery) onRecovery(key, replacement);
    return replacement;
}

// A missing key quietly gives a new value.
template <class T>
std::shared_ptr<T> GetOrCreateSafe(
    IFullDataStorage& storage, const std::string& key, const OnRecovered<T>& onRecovered = {},
    const Activator<T>& activator = [] { return std::make_shared<T>(); }) {
    return storage.HasKey(key) ? GetSafe<T>(storage, key, onRecovered, activator) : activator();
}

template <class T>
struct SafeRead {
    std::shared_ptr<T> value;
    bool asStored = true;
};

// GetSafe that also tells whether the value had to be replaced.
template <class T>
SafeRead<T> TryGetSafe(
    IFullDataStorage& storage, const std::string& key, const OnRecovered<T>& onRecovery = {},
    const Activator<T>& activator = [] { return std::make_shared<T>(); }) {
    SafeRead<T> read;
    const auto noteRecovery = [&](const std::string&, const std::shared_ptr<T>& replacement) {
        read.asStored = false;
        if (onRecovery) onRecovery(key, replacement);
    };
    read.value = GetSafe<T>(storage, key, noteRecovery, activator);
    return read;
}

}  // namespace framework
