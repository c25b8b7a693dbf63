#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <typeinfo>
#include <vector>

#include "actions/ActionBase.h"

namespace actions {

// Holds the running actions of one scene, and steps and draws them in the order of their arrival.
// In the middle of a pass an action may add or remove others, or kill and even destroy the manager.
// It never calls EndAction: what is removed or killed just stops.
class ActionManager {
public:
    ActionManager();
    // `afterEachStep` runs after every single action's step; a level mends its cards' parent links there.
    explicit ActionManager(std::function<void()> afterEachStep);
    ActionManager(const ActionManager&) = delete;
    ActionManager& operator=(const ActionManager&) = delete;
    ~ActionManager();

    // Those that finish stay listed until the end of their pass.
    const std::vector<ActionPtr>& Actions() const;
    int GetNbAction() const;

    // Starts the action at once. Added during a pass, it gets its first step in that same pass.
    void Add(ActionPtr action);
    void Remove(const ActionPtr& action) { Remove(action.get()); }
    void Remove(const ActionBase* action);
    // Removes the actions of exactly this type; those of derived types stay.
    void Remove(const std::type_info& type);
    // Drops every action and ends the pass that is under way.
    void kill();

    void FixedUpdate();
    void OnGUI();

private:
    struct Timeline;

    // Shared with the pass under way, which may outlive the manager.
    std::shared_ptr<Timeline> m_Timeline;
    std::function<void()> m_AfterEachStep;
};

}  // namespace actions
