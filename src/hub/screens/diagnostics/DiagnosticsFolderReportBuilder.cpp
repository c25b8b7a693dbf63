/*
 * Puts four facts of the hub in front of the metadata that the framework's builder gathers. Each
 * source is checked before it is read, so a report can be built while the manager, the session or
 * the profile manager is still lacking; a placeholder then stands in the fact's place.
 */
#include "hub/screens/diagnostics/DiagnosticsFolderReportBuilder.h"

#include "hub/core/BackendSettings.h"
#include "hub/core/Session.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/core/TovariFamilyProductSettings.h"
#include "hub/tokens/ILoginAccessController.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace hub {

DiagnosticsFolderReportBuilder::Metadata DiagnosticsFolderReportBuilder::GetMetadata() const {
    const TovariFamilyManager* const manager = TovariFamilyManager::Instance();
    const auto* const login = manager ? manager->LoginAccessController.get() : nullptr;
    // The name comes from the session and the id from the login controller, so a report may hold a
    // user id beside the username "none".
    const auto data = manager && manager->Session ? manager->Session->Data.userData : std::nullopt;
    const auto child = manager && manager->ProfileManager ? manager->ProfileManager->Current() : nullptr;
    const auto* const settings = manager ? manager->Settings.get() : nullptr;

    Metadata facts{{"userId", login ? login->LastLoggedInUserId().value_or("none") : "none"},
                   {"username", data && data->user ? data->user->username : "none"},
                   {"profileId", child ? child->Id() : profiles::Profile().Id()},
                   {"backendEnv", settings ? std::string(NameOf(settings->backendSettings.backendEnvironment))
                                           : std::string("unknown")}};
    const Metadata base = framework::DiagnosticsFolderReportBuilder::GetMetadata();
    // The framework's facts are appended as they are; a key that both sides use would stand there
    // twice.
    facts.insert(facts.end(), base.begin(), base.end());
    return facts;
}

}  // namespace hub
