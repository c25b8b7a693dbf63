/*
 * Keeps the live buttons in one list and queues additions and removals in two others. Update
 * applies the removals, then the additions, and then updates the live buttons. Update and OnGUI
 * loop over copies, so that handlers can change the lists meanwhile. A live button leaves through
 * Discard, which takes it off the list before calling DestroyBt.
 */
#include "gui/widgets/ButtonManager.h"

#include <algorithm>
#include <utility>

#include "engine/core/StaticReset.h"

namespace gui {
namespace {

// Assigning an empty manager drops the pointers without calling DestroyBt.
const engine::StaticReset reset{[] { ButtonManager::Instance() = {}; }};

bool Holds(const std::vector<ButtonPtr>& buttons, const ButtonPtr& button) {
    return std::ranges::find(buttons, button) != buttons.end();
}

}  // namespace

ButtonManager& ButtonManager::Instance() {
    static ButtonManager instance;
    return instance;
}

ButtonPtr ButtonManager::GetButton(std::string_view name) const {
    // Live buttons are searched before waiting ones.
    for (const auto* buttons : {&m_Buttons, &m_ButtonsToAdd}) {
        const auto found = std::ranges::find(*buttons, name, &CVButton::m_BtName);
        if (found != buttons->end()) return *found;
    }
    return nullptr;
}

bool ButtonManager::AddButton(const ButtonPtr& button) {
    // A name in use is refused, except when this very button is queued for removal: it may then be
    // queued again. A different button of that name has to wait until the removal is carried out.
    if (!button || (IsButtonPresent(button->m_BtName) && !Holds(m_ButtonsToRemove, button))) return false;
    if (!Holds(m_ButtonsToAdd, button)) m_ButtonsToAdd.push_back(button);
    return true;
}

bool ButtonManager::RemoveButton(std::string_view name) {
    const ButtonPtr button = GetButton(name);
    if (button) m_ButtonsToRemove.push_back(button);
    return button != nullptr;
}

bool ButtonManager::RemoveButton(const ButtonPtr& button) {
    if (!Holds(m_Buttons, button)) return false;
    m_ButtonsToRemove.push_back(button);
    return true;
}

bool ButtonManager::RemoveButtonNow(std::string_view name) {
    const ButtonPtr button = GetButton(name);
    if (!button) return false;
    // Taken off both queues, so the next Update neither adds the button again nor handles an old
    // removal request.
    std::erase(m_ButtonsToAdd, button);
    std::erase(m_ButtonsToRemove, button);
    Discard(button);
    return true;
}

void ButtonManager::ClearAllButtons() {
    m_ButtonsToRemove.insert(m_ButtonsToRemove.end(), m_Buttons.begin(), m_Buttons.end());
}

void ButtonManager::ClearCache() {
    // Emptying the queue first lets DestroyBt ask for further removals without disturbing this
    // loop. A button requested twice is no longer live the second time, so it is discarded once.
    for (const ButtonPtr& button : std::exchange(m_ButtonsToRemove, {})) {
        if (Holds(m_Buttons, button)) Discard(button);
    }
}

void ButtonManager::DiscardAllButtons() {
    // Waiting buttons were never live and go without a DestroyBt call.
    m_ButtonsToAdd.clear();
    ClearAllButtons();
    ClearCache();
}

void ButtonManager::Update() {
    ClearCache();
    // Coming after the removals, this lets a button that was removed and added again return at the
    // end of the list.
    for (const ButtonPtr& button : std::exchange(m_ButtonsToAdd, {})) m_Buttons.push_back(button);

    // The copy keeps a button alive while its own handler removes it.
    for (const ButtonPtr& button : std::vector(m_Buttons)) {
        // An earlier handler in this pass may have removed the button at once, so the live list is
        // asked again.
        if (button->m_Activated && Holds(m_Buttons, button)) button->Update();
    }
}

void ButtonManager::OnGUI() {
    for (const ButtonPtr& button : std::vector(m_Buttons)) {
        if (button->m_Activated && button->m_Visible && button->m_SelfDraw) button->Draw();
    }
}

void ButtonManager::Discard(const ButtonPtr& button) {
    // The argument must not refer to an element of m_Buttons, which erase would move or destroy
    // before the next line. Callers pass pointers they hold themselves.
    std::erase(m_Buttons, button);
    button->DestroyBt();
}

}  // namespace gui
