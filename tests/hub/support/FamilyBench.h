#pragma once

#include <string>

#include "hub/support/HubBench.h"
#include "standin/CloudStandIn.h"
#include "standin/FamilyStandIn.h"
#include "standin/StandIn.h"

namespace test {

struct FamilyServers {
    // Leads to them. A login comes back as a link.
    std::string Deployment() const;
    // Where the browser goes when that user logs in on the page, or signs up there under that name.
    std::string Redirect(const std::string& page, const std::string& user);

    standin::StandIn servers;
    standin::FamilyStandIn& family = servers.Add<standin::FamilyStandIn>();
    standin::CloudStandIn& cloud = servers.Add<standin::CloudStandIn>();
};

// A hub that talks to the family's servers. The test plays the parent in front of the browser.
class FamilyBench : public FamilyServers, public HubBench {
public:
    static constexpr char kNoor[] = "parent-noor";
    static constexpr char kBastian[] = "parent-bastian";

    FamilyBench() : HubBench(Deployment()) { Serve(std::ref(servers)); }

    using FamilyServers::Redirect;
    // On the newest page.
    std::string Redirect(const std::string& user) { return Redirect(pages.back(), user); }
    // The same, and back to the program.
    void LogIn(const std::string& user);
};

}  // namespace test
