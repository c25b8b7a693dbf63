#include "tutorials/MthTutoBase.h"

namespace tutorials {

void MthTutoBase::StartAction() {
    m_StartTime.Restart();
    GoToStep(0);
    m_IsFinished = false;
}

bool MthTutoBase::DoAction() {
    if (!m_ActionParallel) return false;
    if (!m_ActionParallel->DoAction()) {
        MthTutoBase::EndAction();
        return false;
    }
    if (m_StartTime.Passed(m_TimeEnd)) m_IsFinished = true;
    return true;
}

void MthTutoBase::EndAction() {
    m_ActionParallel.reset();
    m_IsFinished = true;
}

void MthTutoBase::GoToStep(int which) {
    m_Step = which;
    m_StartStepTime.Restart();
}

}  // namespace tutorials
