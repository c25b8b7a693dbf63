#include "framework/core/Commands.h"

#include "engine/tasks/Waits.h"
#include "framework/scenes/SceneContext.h"

namespace framework {

using namespace engine;

Task<> DebugLogCommand::Execute(CancellationToken, Progress) {
    Log::Write({m_LogType, m_Message, {}});
    co_return;
}

Task<> LoadSceneCommand::Execute(CancellationToken token, Progress progress) {
    // Copies, because the command may belong to a scene that the load replaces.
    const std::string scene = m_Scene;
    const LoadSceneMode mode = m_Mode;
    if (progress) progress(0);
    co_await NextFrame(token);
    SceneContext::LoadScene(scene, mode, {});
    token.ThrowIfCancelled();
    if (progress) progress(1);
}

}  // namespace framework
