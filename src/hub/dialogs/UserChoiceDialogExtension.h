#pragma once

#include <string>

#include "hub/dialogs/IUserDialogManager.h"

// The questions that are answered with yes or no. The texts are in the user's language already.
namespace hub::UserChoiceDialogExtension {

// One button, and no other way out.
inline engine::Stream<bool> RequestAlert(IUserDialogManager& manager, const std::string& message,
                                         const std::string& ok) {
    return manager.Request<bool>({{"message", message}, {"ok", ok}});
}
inline engine::Stream<bool> RequestAlert(IUserDialogManager& manager, const std::string& title,
                                         const std::string& message, const std::string& ok) {
    return manager.Request<bool>({{"title", title}, {"message", message}, {"ok", ok}});
}
// The cross and a tap beside it answer no.
inline engine::Stream<bool> RequestCancellableAlert(IUserDialogManager& manager, const std::string& message,
                                                    const std::string& ok) {
    return manager.Request<bool>({{"message", message}, {"ok", ok}, {"closeButton", true}});
}
inline engine::Stream<bool> RequestChoice(IUserDialogManager& manager, const std::string& title,
                                          const std::string& message, const std::string& ok,
                                          const std::string& cancel) {
    return manager.Request<bool>(
        {{"title", title}, {"message", message}, {"ok", ok}, {"cancel", cancel}, {"isDestructive", false}});
}
// With a wheel for work that is under way, and a red button for what can't be undone.
inline engine::Stream<bool> RequestChoice(IUserDialogManager& manager, const std::string& title,
                                          const std::string& message, const std::string& ok, const std::string& cancel,
                                          bool progress, bool isDestructive) {
    return manager.Request<bool>({{"title", title},
                                  {"message", message},
                                  {"ok", ok},
                                  {"cancel", cancel},
                                  {"progress", progress},
                                  {"isDestructive", isDestructive}});
}

}  // namespace hub::UserChoiceDialogExtension
