#include "framework/core/ApplicationEventManager.h"

#include <fmt/core.h>

#include <algorithm>
#include <utility>

#include "engine/app/Application.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/core/Time.h"

namespace framework {
namespace {

using namespace engine;
using Seconds = std::chrono::duration<double>;

// "00:00:03", or in full "2.01:00:03.2500000".
std::string SpanText(Seconds span) {
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
    const auto ticks = std::chrono::round<Ticks>(span);
    const auto days = std::chrono::floor<std::chrono::days>(ticks);
    const std::chrono::hh_mm_ss time(ticks - days);
    return fmt::format("{}{:02}:{:02}:{:02}{}", days.count() > 0 ? fmt::format("{}.", days.count()) : "",
                       time.hours().count(), time.minutes().count(), time.seconds().count(),
                       time.subseconds().count() > 0 ? fmt::format(".{:07}", time.subseconds().count()) : "");
}

}  // namespace

void ApplicationEventManager::Initialize() {
    Application::PauseChanged().Add(*this, [this](bool paused) { SetSleeping(paused); });
    Application::FocusChanged().Add(*this, [this](bool focused) { SetSleeping(!focused); });
}

void ApplicationEventManager::Remove(IApplicationResumeHandler& handler) {
    const auto found = std::ranges::find(m_EventHandlers, static_cast<IApplicationEventHandler*>(&handler));
    if (found != m_EventHandlers.end()) m_EventHandlers.erase(found);
}

// Walks a copy, since a handler may add or remove handlers.
template <class Handler, class Call>
void ApplicationEventManager::ForEach(Call call) {
    for (IApplicationEventHandler* entry : std::vector(m_EventHandlers)) {
        if (std::ranges::count(m_EventHandlers, entry) == 0) continue;
        if (auto* handler = dynamic_cast<Handler*>(entry)) call(*handler);
    }
}

void ApplicationEventManager::SetSleeping(bool sleeping) {
    if (std::exchange(m_Sleeping, sleeping) == sleeping) return;
    sleeping ? Sleep() : Resume();
}

void ApplicationEventManager::Sleep() {
    Log::Info("===> sleep");
    m_FellAsleepAt = Time::RealTime();
    ForEach<IApplicationSleepHandler>([](auto& handler) { handler.OnApplicationSleep(); });
}

void ApplicationEventManager::Resume() {
    const Seconds inactivity(Time::RealTime() - m_FellAsleepAt);
    Log::Info(fmt::format("===> resume {} of inactivity", SpanText(inactivity)));
    ForEach<IApplicationResumeHandler>([inactivity](auto& handler) {
        Log::Info("===> resuming IApplicationResumeHandler " + TypeName(typeid(handler)));
        handler.OnApplicationResume(inactivity);
    });
}

}  // namespace framework
