/*
 * Sets the side flag and switches the bundle together, on the way into practice and out of it, and
 * picks the title that is shown for a chapter.
 */
#include "shell/practice/Practice.h"

#include "gui/app/ProfileContext.h"
#include "gui/text/TextManager.h"
#include "levels/ChapterBank.h"
#include "shell/menus/ChapterChoice.h"

namespace shell {

void EnterPractice(engine::Container& services) {
    gui::ProfileContext::m_IsSideA = false;
    SwitchBundle(services, BundleSide::Practice);
}

void LeavePractice(engine::Container& services) {
    gui::ProfileContext::m_IsSideA = true;
    SwitchBundle(services, BundleSide::Main);
}

std::string ChapterTitle(const levels::ChapterPrototype& chapter, int index) {
    // Without a name, index 0 gives "Chapter 1".
    return chapter.name.empty() ? "Chapter " + std::to_string(index + 1)
                                : gui::TextManager::Instance().Get(chapter.name);
}

}  // namespace shell
