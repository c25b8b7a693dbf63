#pragma once

#include <string>

// What a link that opens the hub may carry. The family's other apps and the testers use the same names.
namespace hub::DeepLinkParameters {

// Which app has opened the hub, and the child who was playing there.
inline constexpr char ReferrerApp[] = "referrerApp";
inline constexpr char ReferrerProfile[] = "referrerProfile";
// The name of a BackendEnvironment for this run.
inline constexpr char TestDomain[] = "testDomain";
// Who is logged in in the referring app.
inline constexpr char UserId[] = "userId";
inline constexpr char DeleteSharedLoginData[] = "deleteSharedLoginData";
inline constexpr char EnableQAGUI[] = "QA";
inline constexpr char DeleteDeviceSecret[] = "DeleteDeviceSecret";
inline constexpr char SendDiagnostics[] = "send-diagnostics";
// With "true", the accounts of the other apps are neither read nor written in this run.
inline constexpr char BypassSharedLoginStorage[] = "bypass-sls";

// Any web page can open such a link. So it loses what would erase data or change servers, except in a tester's build.
std::string WithoutTestParameters(std::string link);

}  // namespace hub::DeepLinkParameters
