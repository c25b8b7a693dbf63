#pragma once

#include "engine/core/Log.h"

namespace framework {

// A place where log messages are kept.
class ILogAppender {
public:
    virtual ~ILogAppender() = default;
    virtual void Log(const engine::LogEntry& entry) = 0;
};

}  // namespace framework
