/*
 * Defines the outcomes of the age question and two ways to request it from a dialog manager. Both
 * pass a title and a message that are already translated, and they differ only in whether the
 * dialog may be closed.
 */
#pragma once

#include "hub/core/ILocalizationProvider.h"
#include "hub/dialogs/IUserDialogManager.h"

namespace hub {

// A year that fails the check also gives CloseWithoutVerifyingAge, so callers cannot tell a
// refusal from a closed dialog.
enum class ParentsGateDialogResult { AgeVerified, CloseWithoutVerifyingAge };

// Asks for the year of birth, so that only adults go on.
namespace ParentsGateDialogProviderExtension {

inline engine::Stream<ParentsGateDialogResult> RequestParentsGateDialog(IUserDialogManager& manager,
                                                                        const ILocalizationProvider& texts) {
    return manager.Request<ParentsGateDialogResult>({{"title", texts.LocalizeText("parents_gate_parents_only")},
                                                     {"message", texts.LocalizeText("parents_gate_year_born")}});
}
// With a way back for a child.
inline engine::Stream<ParentsGateDialogResult> RequestCancellableParentsGateDialog(IUserDialogManager& manager,
                                                                                   const ILocalizationProvider& texts) {
    // The dialog asks only whether "closeButton" is present, not for its value. To allow no way
    // back, leave the entry out; false would still show the cross.
    return manager.Request<ParentsGateDialogResult>({{"title", texts.LocalizeText("parents_gate_parents_only")},
                                                     {"message", texts.LocalizeText("parents_gate_year_born")},
                                                     {"closeButton", true}});
}

}  // namespace ParentsGateDialogProviderExtension
}  // namespace hub
