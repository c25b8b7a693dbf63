#include "hub/profiles/ChangeChild.h"

namespace hub {

using namespace engine;
using profiles::ISyncProfileManager;
using profiles::ProfilePtr;

namespace {

void ChangeHere(ISyncProfileManager& list, const ProfilePtr& child, const ISyncProfileManager::Change& change) {
    change(*child);
    if (list.Contains(*child)) list.Update(child);
}

}  // namespace

Task<> SendChange(ISyncProfileManager* list, ProfilePtr child, ISyncProfileManager::Change change) {
    try {
        co_await list->SynchronizedChange(child, change, {});
    } catch (const OperationCancelled&) {
        // A newer synchronisation has taken over, and takes the change along.
        ChangeHere(*list, child, change);
    }
}

Task<> ChangeChild(ISyncProfileManager* list, ProfilePtr child, ISyncProfileManager::Change change) {
    try {
        co_await SendChange(list, child, change);
    } catch (const Error&) {
        ChangeHere(*list, child, change);
        throw;
    }
}

}  // namespace hub
