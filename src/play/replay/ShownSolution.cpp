/*
 * Switches to the reference screen, loads a recording for it and lends the reader a copy at each
 * StartReplay, so that its own survives a restart. The way back always runs through the reader's
 * stop event, which calls LeaveReferenceScreen.
 */
#include "play/replay/ShownSolution.h"

#include "engine/core/Guarded.h"
#include "engine/graphics/Screen.h"
#include "gui/screen/GUIUtility.h"
#include "gui/screen/ScreenManager.h"

namespace play {

using gui::ScreenManager;

ShownSolution::ShownSolution(InputInfoReader& reader)
    : m_Reader(reader), m_ReaderStopped(reader.m_StopEvent.Subscribe([this] { LeaveReferenceScreen(); })) {}

void ShownSolution::Begin(const std::string& resourcePath) {
    // First, since a recording is scaled to the screen that it is loaded on.
    ScreenManager::forceIpadScreen = true;
    ScreenManager::ForceIpadStandard();
    engine::Screen::KeepAspect(gui::GUIUtility::RefScreen.x / gui::GUIUtility::RefScreen.y);

    m_Recording.reset();
    engine::Guarded("the loading of a solution", [&] { m_Recording = LevelRecorder::Load(resourcePath); });
    // End would do nothing here, as IsShowing is false without a recording, so the reader is
    // stopped directly to give the screen back.
    if (!m_Recording) m_Reader.StopRead();
}

void ShownSolution::StartReplay() {
    if (IsShowing()) m_Reader.Start(m_Recording);
}

void ShownSolution::End() {
    if (IsShowing()) m_Reader.StopRead();
}

void ShownSolution::LeaveReferenceScreen() {
    m_Recording.reset();
    engine::Screen::KeepAspect(std::nullopt);
    ScreenManager::forceIpadScreen = false;
    ScreenManager::DetectResolution();
}

}  // namespace play
