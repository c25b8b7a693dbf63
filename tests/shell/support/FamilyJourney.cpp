#include "shell/support/FamilyJourney.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/core/Json.h"
#include "engine/support/LoopbackClient.h"
#include "standin/CloudStandIn.h"

namespace test {

FamilyJourney::FamilyJourney() : Journey("family"), family(world.Add<standin::FamilyStandIn>()) {
    world.Add<standin::CloudStandIn>();
}

void FamilyJourney::ServeFamily() {
    Serve([](engine::Json& deployment) {
        // The login's redirect needs a port of this machine that nobody listens on yet, so one is
        // looked up when the deployment is written.
        deployment["TovariFamilyProductSettings"]["oauthRedirectUriMobile"] =
            fmt::format("http://127.0.0.1:{}/family", LoopbackClient::FreePort());
    });
}

void FamilyJourney::RunCleanly(const std::string& device, const std::string& parent, const std::string& script,
                               const std::vector<std::string>& moreOptions) {
    // A miss is recorded as a failure, but the test goes on.
    EXPECT_THAT(Run(device, parent, script, moreOptions), testing::Not(testing::HasSubstr("Exception")));
}

}  // namespace test
