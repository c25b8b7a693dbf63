#include "framework/core/Commands.h"

#include "engine/tasks/Waits.h"
#include "framework/scenes/SceneContext.h"

namespace framework {

using namespace engine;

namespace {

// No member, because the command may belong to a scene that the load replaces.
Task<> LoadInNextFrame(std::string scene, LoadSceneMode mode, CancellationToken token, Progress progress) {
    if (progress) progress(0);
    co_await NextFrame(token);
    SceneContext::LoadScene(scene, mode, {});
    token.ThrowIfCancelled();
    if (progress) progress(1);
}

}  // namespace

Task<> DebugLogCommand::Execute(CancellationToken, Progress) {
    Log::Write({m_LogType, m_Message, {}});
    return CompletedTask();
}

Task<> LoadSceneCommand::Execute(CancellationToken token, Progress progress) {
    return LoadInNextFrame(m_Scene, m_Mode, std::move(token), std::move(progress));
}

}  // namespace framework
