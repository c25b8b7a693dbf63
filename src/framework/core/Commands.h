#pragma once

#include <functional>
#include <string>

#include "engine/core/Log.h"
#include "engine/scene/Scenes.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

namespace framework {

// Hears how far some work has come, from 0 to 1. May be empty.
using Progress = std::function<void(float fraction)>;

// A piece of behaviour that differs from host to host, and so is plugged into a settings record.
class ICommand {
public:
    virtual ~ICommand() = default;
    virtual engine::Task<> Execute(engine::CancellationToken token, Progress progress) = 0;
};

// Writes one line to the log, cancelled or not. A stand-in where a host has nothing to do.
class DebugLogCommand : public ICommand {
public:
    explicit DebugLogCommand(std::string message, engine::LogType logType = engine::LogType::Log)
        : m_Message(std::move(message)), m_LogType(logType) {}

    engine::Task<> Execute(engine::CancellationToken token, Progress progress) override;

private:
    std::string m_Message;
    engine::LogType m_LogType;
};

// Loads a scene in the next frame, unless it is cancelled before. The scene finds its parent by itself.
class LoadSceneCommand : public ICommand {
public:
    LoadSceneCommand(std::string scene, engine::LoadSceneMode mode) : m_Scene(std::move(scene)), m_Mode(mode) {}

    engine::Task<> Execute(engine::CancellationToken token, Progress progress) override;

private:
    std::string m_Scene;
    engine::LoadSceneMode m_Mode;
};

}  // namespace framework
