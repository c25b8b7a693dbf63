#pragma once

#include <string>

#include "engine/tasks/Stream.h"
#include "engine/web/Url.h"

namespace hub {

class TovariFamilyManager;

// Sends what a parent has to say to the relay, which passes it on to the people who make the app.
class SlackMessageSender {
public:
    // Lives no longer than the manager.
    explicit SlackMessageSender(TovariFamilyManager& manager) : m_Manager(manager) {}

    // Answers what the relay has. The only channel is "review". A file goes with it if it has a name.
    engine::Stream<std::string> SendMessage(const engine::FormFields& parameters, const std::string& channelId,
                                            const std::string& fileName = {}, const std::string& bytes = {});

private:
    TovariFamilyManager& m_Manager;
};

}  // namespace hub
