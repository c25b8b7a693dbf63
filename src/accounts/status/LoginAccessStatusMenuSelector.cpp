/*
 * Picks one of three status menus at each call, from teacher mode and the type of the user, and
 * opens it.
 */
#include "accounts/status/LoginAccessStatusMenuSelector.h"

#include "accounts/teacher/TeacherMode.h"
#include "engine/container/Container.h"

namespace accounts {

using namespace engine;

void LoginAccessStatusMenuSelector::Inject(Container& container) {
    container.Fill(m_TeacherMode, m_UserTypeManager);
}

void LoginAccessStatusMenuSelector::DisplayStatusMenu() {
    LoginAccessStatusMenuView* const menu = Fitting();
    // A menu that is not assigned or not running is left alone.
    if (menu && menu->IsRunning()) menu->SetVisible(true);
}

LoginAccessStatusMenuView* LoginAccessStatusMenuSelector::Fitting() const {
    // Outside teacher mode the user type is not asked, so a teacher gets the small menu too.
    if (!m_TeacherMode->Active()) return smallStatusMenu.Get();
    switch (m_UserTypeManager->UserType()) {
    case UserType::Teacher: return bigStatusMenu.Get();
    case UserType::Student: return mediumStatusMenu.Get();
    case UserType::Parent: break;
    }
    return nullptr;
}

}  // namespace accounts
