#pragma once

#include <string>

#include "engine/core/Record.h"
#include "framework/core/Commands.h"

// The general commands as records, for a settings asset whose deployment may change what they say or load.
namespace framework {

using CommandScriptableObject = ICommand;

struct DebugLogCommandScriptableObject : CommandScriptableObject {
    engine::Task<> Execute(engine::CancellationToken token, Progress progress) override {
        return DebugLogCommand(message, logType).Execute(std::move(token), std::move(progress));
    }

    engine::LogType logType = engine::LogType::Log;
    std::string message;
    ENGINE_FIELDS(logType, message)
};

struct LoadSceneCommandScriptableObject : CommandScriptableObject {
    engine::Task<> Execute(engine::CancellationToken token, Progress progress) override {
        return LoadSceneCommand(sceneName, parameters).Execute(std::move(token), std::move(progress));
    }

    std::string sceneName;
    engine::LoadSceneMode parameters = engine::LoadSceneMode::Single;
    ENGINE_FIELDS(sceneName, parameters)
};

}  // namespace framework
