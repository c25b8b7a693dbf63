/*
 * Takes "-executeMethod" anywhere in the command line as the sign that a script started the
 * program.
 */
#include "leveltools/testers/QuitBatchModeUtility.h"

#include "engine/app/Application.h"
#include "engine/app/CommandLine.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"

namespace leveltools {

using namespace engine;

bool QuitBatchModeUtility::IsRunningInBatchMode() {
    Log::Info("CommandLine: " + CommandLine::Text());
    return Contains(CommandLine::Text(), "-executeMethod");
}

void QuitBatchModeUtility::quit(int exitCode) {
    // Without a script this simply returns, so the caller must be ready to go on.
    if (!IsRunningInBatchMode()) return;
    Log::Info("Application.Quit");
    Application::QuitWith(exitCode);
}

}  // namespace leveltools
