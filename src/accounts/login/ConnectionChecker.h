#pragma once

#include <string>

#include "engine/core/Record.h"
#include "engine/tasks/Task.h"

namespace accounts {

class IConnectionChecker {
public:
    virtual ~IConnectionChecker() = default;

    virtual std::string Endpoint() const = 0;
    virtual engine::Task<bool> Ping(engine::CancellationToken cancellationToken) = 0;
};

// Whether the outside world can be reached. Any answer counts, a refusal too.
// Without an address there is nothing to reach, and so no failure.
class ConnectionChecker : public IConnectionChecker {
public:
    struct Settings {
        // What the deployment says under "ConnectionChecker".
        static Settings Load();

        std::string endpoint;
        ENGINE_FIELDS(endpoint)
    };

    explicit ConnectionChecker(const Settings& settings) : m_Settings(settings) {}

    std::string Endpoint() const override { return m_Settings.endpoint; }
    engine::Task<bool> Ping(engine::CancellationToken cancellationToken) override;

private:
    Settings m_Settings;
};

}  // namespace accounts
