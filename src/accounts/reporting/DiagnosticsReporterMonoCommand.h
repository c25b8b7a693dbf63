#pragma once

#include "engine/scene/Component.h"
#include "engine/tasks/Task.h"

namespace accounts {

class DiagnosticsReporterViewController;
class TeacherModeViewController;

// Makes a button send a report of a problem, after a question. With `accessControl` only an adult can.
// Where no reports are sent, it hides the button.
class DiagnosticsReporterMonoCommand : public engine::Component {
public:
    explicit DiagnosticsReporterMonoCommand(bool asksForTheTeacherCode = false)
        : accessControl(asksForTheTeacherCode) {}

    void Send();

    void Inject(engine::Container& container) override;

    bool accessControl;

protected:
    // Where its object is no button, others call Send.
    void Start() override;

private:
    engine::Task<> RequestAccessAsync();
    void SendInternal();

    DiagnosticsReporterViewController* m_DiagnosticsReporterViewController = nullptr;
    TeacherModeViewController* m_TeacherModeViewController = nullptr;
};

}  // namespace accounts
