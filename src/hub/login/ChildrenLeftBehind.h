#pragma once

#include "engine/tasks/Task.h"

namespace hub {

class TovariFamilyManager;

// The children of an anonymous account that gives way to another one. They wait among the preferences, whatever ends
// the program, until that one has them too, with all that they have won.
namespace ChildrenLeftBehind {

// Before another login clears the list.
void Remember(const TovariFamilyManager& manager);
// Back into the list, if the account in use is still theirs: the other login has failed, or broke off with the program.
void Return(const TovariFamilyManager& manager);
// Into the list of the account in use, which must be in step. A namesake there is the same child. Whoever finds no room
// waits on.
engine::Task<> Join(const TovariFamilyManager& manager);

}  // namespace ChildrenLeftBehind
}  // namespace hub
