#pragma once

#include <chrono>
#include <vector>

#include "engine/container/Lifecycle.h"
#include "engine/core/Event.h"

namespace framework {

// Bind a service as this, and derive it from one or both of the handlers below.
class IApplicationEventHandler {
public:
    virtual ~IApplicationEventHandler() = default;
};

class IApplicationSleepHandler : public virtual IApplicationEventHandler {
public:
    virtual void OnApplicationSleep() = 0;
};

class IApplicationResumeHandler : public virtual IApplicationEventHandler {
public:
    virtual void OnApplicationResume(std::chrono::duration<double> inactivity) = 0;
};

// For handlers that live shorter than the manager.
class IApplicationEventManager {
public:
    virtual ~IApplicationEventManager() = default;

    virtual void Add(IApplicationResumeHandler& handler) = 0;
    virtual void Remove(IApplicationResumeHandler& handler) = 0;
};

// Turns the window's pause and focus events into one sleep and one resume, with the time in between.
// It falls asleep at the first of the two signs and wakes at the first sign of return.
class ApplicationEventManager : public engine::Owner,
                                public IApplicationEventManager,
                                public engine::IInitializable,
                                public engine::IDisposable {
public:
    explicit ApplicationEventManager(std::vector<IApplicationEventHandler*> handlers)
        : m_EventHandlers(std::move(handlers)) {}

    void Initialize() override;
    void Dispose() override { End(); }
    void Add(IApplicationResumeHandler& handler) override { m_EventHandlers.push_back(&handler); }
    void Remove(IApplicationResumeHandler& handler) override;

private:
    void SetSleeping(bool sleeping);
    void Sleep();
    void Resume();
    template <class Handler, class Call>
    void ForEach(Call call);

    std::vector<IApplicationEventHandler*> m_EventHandlers;
    bool m_Sleeping = false;
    float m_FellAsleepAt = 0;
};

}  // namespace framework
