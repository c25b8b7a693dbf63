#include "accounts/teacher/TeacherModeComponents.h"

#include "accounts/teacher/TeacherMode.h"
#include "accounts/teacher/TeacherWeb.h"
#include "engine/container/Container.h"

namespace accounts {

void TeacherModeComponent::Inject(engine::Container& container) {
    m_Mode = &container.Resolve<TeacherMode>();
}

bool TeacherModeComponent::ShouldBeActive() const {
    return m_Mode->Active() != shouldDisableWithTeacherMode;
}

void TeacherModeComponent::OnCreate() {
    m_Mode->onTeacherModeChanged.Add(*this, [this](bool) { Refresh(); });
}

bool TeacherGuideModeComponent::ShouldBeActive() const {
    return TeacherWeb::Settings::Load().EnableTeacherGuide();
}

}  // namespace accounts
