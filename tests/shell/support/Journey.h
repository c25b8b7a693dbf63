#pragma once

#include <optional>
#include <string>

#include "engine/support/TestBench.h"
#include "standin/Server.h"
#include "standin/StandIn.h"

namespace test {

// A host's world in the real program: a finger on the screens, somebody before a browser, and servers on this machine.
// Add the services to `world`, and then Serve.
class Journey {
public:
    explicit Journey(std::string hostName, standin::Setting setting = {.now = std::chrono::system_clock::now})
        : world(std::move(setting)), m_Host(std::move(hostName)) {}

    // `adapt` changes the deployment, if it is given.
    void Serve(const std::function<void(engine::Json& deployment)>& adapt = {});
    // One start of the program on that device, with that person in front of it. Answers what it has printed.
    // Once `server` has gone, there is no network either.
    std::string Run(const std::string& device, const std::string& person, const std::string& script,
                    const std::vector<std::string>& moreOptions = {});

    TestBench bench;
    // What the desktop tells the program: "NAME=value".
    std::vector<std::string> desktop;
    standin::StandIn world;
    std::optional<standin::Server> server;

private:
    std::string m_Host;
};

}  // namespace test
