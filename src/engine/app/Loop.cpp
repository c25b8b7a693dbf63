#include "engine/app/Loop.h"

#include "engine/app/Application.h"
#include "engine/audio/Audio.h"
#include "engine/canvas/Canvas.h"
#include "engine/core/Guarded.h"
#include "engine/core/Time.h"
#include "engine/files/Preferences.h"
#include "engine/graphics/Display.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/tasks/Scheduler.h"
#include "engine/web/Web.h"

namespace engine::Loop {

void RunFrame(double elapsed) {
    Time::BeginFrame(elapsed);
    Display::BeginFrame();
    Input::BeginFrame();
    Scenes::RunAsHook("routing the pointer", Canvas::RouteInput);

    Time::RunFixedSteps(Scenes::RunFixedStep);

    Scenes::RunFrameHooks();
    Guarded("the web requests", Web::Poll);
    Scheduler::RunDue();
    Scenes::RunLateHooks();

    Scenes::RemoveDestroyed();
    Audio::Update();

    const bool visible = Display::IsVisible();
    if (visible) {
        Guarded("drawing the scenes", Display::DrawScenes);
        Scenes::RunGUIPass();
    }

    Scheduler::RunEndOfFrame();
    if (visible) {
        Guarded("presenting the frame", Display::Present);
    }
}

void Shutdown() {
    Application::Quit();
    Application::Quitting()();
    // Or one that belongs to nobody would go on among the ruins, because what it waits for has ended.
    Scheduler::Clear();
    Scenes::UnloadAll();
    Scheduler::Clear();
    Guarded("saving the preferences", Preferences::Save);
    Audio::Close();
}

}  // namespace engine::Loop
