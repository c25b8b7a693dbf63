/*
 * Keeps a list of the sources that have a modal open, and awaits one command before the first
 * joins and another once none is left. With A and B, showing A runs the first command, showing B
 * and closing A run nothing, and closing B runs the second.
 */
#include "hub/core/UICompatibilityManager.h"

#include "engine/core/Log.h"

namespace hub {
namespace {

using namespace engine;

// The colour is for whoever reads the log in a console that shows it.
void LogInColor(std::string_view hexadecimal, const std::string& message) {
    Log::Info(fmt::format("<color=#{}>{}</color>", hexadecimal, message));
}

}  // namespace

Task<> UICompatibilityManager::ShowUIModal(ModalSource source, CancellationToken token, framework::Progress progress) {
    if (std::ranges::find(m_Sources, source) == m_Sources.end()) {
        if (m_Sources.empty() && m_BeforeShowUIModalCommand) {
            // The source joins only after this wait, so a retry after a failure finds the list
            // still empty and runs the command again.
            co_await m_BeforeShowUIModalCommand->Execute(token, progress);
        }
        m_Sources.push_back(source);
        LogInColor("00FF00", "Added source: " + source.name);
    }
    LogInColor("00FFFF", fmt::format("ShowUIModal sources: {}", m_Sources.size()));
}

Task<> UICompatibilityManager::CloseUIModal(ModalSource source, CancellationToken token, framework::Progress progress) {
    if (const auto found = std::ranges::find(m_Sources, source); found != m_Sources.end()) {
        m_Sources.erase(found);
        LogInColor("FF0000", "Removed source: " + source.name);
    }
    // The source has left already, so a failing command doesn't bring it back.
    if (m_Sources.empty() && m_AfterClosingUIModalCommand) {
        co_await m_AfterClosingUIModalCommand->Execute(token, progress);
    }
    LogInColor("FF00FF", fmt::format("CloseUIModal sources: {}", m_Sources.size()));
}

}  // namespace hub
