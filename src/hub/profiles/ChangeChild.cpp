#include "hub/profiles/ChangeChild.h"

namespace hub {

using namespace engine;
using profiles::ISyncProfileManager;
using profiles::ProfilePtr;

Task<> ChangeChild(ISyncProfileManager* list, ProfilePtr child, ISyncProfileManager::Change change) {
    std::exception_ptr failure;
    try {
        co_await list->SynchronizedChange(child, change, {});
        co_return;
    } catch (const OperationCancelled&) {
        // A newer synchronisation has taken over, and takes the change along.
    } catch (const Error&) {
        failure = std::current_exception();
    }
    change(*child);
    if (list->Contains(*child)) list->Update(child);
    if (failure) std::rethrow_exception(failure);
}

}  // namespace hub
