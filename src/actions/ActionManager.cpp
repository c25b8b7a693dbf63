/*
 * Steps and draws the actions held in a shared Timeline. Each pass keeps its own reference to the
 * timeline and walks it by the index stored there, so the list may change and the manager may even
 * be destroyed midway. Both kinds of pass use that one index, so neither may be started inside the
 * other.
 */
#include "actions/ActionManager.h"

#include <algorithm>
#include <utility>

namespace actions {

struct ActionManager::Timeline {
    std::vector<ActionPtr> actions;
    std::vector<ActionPtr> actionsToRemove;
    std::size_t next = 0;  // the pass under way goes on from here
    bool killed = false;

    // Answers a reference of its own, so the action survives being removed by its own step.
    ActionPtr Advance() { return next < actions.size() ? actions[next++] : nullptr; }

    void RemoveAt(std::size_t index) {
        // Keeps the pass on course: with next at 3, removing index 1 moves the action from 3 to 2,
        // and next follows it.
        if (index < next) --next;
        actions.erase(actions.begin() + static_cast<std::ptrdiff_t>(index));
    }

    void Remove(const ActionBase* action) {
        // A finished action may have been removed already by a handler, so not finding it is
        // normal.
        const auto found = std::ranges::find(actions, action, &ActionPtr::get);
        if (found != actions.end()) RemoveAt(static_cast<std::size_t>(found - actions.begin()));
    }

    void RemoveFinished() {
        for (const ActionPtr& action : actionsToRemove) Remove(action.get());
        actionsToRemove.clear();
    }
};

ActionManager::ActionManager() : ActionManager(nullptr) {}

ActionManager::ActionManager(std::function<void()> afterEachStep)
    : m_Timeline(std::make_shared<Timeline>()), m_AfterEachStep(std::move(afterEachStep)) {}

ActionManager::~ActionManager() {
    // A pass that still holds the timeline sees this and returns before it touches the manager's
    // members.
    m_Timeline->killed = true;
}

const std::vector<ActionPtr>& ActionManager::Actions() const {
    return m_Timeline->actions;
}

int ActionManager::GetNbAction() const {
    return static_cast<int>(m_Timeline->actions.size());
}

void ActionManager::Add(ActionPtr action) {
    if (!action) return;
    m_Timeline->actions.push_back(action);
    // Listed first, so that StartAction can already remove the action; the parameter keeps it
    // alive meanwhile.
    action->StartAction();
}

void ActionManager::Remove(const ActionBase* action) {
    m_Timeline->Remove(action);
}

void ActionManager::Remove(const std::type_info& type) {
    // Backwards, so that erasing an entry does not shift those still to be examined.
    for (std::size_t i = m_Timeline->actions.size(); i-- > 0;) {
        const ActionBase& action = *m_Timeline->actions[i];
        if (typeid(action) == type) m_Timeline->RemoveAt(i);
    }
}

void ActionManager::kill() {
    m_Timeline->killed = true;
    // Actions added after this, even by the step that killed the old timeline, wait here for the
    // next pass.
    m_Timeline = std::make_shared<Timeline>();
}

void ActionManager::FixedUpdate() {
    const std::shared_ptr<Timeline> timeline = m_Timeline;
    // An error may have cut the last pass short; what had finished by then must not run again.
    timeline->RemoveFinished();
    timeline->next = 0;
    while (const ActionPtr action = timeline->Advance()) {
        const bool running = action->DoAction();
        // Must come before m_AfterEachStep is read, since the step may have destroyed this
        // manager.
        if (timeline->killed) return;
        if (!running) timeline->actionsToRemove.push_back(action);
        if (m_AfterEachStep) m_AfterEachStep();
    }
    timeline->RemoveFinished();
}

void ActionManager::OnGUI() {
    const std::shared_ptr<Timeline> timeline = m_Timeline;
    timeline->next = 0;
    while (const ActionPtr action = timeline->Advance()) {
        // The answer is ignored: an action held directly by the manager ends only through
        // DoAction.
        action->OnGUI();
        if (timeline->killed) return;
    }
}

}  // namespace actions
