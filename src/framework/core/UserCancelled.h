#pragma once

#include <string>

#include "engine/core/Errors.h"

namespace framework {

// The user's own wish to stop. `what` says of what.
class UserCancelled : public engine::OperationCancelled {
public:
    explicit UserCancelled(std::string message) : m_Message(std::move(message)) {}
    const char* what() const noexcept override { return m_Message.c_str(); }

private:
    std::string m_Message;
};

}  // namespace framework
