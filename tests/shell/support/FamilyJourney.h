#pragma once

#include "shell/support/Journey.h"
#include "standin/FamilyStandIn.h"

namespace test {

// A family's way through its hub, in the real program. `ServeFamily` brings the servers, to which the browser's login
// comes back.
class FamilyJourney : public Journey {
public:
    // Steps of a script, each from a start of the program on.
    static constexpr const char* kFirstChild = "reach OnboardingProfile 30; wait 1; tap Next;";
    static constexpr const char* kIntoTheGame =
        "reach TovariFamilyIslandsOverview 30; wait 1; tap Play; reach TovariFamilyLaunchpad; wait 1; tap Play;"
        "reach Intro 20; wait 1;";
    static constexpr const char* kOpenTheSettings =
        "reach TovariFamilyIslandsOverview 30; wait 1; tap Safe/Settings; see Year; wait 0.5; type 1980;"
        "reach TovariSettingsPage; wait 1;";
    // In the game.
    static constexpr const char* kWinAChapter = "tap Play; reach MathPlay 60; reach ScVictory 1800; wait 2;";
    // The creature of the first chapter, when all its levels are won.
    static constexpr const char* kSeeTheWins = "spot SkelksQuarter/L1_08;";

    FamilyJourney();

    void ServeFamily();
    // No error may be in the log.
    void RunCleanly(const std::string& device, const std::string& parent, const std::string& script,
                    const std::vector<std::string>& moreOptions = {});

    standin::FamilyStandIn& family;
};

}  // namespace test
