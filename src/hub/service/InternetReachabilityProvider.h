/*
 * Puts the question whether the internet can be reached behind an interface, with an
 * implementation that passes it on to a function.
 */
#pragma once

#include <functional>

namespace hub {

class IInternetReachabilityProvider {
public:
    virtual ~IInternetReachabilityProvider() = default;
    virtual bool IsInternetReachable() const = 0;
};

// Asks its function each time.
class InternetReachabilityProvider : public IInternetReachabilityProvider {
public:
    // The callback must not be empty, or IsInternetReachable throws std::bad_function_call.
    explicit InternetReachabilityProvider(std::function<bool()> callback) : m_Callback(std::move(callback)) {}
    bool IsInternetReachable() const override { return m_Callback(); }

private:
    std::function<bool()> m_Callback;
};

}  // namespace hub
